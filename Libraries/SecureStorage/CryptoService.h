#pragma once

#include <filesystem>

namespace SecureStorage {

using namespace Base;

// Encrypts texts with the key of this installation. The result is Base64 of a random vector and of the text's UTF-16
// units, encrypted with AES-256. Only the same key text can decrypt it.
class CryptoService {
public:
    // The key text has to have 16 characters, or this throws an ArgumentError.
    explicit CryptoService(std::string_view keyText);

    std::string Encrypt(std::string_view text) const;
    // Throws an InvalidOperationError if the text is damaged, and nearly always if it was encrypted with another key.
    std::string Decrypt(std::string_view encrypted) const;

private:
    std::string _key;
};

// The key text for a game that isn't given one. It is random, made at the first start, and kept in this file, which
// only the current user of the system can read, and in a copy beside it. If both are lost, nobody can decrypt the
// secrets any more.
std::string KeyTextIn(const std::filesystem::path& file);

}  // namespace SecureStorage
