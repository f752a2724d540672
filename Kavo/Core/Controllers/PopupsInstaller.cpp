#include "Kavo/Core/Controllers/PopupsInstaller.h"

#include "Kavo/Core/Controllers/RootPopupController.h"

namespace Kavo::Core {

void PopupsInstaller::Install(ContainerBuilder& builder) {
    builder.Register<PopupOverlay>(Lifetime::Transient).As<IPopupOverlay>();
    builder.Register<ShowPopupControllerCommand>(Lifetime::Singleton).As<IShowPopupControllerCommand>();
    builder.Register<PresentationChain>(Lifetime::Singleton).As<IPresentationChain>();
    // For controllers that are written as popups and run without the popup host: nobody suspends them.
    builder.Register<SuspendToken>(Lifetime::Transient).As<ISuspendToken>();
    builder.Register<PopupOverlayManager>(Lifetime::Singleton).As<IPopupOverlayManager>();
}

}  // namespace Kavo::Core
