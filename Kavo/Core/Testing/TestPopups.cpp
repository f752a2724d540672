#include "Kavo/Core/Testing/TestPopups.h"

#include "Engine/Assets/Template.h"

#include "Kavo/Core/Controllers/PopupsInstaller.h"
#include "Kavo/Core/UI/SceneInstaller.h"

namespace Kavo::Core {

TestPopups::TestPopups(const Installer& installer)
    : TestTree([&](ContainerBuilder& builder) {
          auto scene = Instantiate(Assets::Load<Template<>>("Scenes/Root"), nullptr);
          builder.Install(SceneInstaller{*scene});
          builder.Register<TestIdleState>(Lifetime::Singleton).As<IAppIdleState>();
          builder.Register<AsyncProcessingQueue>(Lifetime::Singleton).As<IAsyncProcessingQueue>();
          builder.Register<IdleQueueRunner>(Lifetime::Singleton).As<IIdleQueueRunner, IInitializable>();
          builder.Install<PopupsInstaller>();
          if (installer) {
              installer(builder);
          }
      }) {}

}  // namespace Kavo::Core
