/*
 * Binds one timer service and one timer source for the whole container, while the clock and the
 * delays are taken from the current frame loop.
 */
#include "Kavo/Core/TimerService/TimerServiceInstaller.h"

#include "Engine/Frames/FrameLoop.h"
#include "Kavo/Core/TimerService/TaskTimerSource.h"
#include "Kavo/Core/TimerService/TimerService.h"

namespace Kavo::Core {

void TimerServiceInstaller::Install(ContainerBuilder& builder) {
    builder.Register<TimerService>(Lifetime::Singleton).As<ITimerService>();
    // Transient, so each resolve asks the loop that is current then.
    builder.RegisterFactory<IClock>([](Resolver&) { return FrameLoop::Current().Clock(); }, Lifetime::Transient);
    builder.RegisterFactory<IDelays>([](Resolver&) { return FrameLoop::Current().Delays(); }, Lifetime::Transient);
    builder.Register<TaskTimerSource>(Lifetime::Singleton).As<ITimerSource>();
}

}  // namespace Kavo::Core
