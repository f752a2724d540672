/*
 * Starts the effect of a modifier when a valid daub hits a cell where it is active, and hands its
 * end to those who wait. The cards come with an event of their own; a daub whose card isn't among
 * them is ignored.
 */
#include "Kavo/Bingo/Modules/Basis/PowerUps/ModifierEffectController.h"

namespace Kavo::Bingo::PowerUps {

static const ClassLogger Log("ModifierEffectController");

void ModifierEffectController::OnStart() {
    ViewControllerWithResultBase::OnStart();
    using Self = ModifierEffectController;
    UntilStopped(_roomEventBus->Subscribe<Room::CardsReadyEvent>(this, &Self::OnCardsReady));
    UntilStopped(_roomEventBus->Subscribe<Room::CellValidDaubedEvent>(this, &Self::OnCellDaubed));
}

// Also completes when the effect failed, so that whoever waits for it goes on.
static Task<> EndOf(Task<> effect) {
    (void)co_await Settled(std::move(effect));
}

void ModifierEffectController::OnCellDaubed(const Room::CellValidDaubedEvent& event) {
    if (!event.Cell->IsModifierActive(Modifier())) {
        return;
    }
    auto card = std::ranges::find(_cards, event.Cell->CardId(), [](const auto& each) { return each->Id(); });
    if (card == _cards.end()) {
        return;
    }
    auto effect = PlayEffectAsync(*card, event.Cell, LifetimeToken());
    Forget(effect, Log, LifetimeToken());
    auto end = EndOf(std::move(effect));
    // The waiters get ends without failures, while Forget above got the effect itself. MainPart's
    // result is wrapped again, since an override may return a task that can fail.
    Forget(_modifierEffects->AddTask(EndOf(MainPart(end))));
    Forget(_roundEnd->AddTask(end));
    OnEffectStarted(**card, event.Cell, std::move(end));
}

}  // namespace Kavo::Bingo::PowerUps
