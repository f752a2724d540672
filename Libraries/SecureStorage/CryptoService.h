#pragma once

#include <filesystem>

namespace SecureStorage {

using namespace Base;

// Encrypts texts with the key of this installation: Base64 of a random vector and the AES-256 cipher of the text's
// UTF-16 units. What was written with one key text can't be read with another.
class CryptoService {
public:
    // A deployment's setting of 16 characters; any other length throws an ArgumentError.
    explicit CryptoService(std::string_view keyText);

    std::string Encrypt(std::string_view text) const;
    // Damaged texts, and nearly always those of another key, throw an InvalidOperationError.
    std::string Decrypt(std::string_view encrypted) const;

private:
    std::string _key;
};

// The key text for a deployment that sets none: a random one, made at the first start and kept in this file, for this
// user only, with a copy beside it. Lose both, and what was encrypted is lost.
std::string KeyTextIn(const std::filesystem::path& file);

}  // namespace SecureStorage
