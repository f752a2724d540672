#pragma once

namespace Kavo::Core {

// Registers what the app scope offers so that popups can be shown: IShowPopupControllerCommand, IPresentationChain,
// IPopupOverlayManager. RootPopupController then shows them.
struct PopupsInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core
