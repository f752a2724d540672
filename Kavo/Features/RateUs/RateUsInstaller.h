/*
 * Registers what the rating prompt needs, each as a singleton, so the service and the debug tab
 * work on the same state.
 */
#pragma once

#include "Kavo/Features/RateUs/Cheats/RateUsCheatsTabHandler.h"
#include "Kavo/Features/RateUs/INativeStoreReviewService.h"
#include "Kavo/Features/RateUs/RateUsService.h"

namespace Kavo::Features::RateUs {

struct RateUsInstaller {
    void Install(ContainerBuilder& builder) {
        builder.Register<RateUsFeatureConfiguration>(Lifetime::Singleton)
            .As<RateUsFeatureConfiguration, IFeatureConfiguration>();
        builder.Register<RateUsFeatureState>(Lifetime::Singleton).As<RateUsFeatureState, IFeatureState>();
        // Only logs the request and ends at once, so the popup goes straight on to its thanks.
        builder.Register<DummyNativeStoreReviewService>(Lifetime::Singleton).As<INativeStoreReviewService>();
        builder.Register<RateUsService>(Lifetime::Singleton).As<IRateUsService>();
        RegisterCheatsTab<RateUsCheatsTabHandler>(builder);
    }
};

}  // namespace Kavo::Features::RateUs
