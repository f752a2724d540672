#pragma once

namespace UserService {

using namespace Base;

// Keeps the guest's credential on this device: who loses it loses the account. Main thread only.
class IInstallationTokenProvider {
public:
    virtual ~IInstallationTokenProvider() = default;

    // Empty on a new installation. Fails when the storage can't be read: that must not look like a new one.
    virtual Task<std::optional<std::string>> GetInstallationToken() = 0;
    // These two hold for this run whatever the storage does; its failures are logged.
    virtual Task<> StoreInstallationToken(std::string installationToken) = 0;
    virtual Task<> RemoveInstallationToken() = 0;
};

}  // namespace UserService
