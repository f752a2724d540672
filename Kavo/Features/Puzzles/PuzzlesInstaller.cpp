/*
 * Registers the event's long-lived services. All are singletons, so whoever asks for them shares
 * the same configuration, state and progress.
 */
#include "Kavo/Features/Puzzles/PuzzlesInstaller.h"

#include "Kavo/Features/Puzzles/PuzzlesFeatureControllers.h"

namespace Kavo::Features::Puzzles {

void PuzzlesInstaller::Install(ContainerBuilder& builder) {
    builder.Register<PuzzlesFeatureConfiguration>(Lifetime::Singleton).As<IFeatureConfiguration>();
    // The same instance stores the progress and supplies the request parameters drawn from it.
    builder.Register<PuzzlesFeatureState>(Lifetime::Singleton)
        .As<IFeatureState, IFeatureEventRequestParametersProvider>();
    builder.Register<PuzzlesEligibilityTracker>(Lifetime::Singleton);
    builder.Register<PuzzlesRunService>(Lifetime::Singleton).As<IPuzzlesRunService>();
}

}  // namespace Kavo::Features::Puzzles
