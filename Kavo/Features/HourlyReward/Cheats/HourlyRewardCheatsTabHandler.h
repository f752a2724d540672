/*
 * Adds a tab to the developers' panel with a button that resets the claim time of the hourly
 * reward.
 */
#pragma once

#include "Kavo/Core/CheatSystem/BaseCheatsTabHandler.h"
#include "Kavo/Features/HourlyReward/HourlyRewardService.h"

namespace Kavo::Features::HourlyReward {

class HourlyRewardCheatsTabHandler final : public BaseCheatsTabHandler {
public:
    HourlyRewardCheatsTabHandler(Ref<ICheatsTabRegistry> registry, Lazy<HourlyRewardService> service)
        : BaseCheatsTabHandler(std::move(registry)), _service(std::move(service)) {}

private:
    std::string TabId() const override { return "Hourly Reward"; }
    int TabPriority() const override { return 10; }
    void BuildContent() override {
        AddButton("Reset timer", [this] { _service->ResetClaimTime(); });
    }

    // Used only inside the button's callback, so the tab can be built without needing the service
    // yet.
    Lazy<HourlyRewardService> _service;
};

}  // namespace Kavo::Features::HourlyReward
