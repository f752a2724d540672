#include "App/AppScene.h"

#include "App/StandIns.h"
#include "Kavo/Core/A2BAnimation/A2BAnimationFactory.h"
#include "Kavo/Core/Audio/AudioInstaller.h"
#include "Kavo/Core/Controllers/ControllerFactory.h"
#include "Kavo/Core/Controllers/PopupsInstaller.h"
#include "Kavo/Core/Controllers/RootPopupController.h"
#include "Kavo/Core/CoreInstaller.h"
#include "Kavo/Core/Logging/LoggingInstaller.h"
#include "Kavo/Core/Navigation/TransitionScreenController.h"
#include "Kavo/Core/UI/SceneInstaller.h"

namespace App {

void AppScene::OnCreated() {
    Component::OnCreated();
    ContainerBuilder builder;
    builder.Install(SceneInstaller{Owner()});
    builder.Install<AudioSettingsInstaller>();
    builder.Install<A2BAnimationInstaller>();
    builder.Install<LoggingInstaller>();
    builder.Register<ControllerFactory>(Lifetime::Scoped).As<IControllerFactory>();
    builder.Install<CoreInstaller>();
    builder.Register<ScreenStateHolder>(Lifetime::Singleton);
    builder.Install<PopupsInstaller>();
    builder.Install<FeaturesInstaller>();
    Install(builder);
    _scope = builder.Build();
    _tree = _scope->Create<Tree>();
    _tree->LaunchTree(LifetimeToken());
    _tree->Execute<TransitionScreenController>();
    _tree->Execute<RootPopupController>();
    _tree->Execute<FeaturesController>();
}

void AppScene::OnDisabled() {
    _scope->Dispose();
    Component::OnDisabled();
}

}  // namespace App
