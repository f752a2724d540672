#pragma once

namespace Kavo::Core {

// Secrets of the service libraries, encrypted among the stored settings of the device, as
// SecureStorage::ISecureStorage.
struct SecureStorageInstaller {
    // The 16 characters of the key, a setting of the deployment; SecureStorage::KeyTextIn keeps one for those that set
    // none. Install() throws an ArgumentError without it.
    std::string KeyText;

    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core
