#pragma once

namespace UserService {
class IAuthenticator;
}

namespace Kavo::Core {

// Who started the sign-in: the game itself, or the player by a tap.
enum class SignInTrigger : std::int32_t { Automatic, User };
BOOST_DESCRIBE_ENUM(SignInTrigger, Automatic, User)
inline Enums::WireTexts WireNames(SignInTrigger) {
    return {{SignInTrigger::Automatic, "automatic"}, {SignInTrigger::User, "user"}};
}

enum class ProviderSignInResultKind : std::int32_t { Success, Canceled, NotAvailable, Failed };
BOOST_DESCRIBE_ENUM(ProviderSignInResultKind, Success, Canceled, NotAvailable, Failed)

struct ProviderSignInResult {
    ProviderSignInResultKind Kind = ProviderSignInResultKind::NotAvailable;
    Ref<UserService::IAuthenticator> Authenticator;  // set on success
    std::exception_ptr Exception;
    std::optional<std::string> ErrorCode;

    static ProviderSignInResult Success(Ref<UserService::IAuthenticator> authenticator) {
        return {.Kind = ProviderSignInResultKind::Success, .Authenticator = std::move(authenticator)};
    }
    static ProviderSignInResult Canceled() { return {.Kind = ProviderSignInResultKind::Canceled}; }
    static ProviderSignInResult NotAvailable() { return {.Kind = ProviderSignInResultKind::NotAvailable}; }
    static ProviderSignInResult Failed(std::exception_ptr exception, std::optional<std::string> errorCode = {}) {
        return {.Kind = ProviderSignInResultKind::Failed,
                .Exception = std::move(exception),
                .ErrorCode = std::move(errorCode)};
    }
};

// A way to sign in that the platform offers, so that an account is found again from another phone.
class IAccountProvider {
public:
    virtual ~IAccountProvider() = default;

    // The server's name for this way to sign in.
    virtual std::string CredentialType() const = 0;
    // Whether this device can sign in this way.
    virtual bool IsSupported() const = 0;
    // Whether the game may link the account this way without asking the player.
    virtual bool IsAutomatic() const = 0;
    // If the player backs out or the platform can't sign in, that is a result, not an exception.
    virtual Task<ProviderSignInResult> SignInAsync(SignInTrigger trigger, CancellationToken token) = 0;
};

}  // namespace Kavo::Core
