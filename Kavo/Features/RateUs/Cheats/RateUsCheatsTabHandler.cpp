/*
 * Builds the debug buttons that show the rating prompt, forced or by its normal rules, and that
 * change its stored state and cooldown.
 */
#include "Kavo/Features/RateUs/Cheats/RateUsCheatsTabHandler.h"

namespace Kavo::Features::RateUs {

static const ClassLogger Log("RateUsCheatsTabHandler");

void RateUsCheatsTabHandler::BuildContent() {
    AddSectionHeader("Rate Us");
    AddButton("Show Rate Us (forced)", [this] {
        _panel->SetVisible(false);
        Forget(_service->ShowForcedAsync({}), Log, {});
    });
    // Starts empty; TryShowAsync() writes here why no prompt came.
    const auto answer = CheatElements::AddNote(*Root(), "");
    AddButton("Try Show Rate Us (eligibility)", [this, answer] { Forget(TryShowAsync(answer), Log, {}); });
    AddButton("Reset Rate Us state", [this] { _service->ResetStateForDebug(); });
    const auto field = CheatElements::AddNumberField(*Root(), "Dismiss cooldown (sec)", 5);
    // The field is read when the button is pressed, not when the tab is built.
    AddButton("Set dismiss cooldown",
              [this, field] { _service->SetDismissCooldownSecondsForDebug(CheatElements::NumberIn(*field)); });
}

Task<> RateUsCheatsTabHandler::TryShowAsync(Handle<Label> answer) {
    answer->Text = "";
    _panel->SetVisible(false);
    const auto wasShown = co_await _service->TryShowAsync({});
    // The label may be gone after the wait, so its handle is checked again.
    if (answer && !wasShown) {
        _panel->SetVisible(true);
        answer->Text = "The player isn't asked now: he must have come to a new room and finished an island.";
    }
}

}  // namespace Kavo::Features::RateUs
