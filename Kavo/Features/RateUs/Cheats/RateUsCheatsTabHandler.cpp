#include "Kavo/Features/RateUs/Cheats/RateUsCheatsTabHandler.h"

namespace Kavo::Features::RateUs {

static const ClassLogger Log("RateUsCheatsTabHandler");

void RateUsCheatsTabHandler::BuildContent() {
    AddSectionHeader("Rate Us");
    AddButton("Show Rate Us (forced)", [this] { Forget(_service->ShowForcedAsync({}), Log, {}); });
    AddButton("Try Show Rate Us (eligibility)", [this] { Forget(_service->TryShowAsync({}), Log, {}); });
    AddButton("Reset Rate Us state", [this] { _service->ResetStateForDebug(); });
    const auto field = CheatElements::AddNumberField(*Root(), "Dismiss cooldown (sec)", 5);
    AddButton("Set dismiss cooldown",
              [this, field] { _service->SetDismissCooldownSecondsForDebug(CheatElements::NumberIn(*field)); });
}

}  // namespace Kavo::Features::RateUs
