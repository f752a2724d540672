#pragma once

#include "Libraries/Halcy.PersistentStorage/IPersistentStorage.h"
#include "Libraries/SecureStorage/ISecureStorage.h"

namespace UserService {

using namespace Base;
using Halcy::PersistentStorage::IPersistentStorage;
using SecureStorage::ISecureStorage;

// The secure storage for the fallback token. Earlier versions stored that token unencrypted. It is moved, and the plain
// copy is deleted once the secure storage has the token. Until then the copy can be read, but nothing is written there.
class FacebookFallbackTokenStorage final : public Object, public ISecureStorage {
public:
    FacebookFallbackTokenStorage(Ref<ISecureStorage> storage, Ref<IPersistentStorage> plainStorage)
        : _storage(std::move(storage)), _plainStorage(std::move(plainStorage)) {}

    Task<std::optional<std::string>> GetAsync(std::string key) override;
    Task<> SetAsync(std::string key, std::string value) override;
    Task<> RemoveAsync(std::string key) override;
    Task<> SetAsideAsync(std::string key) override { return _storage->SetAsideAsync(std::move(key)); }

private:
    std::optional<std::string> ReadPlain(const std::string& key) const;
    Task<std::optional<std::string>> MoveAsync(std::string key);
    Task<> RemovePlainAsync(std::string key);

    Ref<ISecureStorage> _storage;
    Ref<IPersistentStorage> _plainStorage;
    AsyncLock _turn;
};

}  // namespace UserService
