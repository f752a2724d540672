#pragma once

#include "Kavo/Features/Leagues/LeaguesService.h"
#include "Kavo/Features/SkuSystem/SkuRegistry.h"

namespace Kavo::Features::Leagues {

// Keeps the leagues active as long as the app's features run.
class LeaguesFeatureController final : public ControllerWithResultBase<> {
public:
    LeaguesFeatureController(Ref<LeaguesService> service, Ref<SkuSystem::SkuRegistry> skus)
        : _service(std::move(service)), _skus(std::move(skus)) {}

private:
    void OnStart() override;
    void OnStop() override;

    Ref<LeaguesService> _service;
    Ref<SkuSystem::SkuRegistry> _skus;
};

struct LeaguesInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Features::Leagues
