/*
 * Instantiates the root scene while the scope is being built, then lets the test's own installer
 * add to it. By then the base class already has its Game.
 */
#include "Kavo/Core/Testing/TestScene.h"

#include "Engine/Assets/Template.h"

#include "Kavo/Core/UI/SceneInstaller.h"

namespace Kavo::Core {

TestScene::TestScene(const Installer& installer)
    : TestTree([&](ContainerBuilder& builder) {
          builder.Install(SceneInstaller{*Instantiate(Assets::Load<Template<>>("Scenes/Root"), nullptr)});
          if (installer) {
              installer(builder);
          }
      }) {}

}  // namespace Kavo::Core
