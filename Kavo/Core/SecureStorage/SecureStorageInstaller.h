#pragma once

namespace Kavo::Core {

// Secrets of the service libraries, encrypted among the stored settings of the device, as
// SecureStorage::ISecureStorage.
struct SecureStorageInstaller {
    // The 16 characters of the key, a setting of the deployment. Where none is set, take the one that
    // SecureStorage::KeyTextIn keeps on the device. Install() throws an ArgumentError without a key.
    std::string KeyText;

    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core
