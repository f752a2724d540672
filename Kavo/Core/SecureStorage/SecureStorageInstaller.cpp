/*
 * Provides encrypted storage on top of the game's preferences: the library encrypts, and a small
 * adapter passes its reads and writes on.
 */
#include "Kavo/Core/SecureStorage/SecureStorageInstaller.h"

#include "Engine/Preferences.h"
#include "Libraries/SecureStorage/DeviceSecureStorage.h"

namespace Kavo::Core {

using namespace SecureStorage;

namespace {

// Asks for the current preferences at each call and keeps no state of its own.
class StoredSettings : public IStoredSettings {
public:
    std::optional<std::string> Get(const std::string& key) override {
        const auto& preferences = Preferences::Current();
        // Tells a missing key from a stored empty text.
        return preferences.Has(key) ? std::optional(preferences.Text(key)) : std::nullopt;
    }
    void Set(const std::string& key, const std::string& text) override { Preferences::Current().Set(key, text); }
    void Delete(const std::string& key) override { Preferences::Current().Delete(key); }
    // A phone's backup service is told here; a desktop has none.
    void Save() override { Preferences::Current().Save(); }
};

}  // namespace

void SecureStorageInstaller::Install(ContainerBuilder& builder) {
    // Made at once and not on first use, so a bad key fails in Install().
    builder.RegisterInstance(Make<DeviceSecureStorage>(std::make_shared<StoredSettings>(), CryptoService(KeyText)))
        .As<ISecureStorage>();
}

}  // namespace Kavo::Core
