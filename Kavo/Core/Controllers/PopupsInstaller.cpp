#include "Kavo/Core/Controllers/PopupsInstaller.h"

#include "Kavo/Core/Controllers/RootPopupController.h"

namespace Kavo::Core {

void PopupsInstaller::Install(ContainerBuilder& builder) {
    builder.Register<PopupOverlay>(Lifetime::Transient).As<IPopupOverlay>();
    builder.Register<ShowPopupControllerCommand>(Lifetime::Singleton).As<IShowPopupControllerCommand>();
    builder.Register<PresentationChain>(Lifetime::Singleton).As<IPresentationChain>();
    // For what is written as a popup and runs without one: nobody suspends it.
    builder.Register<SuspendToken>(Lifetime::Transient).As<ISuspendToken>();
    builder.Register<PopupOverlayManager>(Lifetime::Singleton).As<IPopupOverlayManager>();
}

}  // namespace Kavo::Core
