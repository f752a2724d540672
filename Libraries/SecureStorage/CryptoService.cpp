/*
 * Turns text into UTF-16 bytes, encrypts these with AES and writes the result as Base64;
 * decryption goes the same way backwards. The key is a text too, and passes through the same
 * conversion. KeyTextIn supplies such a text from disk and makes a new one if none of the right
 * length is stored.
 */
#include "Libraries/SecureStorage/CryptoService.h"

#include "Base/Crypto.h"
#include "Base/DoubledFile.h"

namespace SecureStorage {

// The text's UTF-16 units as bytes, the low byte of each first.
static std::string ToBytes(std::string_view text) {
    std::string bytes;
    for (const char16_t unit : Text::Utf16Units(text)) {
        bytes += static_cast<char>(unit & 0xFF);
        bytes += static_cast<char>(unit >> 8);
    }
    return bytes;
}

static std::string FromBytes(std::string_view bytes) {
    std::u16string units;
    // A last odd byte is dropped, because a unit needs two. The bytes AC 20 give 0x20AC, the euro
    // sign.
    for (std::size_t i = 0; i + 1 < bytes.size(); i += 2) {
        units +=
            static_cast<char16_t>(static_cast<std::uint8_t>(bytes[i]) | static_cast<std::uint8_t>(bytes[i + 1]) << 8);
    }
    return Text::FromUtf16(units);
}

static constexpr std::size_t KeySize = 32;

CryptoService::CryptoService(std::string_view keyText) : _key(ToBytes(keyText)) {
    if (_key.size() != KeySize) {
        throw ArgumentError("keyText", "The secure storage needs a key text of 16 characters.");
    }
}

std::string CryptoService::Encrypt(std::string_view text) const {
    return Crypto::Base64(Crypto::EncryptAes(ToBytes(text), _key));
}

std::string CryptoService::Decrypt(std::string_view encrypted) const {
    const auto bytes = Crypto::FromBase64(encrypted);
    if (!bytes) {
        throw InvalidOperationError("The encrypted text is damaged.");
    }
    return FromBytes(Crypto::DecryptAes(*bytes, _key));
}

std::string KeyTextIn(const std::filesystem::path& file) {
    const auto isKey = [](const std::string& text) { return ToBytes(Text::Trim(text)).size() == KeySize; };
    if (const auto stored = DoubledFile::Read(file, isKey)) {
        return Text::Trim(*stored);
    }
    // Twelve bytes give 16 Base64 characters without padding, and these give the 32 key bytes that
    // the constructor demands.
    auto text = Crypto::Base64(Crypto::RandomBytes(12));
    DoubledFile::Write(file, text);
    return text;
}

}  // namespace SecureStorage
