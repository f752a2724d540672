#pragma once

#include "Engine/Scene/SceneObject.h"

namespace App {

// What every root scope has, of the game and of scenes to try things in.
struct RootInstaller {
    // An instance of Scenes/Root.
    const SceneObject& Scene;

    void Install(ContainerBuilder& builder) const;
};

// What lives as long as the process: the scene that all views stand in, the scope of what it offers, and the tree of
// controllers. Disposing it ends the game at once; the scene stays for the last frames.
class RootLifetimeScope final : public Object {
public:
    void Created() override;
    void Dispose() override;

private:
    static void Install(ContainerBuilder& builder, const SceneObject& scene);
    void OnFocusChanged(bool hasFocus);

    Ref<Resolver> _scope;
    Subscription _focusChanged;
};

}  // namespace App
