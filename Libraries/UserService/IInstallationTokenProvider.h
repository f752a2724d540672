#pragma once

namespace UserService {

using namespace Base;

// Keeps the guest's token on this device. Without it, a guest can't get into his account any more. Main thread only.
class IInstallationTokenProvider {
public:
    virtual ~IInstallationTokenProvider() = default;

    // Empty on a new installation. If the storage can't be read, this fails, because that must not look like a new
    // installation.
    virtual Task<std::optional<std::string>> GetInstallationToken() = 0;
    // Storing or removing the token takes effect until the app ends even if the storage fails. Such failures are
    // logged.
    virtual Task<> StoreInstallationToken(std::string installationToken) = 0;
    virtual Task<> RemoveInstallationToken() = 0;
};

}  // namespace UserService
