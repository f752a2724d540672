/*
 * Wraps OpenSSL's random bytes, digests, Base64 and AES for bytes held in strings. Each function
 * makes a buffer that is large enough, lets the library fill it and cuts it to the size really
 * written. Failures of the library become exceptions, except in FromBase64(), where bad text is an
 * ordinary result. Encrypted bytes carry their vector in front, which DecryptAes() splits off
 * again.
 */
#include "Base/Crypto.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include "Base/Errors.h"
#include "Base/Numbers.h"

namespace Base::Crypto {

static constexpr std::size_t blockSize = 16;
static constexpr std::size_t keySize = 32;

static unsigned char* Bytes(std::string& text) {
    return reinterpret_cast<unsigned char*>(text.data());
}
static const unsigned char* Bytes(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}

std::string RandomBytes(std::size_t count) {
    std::string bytes(count, '\0');
    if (RAND_bytes(Bytes(bytes), Narrow<int>(count)) != 1) {
        throw InvalidOperationError("The system gives no random bytes.");
    }
    return bytes;
}

static std::string Digest(std::string_view bytes, const EVP_MD* kind) {
    // Room for the largest digest; the call reports the real size, such as 20 for SHA-1.
    std::string digest(EVP_MAX_MD_SIZE, '\0');
    unsigned size = 0;
    if (EVP_Digest(bytes.data(), bytes.size(), Bytes(digest), &size, kind, nullptr) != 1) {
        throw InvalidOperationError("The digest is not available.");
    }
    digest.resize(size);
    return digest;
}

std::string Sha1(std::string_view bytes) {
    return Digest(bytes, EVP_sha1());
}

std::string Sha256(std::string_view bytes) {
    return Digest(bytes, EVP_sha256());
}

std::string Hex(std::string_view bytes) {
    static constexpr char digits[] = "0123456789abcdef";
    std::string text;
    text.reserve(bytes.size() * 2);
    for (char c : bytes) {
        // A plain char may be negative, and shifting it would give an index outside of the digits.
        // 0xA9 gives 10 and 9, so "a9".
        auto byte = static_cast<unsigned char>(c);
        text += digits[byte >> 4];
        text += digits[byte & 15];
    }
    return text;
}

// Every three bytes or part of them become four characters: 4 bytes give (4 + 2) / 3 * 4 = 8.
std::string Base64(std::string_view bytes) {
    // EVP_EncodeBlock() writes a zero behind the text, so there has to be room for one more character.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
    EVP_EncodeBlock(Bytes(text), Bytes(bytes), Narrow<int>(bytes.size()));
    text.pop_back();
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    // For text of nothing but '=', the search finds no position, and adding 1 wraps to 0, so the
    // body is empty.
    std::string_view body = text.substr(0, text.find_last_not_of('=') + 1);
    auto padding = text.size() - body.size();
    // The decoder itself skips white space at the ends, so the characters are checked here.
    bool isPlain = std::ranges::all_of(body, [](unsigned char c) { return std::isalnum(c) || c == '+' || c == '/'; });
    if (text.size() % 4 != 0 || padding > 2 || !isPlain) {
        return std::nullopt;
    }
    std::string bytes(text.size() / 4 * 3, '\0');
    if (EVP_DecodeBlock(Bytes(bytes), Bytes(text), Narrow<int>(text.size())) < 0) {
        return std::nullopt;
    }
    // The decoder counts each '=' as zero bits. "YWI=" gives 3 bytes, of which 1 is padding, so 2
    // stay.
    bytes.resize(bytes.size() - padding);
    return bytes;
}

static std::string RunAes(std::string_view input, std::string_view key, std::string_view vector, bool isEncrypting) {
    // OpenSSL gets only a pointer and would read 32 bytes from a shorter key, too.
    if (key.size() != keySize) {
        throw ArgumentError("key", "The key needs 32 bytes.");
    }
    std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    // Padding adds 1 to 16 bytes, so one more block is enough.
    std::string output(input.size() + blockSize, '\0');
    int size = 0;
    int rest = 0;
    // The final step writes behind what the update wrote. When decrypting, it also checks the
    // padding, which is how most damage shows.
    if (EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, Bytes(key), Bytes(vector), isEncrypting) != 1 ||
        EVP_CipherUpdate(context.get(), Bytes(output), &size, Bytes(input), Narrow<int>(input.size())) != 1 ||
        EVP_CipherFinal_ex(context.get(), Bytes(output) + size, &rest) != 1) {
        throw InvalidOperationError(isEncrypting ? "Encrypting failed." : "The encrypted bytes are damaged.");
    }
    output.resize(static_cast<std::size_t>(size + rest));
    return output;
}

std::string EncryptAes(std::string_view plain, std::string_view key) {
    auto vector = RandomBytes(blockSize);
    return vector + RunAes(plain, key, vector, true);
}

std::string DecryptAes(std::string_view encrypted, std::string_view key) {
    // Even empty text has a vector and one block of padding, 32 bytes together.
    if (encrypted.size() < 2 * blockSize) {
        throw InvalidOperationError("The encrypted bytes are damaged.");
    }
    return RunAes(encrypted.substr(blockSize), key, encrypted.substr(0, blockSize), false);
}

}  // namespace Base::Crypto
