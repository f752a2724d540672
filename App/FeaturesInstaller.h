#pragma once

namespace App {

// Registers the services of all features in the app scope.
struct FeaturesInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace App
