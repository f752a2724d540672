#pragma once

namespace Kavo::Core {

// What features use to hold taps back and to point things out: IInputBlockService, IInputBlockOverlay, IWidgetBinder,
// IOverlaySystem and ISpotlightManager.
struct PresentationInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core
