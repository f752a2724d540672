#include "Libraries/UserService/FacebookFallbackContextProvider.h"

#include "Libraries/Annalo/Annalo.h"

namespace UserService {

static const Annalo::ClassLogger Log("FacebookFallbackContextProvider");

const FacebookFallbackContext& FacebookFallbackContextProvider::FacebookFallbackContext() {
    if (!_context) {
        _context.emplace();
        try {
            _context = _storage->RestoreData<UserService::FacebookFallbackContext>(StorageKey).value_or(*_context);
        } catch (...) {
            Log->Warn("The fallback to a guest can't be read", std::current_exception());
        }
    }
    return *_context;
}

Task<> FacebookFallbackContextProvider::StoreGuestAsync(Ref<const FacebookAuthenticator> authenticator,
                                                        CancellationToken token) {
    const UserService::FacebookFallbackContext context{true,
                                                       _clock->UtcNow() + Seconds(authenticator->RefreshTokenTtlSec)};
    _context = context;
    const auto turn = co_await _writing.Enter(token);
    const auto stored = co_await Settled(_storage->StoreDataAsync(StorageKey, context));
    co_await MainThread();
    if (stored.IsFailed()) {
        Log->Warn("The fallback to a guest can't be stored", stored.Error());
    }
}

Task<> FacebookFallbackContextProvider::RemoveFacebookContextAsync() {
    // This is cleared first, because the file is deleted later and must not be read again.
    _context.emplace();
    const auto turn = co_await _writing.Enter();
    const auto removed = co_await Settled(_storage->RemoveDataAsync(StorageKey));
    co_await MainThread();
    if (removed.IsFailed()) {
        Log->Warn("The fallback to a guest can't be removed", removed.Error());
    }
}

}  // namespace UserService
