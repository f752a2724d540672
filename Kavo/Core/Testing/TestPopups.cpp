/*
 * Adds to the root scene what popups need: application state, a scripted idle state, the
 * processing queue and the runner for idle work. The base class builds the scope and launches the
 * root before the members in the header resolve their services and start the popup host.
 */
#include "Kavo/Core/Testing/TestPopups.h"

#include "Kavo/Core/ApplicationState/ApplicationStateMonitor.h"
#include "Kavo/Core/Controllers/PopupsInstaller.h"

namespace Kavo::Core {

TestPopups::TestPopups(const Installer& installer)
    : TestScene([&](ContainerBuilder& builder) {
          builder.Register<ApplicationStateMonitor>(Lifetime::Singleton)
              .As<IApplicationStateMonitor, IAsyncApplicationStateMonitor>();
          builder.Register<TestIdleState>(Lifetime::Singleton).As<IAppIdleState>();
          builder.Register<AsyncProcessingQueue>(Lifetime::Singleton).As<IAsyncProcessingQueue>();
          builder.Register<IdleQueueRunner>(Lifetime::Singleton).As<IIdleQueueRunner, IInitializable>();
          builder.Install<PopupsInstaller>();
          // The default installer is empty, and calling an empty function would throw.
          if (installer) {
              installer(builder);
          }
      }) {}

}  // namespace Kavo::Core
