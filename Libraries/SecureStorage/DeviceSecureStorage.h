#pragma once

#include "Libraries/SecureStorage/CryptoService.h"
#include "Libraries/SecureStorage/ISecureStorage.h"

namespace SecureStorage {

// What the host lends: its small stored texts. Any thread calls it.
class IStoredSettings {
public:
    virtual ~IStoredSettings() = default;
    virtual std::optional<std::string> Get(const std::string& key) = 0;
    virtual void Set(const std::string& key, const std::string& text) = 0;
    virtual void Delete(const std::string& key) = 0;
    // Makes the changes last, and tells the device's backup of them.
    virtual void Save() = 0;
};

// Keeps the secrets encrypted among the host's stored settings, under exactly their keys: others delete them by key. An
// entry that can't be decrypted fails and stays. The log tells the keys, never the values.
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
