#pragma once

namespace App {

// What the features bring into the app scope, a line a feature.
struct FeaturesInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace App
