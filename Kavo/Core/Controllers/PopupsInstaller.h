#pragma once

namespace Kavo::Core {

// What the app scope offers so that popups can be shown: IShowPopupControllerCommand, IPresentationChain,
// IPopupOverlayManager. RootPopupController carries it out.
struct PopupsInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core
