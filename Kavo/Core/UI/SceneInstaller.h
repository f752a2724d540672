#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Kavo::Core {

// What the root scene offers for as long as the program runs: its canvases, cameras and containers,
// and what moves and frames them.
struct SceneInstaller {
    // An instance of Scenes/Root.
    const SceneObject& Scene;

    void Install(ContainerBuilder& builder) const;
};

}  // namespace Kavo::Core
