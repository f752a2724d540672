#include "Kavo/Core/Presentation/PresentationInstaller.h"

#include "Kavo/Core/Presentation/InputBlockOverlay.h"
#include "Kavo/Core/Presentation/InputBlockService.h"

namespace Kavo::Core {

void PresentationInstaller::Install(ContainerBuilder& builder) {
    builder.Register<InputBlockService>(Lifetime::Singleton).As<IInputBlockService>();
    builder.Register<InputBlockOverlay>(Lifetime::Singleton).As<IInputBlockOverlay>();
}

}  // namespace Kavo::Core
