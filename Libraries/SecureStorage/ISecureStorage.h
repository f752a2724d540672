#pragma once

namespace SecureStorage {

using namespace Base;

// Short secrets of the service libraries, each under a key. Any thread may use it. What the device's own storage gives
// is there when the call returns.
class ISecureStorage {
public:
    virtual ~ISecureStorage() = default;

    // Empty for a key that holds nothing; an empty text was stored as one.
    virtual Task<std::optional<std::string>> GetAsync(std::string key) = 0;
    virtual Task<> SetAsync(std::string key, std::string value) = 0;
    virtual Task<> RemoveAsync(std::string key) = 0;
    // Frees the key of an entry that can't be decrypted. It stays under another, as what it needs may turn up again.
    virtual Task<> SetAsideAsync(std::string key) = 0;
};

}  // namespace SecureStorage
