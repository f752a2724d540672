#pragma once

#include "Kavo/Core/Accounts/PendingRestoreAccount.h"
#include "Kavo/Core/Accounts/UnfinishedAccountMove.h"
#include "Kavo/Core/Analytics/IAnalyticsSender.h"
#include "Libraries/UserService/IAuthorizationContextProvider.h"
#include "Libraries/UserService/IRegistrationFacade.h"
#include "Libraries/UserService/IUserServiceFacade.h"

namespace Kavo::Core {

enum class RestoreResultKind : std::int32_t { Restored, Canceled, Failed, NothingPending };
BOOST_DESCRIBE_ENUM(RestoreResultKind, Restored, Canceled, Failed, NothingPending)

struct RestoreResult {
    RestoreResultKind Kind = RestoreResultKind::Failed;
    std::exception_ptr Exception;
    std::optional<std::string> ErrorCode;
};

struct AccountRestoreResultEventData {
    static constexpr auto EventName = "ACCOUNT_RESTORE_RESULT";
    std::string CredentialType;
    std::string Trigger;
    std::string Result;
    std::optional<std::string> ErrorCode;
    std::int64_t DurationMs = 0;
};
BOOST_DESCRIBE_STRUCT(AccountRestoreResultEventData, (), (CredentialType, Trigger, Result, ErrorCode, DurationMs))

// Brings another account of the player to this device, in place of the one that is here:
//
//     _accounts->Request("googleId", link.RestoreAuthenticator, RestoreTrigger::Settings);
//     _restart->Execute();
class IAccountRestoreService {
public:
    virtual ~IAccountRestoreService() = default;
    // A second request replaces the first.
    virtual void Request(std::string credentialType, Ref<UserService::IAuthenticator> authenticator,
                         RestoreTrigger trigger) = 0;
    // Carries out the request, at the next start and before anything logs in. After Restored the app has to restart
    // again; after any other result it goes on with the account that it has.
    virtual Task<RestoreResult> ExecutePendingAsync(CancellationToken token) = 0;
};

class AccountRestoreService final : public Object, public IAccountRestoreService {
public:
    // The Lazy services need a server, so they are only made when there is something to restore.
    AccountRestoreService(Ref<PendingRestoreAccount> pending, std::vector<Ref<IAccountProvider>> providers,
                          Lazy<UserService::IUserServiceFacade> users,
                          Lazy<UserService::IRegistrationFacade> registrations,
                          Lazy<UserService::IAuthorizationContextProvider> session, Ref<UnfinishedAccountMove> move,
                          Lazy<ITechAnalyticsSender> analytics)
        : _pending(std::move(pending)),
          _providers(std::move(providers)),
          _users(std::move(users)),
          _registrations(std::move(registrations)),
          _session(std::move(session)),
          _move(std::move(move)),
          _analytics(std::move(analytics)) {}

    void Request(std::string credentialType, Ref<UserService::IAuthenticator> authenticator,
                 RestoreTrigger trigger) override {
        _pending->Set({std::move(credentialType), std::move(authenticator), trigger});
    }
    Task<RestoreResult> ExecutePendingAsync(CancellationToken token) override;

private:
    Task<RestoreResult> MoveInstallationAsync(PendingRestore pending, CancellationToken token);
    Task<RestoreResult> LogInAsync(PendingRestore pending, CancellationToken token);
    Task<RestoreResult> LogInInTimeAsync(Ref<UserService::IAuthenticator> authenticator, CancellationToken token);
    Task<RestoreResult> LogInToOwnerAsync(Ref<UserService::IAuthenticator> authenticator, CancellationToken token);
    Task<RestoreResult> LogInWithFreshProofAsync(std::string credentialType, CancellationToken token);
    Task<bool> IsFreeAsync(Ref<UserService::IAuthenticator> authenticator, CancellationToken token);
    Task<> LogOutAsync();
    Task<> ReportRestoredAsync(AccountRestoreResultEventData data);

    const Ref<PendingRestoreAccount> _pending;
    const std::vector<Ref<IAccountProvider>> _providers;
    const Lazy<UserService::IUserServiceFacade> _users;
    const Lazy<UserService::IRegistrationFacade> _registrations;
    const Lazy<UserService::IAuthorizationContextProvider> _session;
    const Ref<UnfinishedAccountMove> _move;
    const Lazy<ITechAnalyticsSender> _analytics;
};

}  // namespace Kavo::Core
