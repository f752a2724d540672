#pragma once

#include "Libraries/SecureStorage/ISecureStorage.h"
#include "Libraries/UserService/IInstallationTokenProvider.h"

namespace UserService {

using SecureStorage::ISecureStorage;

// Keeps the token in the secure storage, and in memory once it has been read.
class InstallationTokenProvider : public Object, public IInstallationTokenProvider {
public:
    InstallationTokenProvider(std::string storageKey, Ref<ISecureStorage> storage)
        : _storageKey(std::move(storageKey)), _storage(std::move(storage)) {}

    Task<std::optional<std::string>> GetInstallationToken() override;
    Task<> StoreInstallationToken(std::string installationToken) override;
    Task<> RemoveInstallationToken() override;

private:
    Task<std::optional<std::string>> ReadAsync();
    void Trace(const std::string& operation, const std::exception_ptr& error) const;

    const std::string _storageKey;
    Ref<ISecureStorage> _storage;
    bool _isKnown = false;
    std::optional<std::string> _installationToken;
};

// Keeps the token with which a Facebook player can go on as a guest.
class FacebookFallbackTokenProvider final : public InstallationTokenProvider {
public:
    explicit FacebookFallbackTokenProvider(Ref<ISecureStorage> storage)
        : InstallationTokenProvider("UserService.FacebookFallbackToken", std::move(storage)) {}
};

}  // namespace UserService
