/*
 * Tests the encrypted storage on settings held in memory, and the key texts on files in a test
 * folder. The fake settings keep the current texts apart from a copy taken at each Save, so a test
 * can see whether a change was really saved. Some tests put entries straight into the current
 * texts, which bypasses encryption and lets them plant damaged or prepared data.
 */
#include <gmock/gmock.h>

#include "Base/Crypto.h"
#include "Base/Files.h"
#include "Base/Testing/Settle.h"
#include "Base/Testing/TestFolder.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"
#include "Libraries/SecureStorage/DeviceSecureStorage.h"

namespace SecureStorage {

using testing::ElementsAre;

namespace {

struct Settings : IStoredSettings {
    std::optional<std::string> Get(const std::string& key) override {
        // The check comes first because the index operator would insert an empty text for a key
        // that isn't there.
        return Texts.contains(key) ? std::optional(Texts[key]) : std::nullopt;
    }
    void Set(const std::string& key, const std::string& text) override { Texts[key] = text; }
    void Delete(const std::string& key) override { Texts.erase(key); }
    void Save() override { Saved = Texts; }

    std::map<std::string, std::string> Texts;
    std::map<std::string, std::string> Saved;
};

}  // namespace

class SecureStorageTests : public testing::Test {
protected:
    Annalo::CapturedLog _log;
    const Ref<Settings> _settings = std::make_shared<Settings>();
    const Ref<DeviceSecureStorage> _storage = Make<DeviceSecureStorage>(_settings, CryptoService("0123456789abcdef"));
};

TEST_F(SecureStorageTests, KeepsTextsEncrypted) {
    EXPECT_EQ(Settle(_storage->GetAsync("token")).Value(), std::nullopt);
    std::set<std::string> stored;
    for (int i = 0; i < 2; i++) {
        Settle(_storage->SetAsync("token", "a€😀")).Rethrow();
        stored.insert(_settings->Saved["token"]);
        EXPECT_EQ(Settle(_storage->GetAsync("token")).Value(), "a€😀");
    }
    // Both rounds store the same text, but each encryption uses a new random vector, so the set
    // holds two different forms.
    EXPECT_EQ(stored.size(), 2u);
    // The text has four UTF-16 units, as the emoji takes two, so 8 bytes. Padding makes them 16,
    // the vector adds 16, and Base64 turns 32 bytes into 44 characters.
    EXPECT_EQ(stored.begin()->size(), 44u);

    Settle(_storage->SetAsync("token", "")).Rethrow();
    EXPECT_EQ(_settings->Saved["token"], "");
    EXPECT_EQ(Settle(_storage->GetAsync("token")).Value(), "");
    Settle(_storage->RemoveAsync("token")).Rethrow();
    EXPECT_FALSE(_settings->Saved.contains("token"));
}

// Secrets that earlier versions have stored must stay readable.
TEST_F(SecureStorageTests, ReadsTheStoredForm) {
    // The bytes that the fixture's key text converts to. The length is given because the literal
    // contains zero bytes, and the three-digit escapes keep a following digit from being read as
    // part of them.
    const std::string key("0\0001\0002\0003\0004\0005\0006\0007\0008\0009\0a\0b\0c\0d\0e\0f\0", 32);
    _settings->Texts["token"] = Crypto::Base64(Crypto::EncryptAes(std::string("a\0\xAC\x20", 4), key));
    EXPECT_EQ(Settle(_storage->GetAsync("token")).Value(), "a€");
}

TEST_F(SecureStorageTests, ADamagedEntryFailsAndStays) {
    // These fail at different depths: the first isn't Base64, the second decodes to just three
    // bytes, and the third decodes to more but doesn't decrypt with this key.
    for (const char* damaged : {"no Base64!", "AAAA", "AAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAA="}) {
        _settings->Texts["token"] = damaged;
        EXPECT_THROW(Settle(_storage->GetAsync("token")).Rethrow(), InvalidOperationError);
        EXPECT_EQ(_settings->Texts["token"], damaged);
    }
}

TEST_F(SecureStorageTests, LogsKeysAndNeverValues) {
    Settle(_storage->SetAsync("token", "secret")).Rethrow();
    // Six characters without padding aren't valid Base64, so the read fails. The planted entry
    // equals the value, so a log line that showed either wouldn't match.
    _settings->Texts["token"] = "secret";
    EXPECT_TRUE(Settle(_storage->GetAsync("token")).IsFailed());
    EXPECT_THAT(_log.Lines(), ElementsAre("INFO |DeviceSecureStorage|Set key:'token' operation is started",
                                          "INFO |DeviceSecureStorage|Set key:'token' operation is successfully "
                                          "finished",
                                          "INFO |DeviceSecureStorage|Get key:'token' operation is started",
                                          "ERROR|DeviceSecureStorage|Get key:'token' operation failed --> "
                                          "InvalidOperationException : The encrypted text is damaged."));
}

TEST_F(SecureStorageTests, NeedsAKeyText) {
    EXPECT_THROW(CryptoService(""), ArgumentError);
    // Seventeen characters give 34 bytes instead of 32.
    EXPECT_THROW(CryptoService("0123456789abcdefg"), ArgumentError);

    const TestFolder folder;
    const auto made = KeyTextIn(folder.Path / "key");
    // The constructor throws if the generated text has the wrong length.
    const CryptoService first(made);
    EXPECT_EQ(KeyTextIn(folder.Path / "key"), made);
    EXPECT_NE(KeyTextIn(folder.Path / "another"), made);
    // The mask 077 covers the rights of the group and of all others.
    const auto others = std::filesystem::status(folder.Path / "key").permissions() & std::filesystem::perms(077);
    EXPECT_EQ(others, std::filesystem::perms::none);
    Files::Write(folder.Path / "given", "0123456789abcdef\n");
    EXPECT_EQ(KeyTextIn(folder.Path / "given"), "0123456789abcdef");
}

}  // namespace SecureStorage
