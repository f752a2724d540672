#pragma once

#include "Kavo/Core/FeatureManager/FeatureEligibilityTracker.h"

namespace Kavo::Core {

// The root of a feature that exists only while the player may have it: runs TScopeController then, a new one each time.
// One that fails comes back when the player may have the feature anew.
class EligibleFeatureRootControllerBase : public ControllerWithResultBase<> {
public:
    EligibleFeatureRootControllerBase(Ref<FeatureEligibilityTracker> tracker, Ref<IFeatureConfiguration> configuration)
        : _tracker(std::move(tracker)), _configuration(std::move(configuration)) {}

    std::string ToString() const override;

private:
    void OnStart() override;
    void OnStop() override;
    void Update();
    void Stop();
    Task<> RunAsync(CancellationToken token);
    virtual Task<> RunFeatureAsync(CancellationToken token) = 0;

    Ref<FeatureEligibilityTracker> _tracker;
    Ref<IFeatureConfiguration> _configuration;
    std::optional<CancellationSource> _running;
};

template <class TScopeController>
class EligibleFeatureRootController : public EligibleFeatureRootControllerBase {
public:
    using EligibleFeatureRootControllerBase::EligibleFeatureRootControllerBase;

private:
    Task<> RunFeatureAsync(CancellationToken token) final {
        return ExecuteAndWaitResultAsync<TScopeController>(std::move(token));
    }
};

}  // namespace Kavo::Core
