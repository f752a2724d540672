#include "App/StandIns.h"

#include "Kavo/Core/Utility/IdleQueueRunner.h"
#include "Kavo/Features/RateUs/IRateUsService.h"
#include "Kavo/Features/Settings/ISupportService.h"
#include "Kavo/Features/TermsConsentGate/ITermsConsentGateService.h"

namespace App {

using namespace Kavo::Features::RateUs;
using namespace Kavo::Features::Settings;
using namespace Kavo::Features::TermsConsentGate;

static const ClassLogger Log("StandIns");

namespace {

class StandIn final : public Object,
                      public IDevDeepLinkService,
                      public ISupportService,
                      public IRateUsService,
                      public ITermsConsentGateService,
                      public IHardDeprecationHandler {
public:
    Task<> ExecuteBeforeAppStartAsync(CancellationToken) override { return ReadyTask(); }
    void StartListening() override {}
    Task<> OnAppScopeInitializedAsync(CancellationToken) override { return ReadyTask(); }
    Task<> OpenAsync(SupportContactArea contactArea, CancellationToken) override {
        Log->Info("Support was asked for, in " + std::string(Enums::Name(contactArea)));
        return ReadyTask();
    }
    Task<bool> TryShowAsync(CancellationToken) override { return ReadyTask(false); }
    Task<> ShowForcedAsync(CancellationToken) override { return ReadyTask(); }
    void ResetStateForDebug() override {}
    void SetDismissCooldownSecondsForDebug(std::int32_t) override {}
    bool DidConsent() const override { return true; }
    void GrantConsent() override {}
    Task<> BlockIfRequiredAsync(CancellationToken) override { return ReadyTask(); }
};

}  // namespace

void DevDeepLinkInstaller::Install(ContainerBuilder& builder) {
    builder.Register<StandIn>(Lifetime::Singleton).As<IDevDeepLinkService>();
}

void StandInsInstaller::Install(ContainerBuilder& builder) {
    builder.Register<StandIn>(Lifetime::Singleton)
        .As<ISupportService, IRateUsService, ITermsConsentGateService, IHardDeprecationHandler>();
}

}  // namespace App
