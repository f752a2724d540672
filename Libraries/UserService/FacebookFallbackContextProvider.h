#pragma once

#include "Libraries/Halcy.PersistentStorage/IPersistentStorage.h"
#include "Libraries/UserService/Authenticators.h"

namespace UserService {

using Halcy::PersistentStorage::IPersistentStorage;

// Whether a Facebook player goes on as a guest in this session, and until when.
struct FacebookFallbackContext {
    bool IsFbFallbackGuest = false;
    UtcTime FbFallbackRefreshTokenTtl = SmallestTime;
};
BOOST_DESCRIBE_STRUCT(FacebookFallbackContext, (), (IsFbFallbackGuest, FbFallbackRefreshTokenTtl))

// Stores the FacebookFallbackContext. If that fails, it is logged, and changes last until the app ends.
class FacebookFallbackContextProvider final : public Object {
public:
    static constexpr auto StorageKey = "UserService.FacebookFallbackContext";

    FacebookFallbackContextProvider(Ref<IPersistentStorage> storage, Ref<IClock> clock)
        : _storage(std::move(storage)), _clock(std::move(clock)) {}

    const UserService::FacebookFallbackContext& FacebookFallbackContext();
    // Records that the session is a guest's from now on. The credential says for how long.
    Task<> StoreGuestAsync(Ref<const FacebookAuthenticator> authenticator, CancellationToken token = {});
    Task<> RemoveFacebookContextAsync();

private:
    Ref<IPersistentStorage> _storage;
    Ref<IClock> _clock;
    // Lets only one change at a time write the file.
    AsyncLock _writing;
    std::optional<UserService::FacebookFallbackContext> _context;
};

}  // namespace UserService
