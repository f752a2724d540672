#pragma once

namespace Kavo::Core {

// Everything that runs the features which the server drives, for the app's scope. Each feature registers its own
// configuration As<IFeatureConfiguration>() and its states As<IFeatureState>().
struct FeatureManagerInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core
