/*
 * Registers the services that must be there whether or not the event is running. What belongs to a
 * running event is registered by MomentumFeatureScopeController instead.
 */
#include "Kavo/Features/Momentum/MomentumInstaller.h"

#include "Kavo/Features/Momentum/MomentumFeatureControllers.h"
#include "Kavo/Features/Momentum/MomentumPostRoundPresenter.h"

namespace Kavo::Features::Momentum {

void MomentumInstaller::Install(ContainerBuilder& builder) {
    builder.Register<MomentumFeatureConfiguration>(Lifetime::Singleton).As<IFeatureConfiguration>();
    // One instance serves under both interfaces, so request parameters are built from the same
    // state that the run service changes.
    builder.Register<MomentumFeatureState>(Lifetime::Singleton)
        .As<IFeatureState, IFeatureEventRequestParametersProvider>();
    builder.Register<MomentumEligibilityTracker>(Lifetime::Singleton);
    builder.Register<MomentumRunService>(Lifetime::Singleton).As<IMomentumProgressService>();
    builder.Register<MomentumPopupSegmentBuilder>(Lifetime::Singleton);
    builder.Register<MomentumPostRoundPresenter>(Lifetime::Singleton).As<IMomentumPostRoundPresenter>();
}

}  // namespace Kavo::Features::Momentum
