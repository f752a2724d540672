/*
 * Puts the parts that lay something over the screens, or hold input back from them, into one
 * container: the input blocking services and four systems with installers of their own.
 */
#include "Kavo/Core/Presentation/PresentationInstaller.h"

#include "Kavo/Core/Presentation/InputBlockOverlay.h"
#include "Kavo/Core/Presentation/InputBlockService.h"
#include "Kavo/Core/Presentation/NavButtons/NavButtonsSystemInstaller.h"
#include "Kavo/Core/Presentation/OverlaySystem/OverlaySystem.h"
#include "Kavo/Core/Presentation/SpotlightSystem/SpotlightManager.h"

namespace Kavo::Core {

void PresentationInstaller::Install(ContainerBuilder& builder) {
    // The spotlight's manager reads Root each time it needs it and copes with an empty one, so the
    // holder can be registered before there is a root.
    builder.RegisterInstance(SpotlightUiRoot{});
    builder.Register<InputBlockService>(Lifetime::Singleton).As<IInputBlockService>();
    builder.Register<InputBlockOverlay>(Lifetime::Singleton).As<IInputBlockOverlay>();
    builder.Install<WidgetSystemInstaller>();
    builder.Install<OverlaySystemInstaller>();
    builder.Install<SpotlightSystemInstaller>();
    builder.Install<NavButtonsSystemInstaller>();
}

}  // namespace Kavo::Core
