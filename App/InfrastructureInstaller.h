#pragma once

namespace App {

// What runs below all features: files, network, login, accounts, analytics, messaging.
struct InfrastructureInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace App
