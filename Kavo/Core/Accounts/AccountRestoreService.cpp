#include "Kavo/Core/Accounts/AccountRestoreService.h"

#include "Kavo/Core/Accounts/AccountErrors.h"
#include "Kavo/Core/UserService/ClientInfoProvider.h"
#include "Kavo/Core/Utility/AppStorage.h"
#include "Libraries/UserService/API/UserServiceApiExceptions.h"
#include "Libraries/UserService/Authenticators.h"

namespace Kavo::Core {

using namespace UserService;

using namespace Errors::Infrastructure::Accounts;

static const ClassLogger Log("AccountRestoreService");

static constexpr double SecondsToReport = 2;
// How long a login may take, as the player sees only the splash meanwhile.
static constexpr double SecondsToLogIn = 15;

static RestoreResult ResultOf(Outcome<RestoreResult> outcome) {
    return outcome.IsCompleted()   ? outcome.Value()
           : outcome.IsCancelled() ? RestoreResult{.Kind = RestoreResultKind::Canceled}
                                   : RestoreResult{.Exception = outcome.Error()};
}

Task<RestoreResult> AccountRestoreService::ExecutePendingAsync(CancellationToken token) {
    auto pending = _pending->Take();
    if (!pending) {
        co_return RestoreResult{.Kind = RestoreResultKind::NothingPending};
    }
    const auto start = FrameClockOfProcess().Real();
    const auto type = pending->CredentialType;
    const auto trigger = pending->Trigger;
    const auto result = ResultOf(co_await Settled(MoveInstallationAsync(std::move(*pending), std::move(token))));
    // Ends the session, so that the next login begins with the installation's own credential, whether or not the
    // restore worked.
    co_await LogOutAsync();

    AccountRestoreResultEventData data{
        .CredentialType = type,
        .Trigger = Text::SnakeCase(Enums::Name(trigger)),
        .Result = Text::SnakeCase(Enums::Name(result.Kind)),
        .ErrorCode = AccountErrors::CodeOf(result.ErrorCode, result.Exception),
        .DurationMs = std::llround((FrameClockOfProcess().Real() - start) * 1000),
    };
    if (result.Kind == RestoreResultKind::Restored) {
        co_await ReportRestoredAsync(std::move(data));
    } else {
        _analytics->SendEvent(std::move(data));
        if (trigger == RestoreTrigger::AutoLink) {
            _pending->SetFailed(type);
        }
    }
    if (result.Kind == RestoreResultKind::Failed) {
        AccountErrors::Report(RestoreFailedWarning, RestoreFailedError, "Restore " + type, result.ErrorCode,
                              result.Exception);
    }
    Log->Info(Text::Format("Restore {0}: {1}", type, result.Kind));
    co_return result;
}

Task<RestoreResult> AccountRestoreService::MoveInstallationAsync(PendingRestore pending, CancellationToken token) {
    auto login = co_await LogInAsync(std::move(pending), std::move(token));
    if (login.Kind != RestoreResultKind::Restored) {
        co_return login;
    }
    _move->Begin(_session->AuthorizationContext()->UserReferenceId);
    // Takes no token: after a cancelled call nobody would know whether the server has done it.
    co_await _users->ForceLinkConnectAsync(Make<InstallationToken>(ClientTypeName));
    co_await MainThread();
    AppStorage::RequestUserDataWipe();
    _move->End();
    co_return login;
}

// Logs in to the other account. The result Restored only means that this login succeeded.
Task<RestoreResult> AccountRestoreService::LogInAsync(PendingRestore pending, CancellationToken token) {
    auto login = co_await Settled(LogInInTimeAsync(pending.Authenticator, token));
    if (As<TokenException>(login.Error())) {
        co_return co_await LogInWithFreshProofAsync(pending.CredentialType, token);
    }
    co_return login.Value();
}

Task<RestoreResult> AccountRestoreService::LogInInTimeAsync(Ref<IAuthenticator> authenticator,
                                                            CancellationToken token) {
    CancellationSource limit;
    limit.CancelAfter(Seconds(SecondsToLogIn), Time::Real);
    auto login =
        co_await Settled(LogInToOwnerAsync(std::move(authenticator), CancellationSource(token, limit.Token()).Token()));
    co_await MainThread();
    token.ThrowIfCancelled();
    co_return login.IsCancelled() && limit.Token().IsCancelled() ? RestoreResult{.ErrorCode = "timeout"}
                                                                 : login.Value();
}

// Logs in only if a player has the credential already. A platform vouches for whoever is signed in at the moment, which
// may be somebody else by now. For a credential without a player, the server would create a new one, and the player's
// own progress would be lost.
Task<RestoreResult> AccountRestoreService::LogInToOwnerAsync(Ref<IAuthenticator> authenticator,
                                                             CancellationToken token) {
    if (co_await IsFreeAsync(authenticator, token)) {
        co_return RestoreResult{.ErrorCode = "nothing_to_restore"};
    }
    co_await _users->LoginAsync(std::move(authenticator), token);
    co_await MainThread();
    co_return RestoreResult{.Kind = RestoreResultKind::Restored};
}

Task<RestoreResult> AccountRestoreService::LogInWithFreshProofAsync(std::string credentialType,
                                                                    CancellationToken token) {
    const auto provider = std::ranges::find_if(_providers, [&](const Ref<IAccountProvider>& candidate) {
        return candidate->CredentialType() == credentialType && candidate->IsSupported();
    });
    if (provider == _providers.end()) {
        co_return RestoreResult{.ErrorCode = "provider_unavailable"};
    }
    const auto signIn = co_await (*provider)->SignInAsync(SignInTrigger::User, token);
    if (signIn.Kind == ProviderSignInResultKind::Canceled) {
        co_return RestoreResult{.Kind = RestoreResultKind::Canceled};
    }
    if (signIn.Kind != ProviderSignInResultKind::Success) {
        co_return RestoreResult{.Exception = signIn.Exception,
                                .ErrorCode = signIn.ErrorCode.value_or(Enums::Name(signIn.Kind))};
    }
    co_return co_await LogInInTimeAsync(signIn.Authenticator, token);
}

Task<bool> AccountRestoreService::IsFreeAsync(Ref<IAuthenticator> authenticator, CancellationToken token) {
    // Only a player who is logged in can ask the server whether a credential is free.
    co_await _users->LoginAsync(Make<InstallationToken>(ClientTypeName), token);
    auto evaluation = co_await Settled(_registrations->EvaluateConnectAsync(std::move(authenticator), token));
    co_await MainThread();
    if (As<MergeUserIsDisabledException>(evaluation.Error())) {
        co_return false;
    }
    const auto [isAvailable, type] = evaluation.Value();
    const auto isFree = isAvailable && type == ConnectType::Link;
    co_return isFree;
}

Task<> AccountRestoreService::LogOutAsync() {
    const auto logout = co_await Settled(_users->LogoutAsync());
    co_await MainThread();
    if (!logout.IsCompleted()) {
        ErrorHandler::Report(LogoutAfterForceLinkFailedError, "Logout after the restore failed", logout.Error());
    }
}

// Waits until the event is stored, as the restart that follows would lose it, but not for ever.
Task<> AccountRestoreService::ReportRestoredAsync(AccountRestoreResultEventData data) {
    CancellationSource limit;
    limit.CancelAfter(Seconds(SecondsToReport), Time::Real);
    const auto report =
        co_await Settled(Attached(_analytics->SendEventImmediatelyAsync(std::move(data)), limit.Token()));
    co_await MainThread();
    if (report.IsFailed()) {
        const auto* reason = As<Exception>(report.Error());
        ErrorHandler::Report(ReportRestoredFailedWarning,
                             "Restored analytics not flushed: " + (reason ? reason->Message() : ""));
    }
}

}  // namespace Kavo::Core
