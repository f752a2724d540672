#pragma once

#include "Libraries/SecureStorage/CryptoService.h"
#include "Libraries/SecureStorage/ISecureStorage.h"

namespace SecureStorage {

// The app's own small settings, in which the secrets are kept. Any thread may call this.
class IStoredSettings {
public:
    virtual ~IStoredSettings() = default;
    virtual std::optional<std::string> Get(const std::string& key) = 0;
    virtual void Set(const std::string& key, const std::string& text) = 0;
    virtual void Delete(const std::string& key) = 0;
    // Writes the changes to the disk, and tells the device's backup about them.
    virtual void Save() = 0;
};

// Keeps the secrets encrypted among the app's stored settings. They have exactly the keys that they are given, because
// other code deletes them by key. Reading an entry that can't be decrypted fails, and the entry stays. Only keys are
// logged, never values.
class DeviceSecureStorage : public Object, public ISecureStorage {
public:
    DeviceSecureStorage(Ref<IStoredSettings> settings, CryptoService crypto)
        : _settings(std::move(settings)), _crypto(std::move(crypto)) {}

    Task<std::optional<std::string>> GetAsync(std::string key) override;
    Task<> SetAsync(std::string key, std::string value) override;
    Task<> RemoveAsync(std::string key) override;
    Task<> SetAsideAsync(std::string key) override;

private:
    Ref<IStoredSettings> _settings;
    CryptoService _crypto;
};

}  // namespace SecureStorage
