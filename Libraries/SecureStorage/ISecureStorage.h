#pragma once

namespace SecureStorage {

using namespace Base;

// Short secrets of the service libraries, each under a key. Any thread may use it. If the device itself stores them,
// calls have finished when they return.
class ISecureStorage {
public:
    virtual ~ISecureStorage() = default;

    // Reads a secret; empty if there is none. A stored empty text is returned as an empty text.
    virtual Task<std::optional<std::string>> GetAsync(std::string key) = 0;
    virtual Task<> SetAsync(std::string key, std::string value) = 0;
    virtual Task<> RemoveAsync(std::string key) = 0;
    // Moves an entry that can't be decrypted to another key, and so frees this one. It isn't deleted, because its
    // encryption key may be found again.
    virtual Task<> SetAsideAsync(std::string key) = 0;
};

}  // namespace SecureStorage
