#pragma once

#include "Libraries/SecureStorage/ISecureStorage.h"
#include "Libraries/UserService/FacebookFallbackContextProvider.h"
#include "Libraries/UserService/IAuthorizationContextProvider.h"

namespace UserService {

using SecureStorage::ISecureStorage;

// The tokens of a new or renewed session.
struct LoginResponse {
    Token SessionToken;
    Token RefreshToken;
    std::string UserReferenceId;
};

enum class SessionChange : std::uint8_t { Began, Renewed };

// Owns the session. It is read from the storage when somebody first asks for it, and it is changed only here, one
// change after the other. A renewal names the session that it began with, and changes nothing if there is another one
// by then. If the storage fails, that is logged, and changes last until the app ends.
class AuthorizationContextProvider final : public Object, public IAuthorizationContextProvider {
public:
    static constexpr auto StorageKey = "UserService.AuthorizationContext";

    // Earlier versions kept the session in `plainStorage`. It is moved from there to `storage`.
    AuthorizationContextProvider(Ref<ISecureStorage> storage, Ref<IPersistentStorage> plainStorage,
                                 Ref<FacebookFallbackContextProvider> facebook, Ref<IClock> clock)
        : _storage(std::move(storage)),
          _plainStorage(std::move(plainStorage)),
          _facebook(std::move(facebook)),
          _clock(std::move(clock)) {}

    // Raised when there is a new or renewed session, even if it couldn't be stored.
    Event<SessionChange>& SessionChanged() { return _sessionChanged; }

    Ref<const UserService::AuthorizationContext> AuthorizationContext() override;
    bool IsLoggedIn(bool validateSessionToken) override;
    // Whether somebody is logged in, and with this credential.
    bool IsLoggedIn(const IAuthenticator& authenticator, bool validateSessionToken);

    Task<> CreateContextAsync(Ref<const IAuthenticator> authenticator, LoginResponse response, CancellationToken token);
    Task<bool> TryUpdateContextAsync(Ref<const UserService::AuthorizationContext> comparand, LoginResponse response,
                                     CancellationToken token);
    Task<> RemoveContextAsync(CancellationToken token);
    Task<bool> TryRemoveContextAsync(Ref<const UserService::AuthorizationContext> comparand, CancellationToken token);

private:
    UserService::AuthorizationContext Load();
    std::optional<std::string> ReadSecret();
    Task<> StoreAsync(Ref<const UserService::AuthorizationContext> context);
    Task<> RemoveAsync();
    Task<> RemovePlainCopyAsync();
    void LimitByFallback(std::optional<Token>& refreshToken);

    Ref<ISecureStorage> _storage;
    Ref<IPersistentStorage> _plainStorage;
    Ref<FacebookFallbackContextProvider> _facebook;
    Ref<IClock> _clock;
    Event<SessionChange> _sessionChanged;
    AsyncLock _changing;
    Ref<const UserService::AuthorizationContext> _context;
};

}  // namespace UserService
