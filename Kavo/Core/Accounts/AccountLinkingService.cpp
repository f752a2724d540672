/*
 * Links the player's account with a sign-in provider. LinkAsync() wraps the whole attempt, so that
 * errors and cancellations become results, and then reports it to analytics and the log. Inside,
 * the provider signs the player in, the server is asked whether a plain link is possible, and only
 * then is the account connected. Successful links are noted in the shared set of linked credential
 * types, on the main thread.
 */
#include "Kavo/Core/Accounts/AccountLinkingService.h"

#include "Kavo/Core/Accounts/AccountErrors.h"
#include "Kavo/Core/Login/LoginErrors.h"
#include "Libraries/UserService/API/UserServiceApiExceptions.h"
#include "Libraries/UserService/IAuthorizationFacade.h"

namespace Kavo::Core {

using namespace UserService;

static const ClassLogger Log("AccountLinkingService");

// How long the server may take once the player has signed in. He can do nothing else meanwhile.
static constexpr double SecondsToConnect = 15;

Task<LinkResult> AccountLinkingService::LinkAsync(Ref<IAccountProvider> provider, SignInTrigger trigger,
                                                  CancellationToken token) {
    const auto start = FrameClockOfProcess().Real();
    // Read now, because the provider is moved away in the next call.
    const auto type = provider->CredentialType();
    auto outcome = co_await Settled(SignInAndConnectAsync(std::move(provider), trigger, token));
    // A result's kind is Failed unless set, so the last case needs only the exception.
    const auto result = outcome.IsCompleted()   ? outcome.Value()
                        : outcome.IsCancelled() ? LinkResult{.Kind = LinkResultKind::Canceled}
                                                : LinkResult{.Exception = outcome.Error()};
    // Analytics hear nothing if the caller gave up, but they do hear of a player who cancels in
    // the provider's own dialog. The duration includes the time spent signing in.
    if (!token.IsCancelled()) {
        Report(type, trigger, result, std::llround((FrameClockOfProcess().Real() - start) * 1000));
    }
    if (result.Kind == LinkResultKind::Failed) {
        using namespace Errors::Infrastructure::Accounts;
        AccountErrors::Report(LinkFailedWarning, LinkFailedError, "Link " + type, result.ErrorCode, result.Exception);
    } else {
        Log->Info(Text::Format("Link {0}: {1}", type, result.Kind));
    }
    co_return result;
}

Task<LinkResult> AccountLinkingService::SignInAndConnectAsync(Ref<IAccountProvider> provider, SignInTrigger trigger,
                                                              CancellationToken token) {
    // Checked first, so that the player isn't asked to sign in for nothing.
    if (!_login->IsLoggedIn()) {
        co_return LinkResult{.Kind = LinkResultKind::NotLoggedIn};
    }
    const auto signIn = co_await provider->SignInAsync(trigger, token);
    switch (signIn.Kind) {
        case ProviderSignInResultKind::Success:
            break;
        case ProviderSignInResultKind::Canceled:
            co_return LinkResult{.Kind = LinkResultKind::Canceled};
        case ProviderSignInResultKind::NotAvailable:
            co_return LinkResult{.Kind = LinkResultKind::NotAvailable};
        case ProviderSignInResultKind::Failed:
            co_return LinkResult{.Exception = signIn.Exception, .ErrorCode = signIn.ErrorCode};
    }

    const auto type = provider->CredentialType();
    CancellationSource limit;
    // The limit starts only after the sign-in, so the player can take his time there. It runs
    // together with the caller's token, and whichever is cancelled first ends the request.
    limit.CancelAfter(Seconds(SecondsToConnect), Time::Real);
    auto connected =
        co_await Settled(ConnectAsync(type, signIn.Authenticator, CancellationSource(token, limit.Token()).Token()));
    // ConnectAsync() returns to the main thread only where its calls succeed. After an exception
    // this line does it, before the linked types are changed.
    co_await MainThread();
    // Only a cancellation by the limit alone is a timeout. If the caller cancelled as well, it
    // stays a cancellation.
    if (connected.IsCancelled() && limit.Token().IsCancelled() && !token.IsCancelled()) {
        // The server may have linked the account all the same; the next attempt then says so.
        co_return LinkResult{.ErrorCode = "timeout"};
    }
    const auto error = connected.Error();
    if (As<MergeUserIsDisabledException>(error)) {
        co_return LinkResult{.Kind = LinkResultKind::BelongsToOtherUser, .RestoreAuthenticator = signIn.Authenticator};
    }
    // Which of the two errors the server sends depends on the credential's service.
    if (As<MergeUserToItselfException>(error) || As<ConnectToItselfException>(error)) {
        // The server already has this link, though the local set may lack it, for instance after a
        // timeout that came too late to stop the server.
        _linked->AddCredentialType(type);
        co_return LinkResult{.Kind = LinkResultKind::AlreadyLinked};
    }
    if (As<UnauthorizedException>(error) || LoginErrors::IsUserBlocked(error)) {
        co_return LinkResult{.Kind = LinkResultKind::NotLoggedIn};
    }
    // Errors that have no result of their own, and the caller's cancellation, leave through
    // Value() and are settled in LinkAsync().
    co_return connected.Value();
}

Task<LinkResult> AccountLinkingService::ConnectAsync(std::string credentialType, Ref<IAuthenticator> authenticator,
                                                     CancellationToken token) {
    const auto evaluation = co_await _registrations->EvaluateConnectAsync(authenticator, token);
    co_await MainThread();
    // Anything but a plain link ends here, before the server is asked to change something. The
    // authenticator goes along so that the other account can be restored with it.
    if (!evaluation.ConnectAvailable || evaluation.ConnectType != ConnectType::Link) {
        co_return LinkResult{.Kind = LinkResultKind::BelongsToOtherUser, .RestoreAuthenticator = authenticator};
    }
    co_await _registrations->ConnectAsync(authenticator, token);
    co_await MainThread();
    // Noted only after the server has accepted the connection; an exception above skips it.
    _linked->AddCredentialType(credentialType);
    co_return LinkResult{.Kind = LinkResultKind::Linked};
}

// Tells analytics how the link went. The game tries automatic links at every start, so it only tells those that end
// differently from the last one.
void AccountLinkingService::Report(const std::string& credentialType, SignInTrigger trigger, const LinkResult& result,
                                   std::int64_t durationMs) {
    if (trigger == SignInTrigger::Automatic) {
        // Stores the first result of a credential type, or finds the earlier one, which the
        // exchange below then replaces. Automatic results of NotAvailable, NotAvailable and Linked
        // send the first and the third. Links with another trigger are sent each time and leave
        // this record alone.
        const auto [last, isFirst] = _reported.try_emplace(credentialType, result.Kind);
        if (!isFirst && std::exchange(last->second, result.Kind) == result.Kind) {
            return;
        }
    }
    _analytics->SendEvent(AccountLinkResultEventData{
        .CredentialType = credentialType,
        .Trigger = Text::SnakeCase(Enums::Name(trigger)),
        .Result = Text::SnakeCase(Enums::Name(result.Kind)),
        .ErrorCode = AccountErrors::CodeOf(result.ErrorCode, result.Exception),
        .DurationMs = durationMs,
    });
}

bool IsLinked(const ILinkedCredentialTypes& linked, const IAccountProvider& provider) {
    // A credential linked from another device doesn't count where this device can't use its
    // provider.
    return linked.Contains(provider.CredentialType()) && provider.IsSupported();
}

bool HasAnyLinked(const ILinkedCredentialTypes& linked, const std::vector<Ref<IAccountProvider>>& providers) {
    // False for an empty list of providers.
    return std::ranges::any_of(providers,
                               [&](const Ref<IAccountProvider>& provider) { return IsLinked(linked, *provider); });
}

}  // namespace Kavo::Core
