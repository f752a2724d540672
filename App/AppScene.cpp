/*
 * Builds a scope with the game's services for a trial scene and runs a few controllers in it:
 * OnCreated() installs, builds and launches the tree, and OnDisabled() disposes the scope.
 */
#include "App/AppScene.h"

#include "App/FeaturesInstaller.h"
#include "App/RootLifetimeScope.h"
#include "Kavo/Core/Controllers/PopupsInstaller.h"
#include "Kavo/Core/Controllers/RootPopupController.h"
#include "Kavo/Core/CoreInstaller.h"
#include "Kavo/Core/Navigation/TransitionScreenController.h"
#include "Kavo/Core/PointingFinger/FingerPointerService.h"
#include "Kavo/Core/Presentation/NavButtons/NavButtonsService.h"

namespace App {

void AppScene::OnCreated() {
    Component::OnCreated();
    ContainerBuilder builder;
    builder.Install(RootInstaller{Owner()});
    builder.Install<CoreInstaller>();
    builder.Register<ScreenStateHolder>(Lifetime::Singleton);
    builder.Install<PopupsInstaller>();
    builder.Install<FeaturesInstaller>();
    // The last chance to register something: Build() follows, and the controllers below are
    // created from its result.
    Install(builder);
    _scope = builder.Build();
    _tree = _scope->Create<Tree>();
    _tree->LaunchTree(LifetimeToken());
    _tree->Execute<TransitionScreenController>();
    _tree->Execute<RootPopupController>();
    // All other features need a server, and scenes for trying things in have none.
    _tree->Execute<FingerPointerFeatureRootController>();
    _tree->Execute<NavButtonsFeatureController>();
}

void AppScene::OnDisabled() {
    // Reverses OnCreated(): the base call came first there and comes last here.
    _scope->Dispose();
    Component::OnDisabled();
}

}  // namespace App
