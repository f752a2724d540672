#pragma once

#include "Engine/Scene/SceneObject.h"

namespace App {

// The base of scenes to try things in, as `./play --scene NAME` shows them. It builds on the template Scenes/Root and
// has all services of the game, but doesn't start the game.
class AppScene : public Component {
public:
    void OnCreated() override;
    // Stops the controllers here and not later, because they need the scene's objects until then.
    void OnDisabled() override;

protected:
    class Tree final : public RootController {
    public:
        using ControllerBase::Execute;
        using ControllerBase::ExecuteAndWaitResultAsync;
    };

    // Registers what the scene needs besides the game's services.
    virtual void Install(ContainerBuilder&) {}
    const Ref<Tree>& Controllers() const { return _tree; }

private:
    Ref<Resolver> _scope;
    Ref<Tree> _tree;

    BOOST_DESCRIBE_CLASS(AppScene, (Component), (), (), ())
};

}  // namespace App
