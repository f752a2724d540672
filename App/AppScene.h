#pragma once

#include "Engine/Scene/SceneObject.h"

namespace App {

// A scene to try things in, `./play --scene NAME`: it builds on Scenes/Root and has an app scope with all services of
// the game, but not its start.
class AppScene : public Component {
public:
    void OnCreated() override;
    // The end: its objects are needed until the last controller has stopped.
    void OnDisabled() override;

protected:
    class Tree final : public RootController {
    public:
        using ControllerBase::Execute;
        using ControllerBase::ExecuteAndWaitResultAsync;
    };

    // What the scene needs beside the game's services.
    virtual void Install(ContainerBuilder&) {}
    const Ref<Tree>& Controllers() const { return _tree; }

private:
    Ref<Resolver> _scope;
    Ref<Tree> _tree;

    BOOST_DESCRIBE_CLASS(AppScene, (Component), (), (), ())
};

}  // namespace App
