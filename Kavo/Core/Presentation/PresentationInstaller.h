#pragma once

namespace Kavo::Core {

// What features use to hold taps back: IInputBlockService and IInputBlockOverlay.
struct PresentationInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core
