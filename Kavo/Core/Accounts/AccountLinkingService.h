#pragma once

#include "Kavo/Core/Accounts/IAccountProvider.h"
#include "Kavo/Core/Analytics/IAnalyticsSender.h"
#include "Kavo/Core/Login/ILoginStateProvider.h"
#include "Kavo/Core/Login/UserLinkedCredentialsProvider.h"
#include "Libraries/UserService/IRegistrationFacade.h"

namespace Kavo::Core {

enum class LinkResultKind : std::int32_t {
    Linked,
    AlreadyLinked,
    BelongsToOtherUser,
    Canceled,
    NotAvailable,
    NotLoggedIn,
    Failed,
};
BOOST_DESCRIBE_ENUM(LinkResultKind, Linked, AlreadyLinked, BelongsToOtherUser, Canceled, NotAvailable, NotLoggedIn,
                    Failed)

struct LinkResult {
    LinkResultKind Kind = LinkResultKind::Failed;
    std::exception_ptr Exception;
    std::optional<std::string> ErrorCode;
    // Set if the credential belongs to another user: with this authenticator, IAccountRestoreService can bring that
    // user's account here.
    Ref<UserService::IAuthenticator> RestoreAuthenticator;
};

struct AccountLinkResultEventData {
    static constexpr auto EventName = "ACCOUNT_LINK_RESULT";
    std::string CredentialType;
    std::string Trigger;
    std::string Result;
    std::optional<std::string> ErrorCode;
    std::int64_t DurationMs = 0;
};
BOOST_DESCRIBE_STRUCT(AccountLinkResultEventData, (), (CredentialType, Trigger, Result, ErrorCode, DurationMs))

// Links the player's account with a way to sign in, so that it is found again from another phone.
class IAccountLinkingService {
public:
    virtual ~IAccountLinkingService() = default;
    // Failures and cancellations are results, not exceptions. Call it again only when the last call has ended.
    virtual Task<LinkResult> LinkAsync(Ref<IAccountProvider> provider, SignInTrigger trigger,
                                       CancellationToken token) = 0;
};

class AccountLinkingService final : public Object, public IAccountLinkingService {
public:
    AccountLinkingService(Ref<UserService::IRegistrationFacade> registrations, Ref<ILoginStateProvider> login,
                          Ref<UserLinkedCredentialsProvider> linked, Ref<ITechAnalyticsSender> analytics)
        : _registrations(std::move(registrations)),
          _login(std::move(login)),
          _linked(std::move(linked)),
          _analytics(std::move(analytics)) {}

    Task<LinkResult> LinkAsync(Ref<IAccountProvider> provider, SignInTrigger trigger, CancellationToken token) override;

private:
    Task<LinkResult> SignInAndConnectAsync(Ref<IAccountProvider> provider, SignInTrigger trigger,
                                           CancellationToken token);
    Task<LinkResult> ConnectAsync(std::string credentialType, Ref<UserService::IAuthenticator> authenticator,
                                  CancellationToken token);
    void Report(const std::string& credentialType, SignInTrigger trigger, const LinkResult& result,
                std::int64_t durationMs);

    const Ref<UserService::IRegistrationFacade> _registrations;
    const Ref<ILoginStateProvider> _login;
    const Ref<UserLinkedCredentialsProvider> _linked;
    const Ref<ITechAnalyticsSender> _analytics;
    // The last result of automatic links that analytics were told, by credential type.
    std::map<std::string, LinkResultKind> _reported;
};

// Whether the account is linked with this provider, and the device supports it.
bool IsLinked(const ILinkedCredentialTypes& linked, const IAccountProvider& provider);
bool HasAnyLinked(const ILinkedCredentialTypes& linked, const std::vector<Ref<IAccountProvider>>& providers);

}  // namespace Kavo::Core
