#pragma once

namespace App {

// Registers the services on which all features build: files, network, login, accounts, analytics, messaging.
struct InfrastructureInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace App
