#include "App/StandIns.h"

#include "Kavo/Core/Utility/IdleQueueRunner.h"
#include "Kavo/Features/RateUs/IRateUsService.h"

namespace App {

using namespace Kavo::Features::RateUs;

namespace {

class StandIn final : public Object, public IDevDeepLinkService, public IRateUsService, public IHardDeprecationHandler {
public:
    Task<> ExecuteBeforeAppStartAsync(CancellationToken) override { return ReadyTask(); }
    void StartListening() override {}
    Task<> OnAppScopeInitializedAsync(CancellationToken) override { return ReadyTask(); }
    Task<bool> TryShowAsync(CancellationToken) override { return ReadyTask(false); }
    Task<> ShowForcedAsync(CancellationToken) override { return ReadyTask(); }
    void ResetStateForDebug() override {}
    void SetDismissCooldownSecondsForDebug(std::int32_t) override {}
    Task<> BlockIfRequiredAsync(CancellationToken) override { return ReadyTask(); }
};

}  // namespace

void DevDeepLinkInstaller::Install(ContainerBuilder& builder) {
    builder.Register<StandIn>(Lifetime::Singleton).As<IDevDeepLinkService>();
}

void StandInsInstaller::Install(ContainerBuilder& builder) {
    builder.Register<StandIn>(Lifetime::Singleton).As<IRateUsService, IHardDeprecationHandler>();
}

}  // namespace App
