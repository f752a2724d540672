#pragma once

#include "Libraries/Halcy.PersistentStorage/IPersistentStorage.h"
#include "Libraries/UserService/Authenticators.h"

namespace UserService {

using Halcy::PersistentStorage::IPersistentStorage;

// Whether the session is that of a Facebook player who goes on as a guest, and how long that lasts.
struct FacebookFallbackContext {
    bool IsFbFallbackGuest = false;
    UtcTime FbFallbackRefreshTokenTtl = SmallestTime;
};
BOOST_DESCRIBE_STRUCT(FacebookFallbackContext, (), (IsFbFallbackGuest, FbFallbackRefreshTokenTtl))

// Remembers it between launches. What fails in the storage is logged and holds for this run.
class FacebookFallbackContextProvider final : public Object {
public:
    static constexpr auto StorageKey = "UserService.FacebookFallbackContext";

    FacebookFallbackContextProvider(Ref<IPersistentStorage> storage, Ref<IClock> clock)
        : _storage(std::move(storage)), _clock(std::move(clock)) {}

    const UserService::FacebookFallbackContext& FacebookFallbackContext();
    // Those of the session from now on, for as long as the credential says.
    Task<> StoreGuestAsync(Ref<const FacebookAuthenticator> authenticator, CancellationToken token = {});
    Task<> RemoveFacebookContextAsync();

private:
    Ref<IPersistentStorage> _storage;
    Ref<IClock> _clock;
    // One change of the file at a time.
    AsyncLock _writing;
    std::optional<UserService::FacebookFallbackContext> _context;
};

}  // namespace UserService
