/*
 * Carries out each storage operation on the stored settings inside Logged, which logs the start
 * and the outcome and passes exceptions on to the caller. The work runs without a wait inside the
 * coroutine. Changes end with Save, so they reach the disk before success is logged.
 */
#include "Libraries/SecureStorage/DeviceSecureStorage.h"

#include "Libraries/Annalo/Annalo.h"

namespace SecureStorage {

static const Annalo::ClassLogger Log("DeviceSecureStorage");

template <class TOperation>
static auto Logged(const std::string& description, TOperation operation) {
    Log->Info(description + " operation is started");
    try {
        auto result = operation();
        Log->Info(description + " operation is successfully finished");
        return result;
    } catch (...) {
        Log->Error(description + " operation failed", std::current_exception());
        throw;
    }
}

Task<std::optional<std::string>> DeviceSecureStorage::GetAsync(std::string key) {
    co_return Logged("Get key:'" + key + "'", [&] {
        auto stored = _settings->Get(key);
        // Empty texts are stored unencrypted, so they must not reach Decrypt.
        return stored && !stored->empty() ? _crypto.Decrypt(*stored) : stored;
    });
}

Task<> DeviceSecureStorage::SetAsync(std::string key, std::string value) {
    Logged("Set key:'" + key + "'", [&] {
        _settings->Set(key, value.empty() ? value : _crypto.Encrypt(value));
        _settings->Save();
        // Logged keeps the result in a variable, so the operation can't return void.
        return true;
    });
    co_return;
}

Task<> DeviceSecureStorage::RemoveAsync(std::string key) {
    Logged("Remove key:'" + key + "'", [&] {
        _settings->Delete(key);
        _settings->Save();
        return true;
    });
    co_return;
}

Task<> DeviceSecureStorage::SetAsideAsync(std::string key) {
    Logged("Set aside key:'" + key + "'", [&] {
        auto aside = key + ".unreadable";
        // Keeps entries that were set aside earlier: if "token.unreadable" is taken,
        // "token.unreadable+" is tried next.
        while (_settings->Get(aside)) {
            aside += "+";
        }
        _settings->Set(aside, _settings->Get(key).value_or(""));
        _settings->Delete(key);
        _settings->Save();
        return true;
    });
    co_return;
}

}  // namespace SecureStorage
