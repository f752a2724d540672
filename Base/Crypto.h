#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

// Bytes are held in strings.
namespace Base::Crypto {

// Good enough for keys.
std::string RandomBytes(std::size_t count);

// 20 and 32 bytes; Hex() makes them readable.
std::string Sha1(std::string_view bytes);
std::string Sha256(std::string_view bytes);
// In lower case.
std::string Hex(std::string_view bytes);

// The standard alphabet, padded.
std::string Base64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text);

// AES-256 in CBC mode with PKCS#7 padding, behind a random vector of 16 bytes that is new each time. The key must have
// 32 bytes, or this throws an ArgumentError. This only hides the text; it doesn't prove who wrote it.
std::string EncryptAes(std::string_view plain, std::string_view key);
// Damaged bytes or the wrong key throw an InvalidOperationError, nearly always: some damage yields wrong text instead.
std::string DecryptAes(std::string_view encrypted, std::string_view key);

}  // namespace Base::Crypto
