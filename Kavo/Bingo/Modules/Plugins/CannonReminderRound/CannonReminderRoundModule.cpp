/*
 * Shows a tooltip at the button in Slot2 when the last chance panel appears, and takes it away
 * when a last chance activity ends. Both event handlers work on the same cancellation source,
 * whose token covers loading the tooltip as well as showing it. At bootstrap the controller is
 * tied to the module's tutorial info, and the phase that completes the tutorial is registered
 * beside it.
 */
#include "Kavo/Bingo/Modules/Plugins/CannonReminderRound/CannonReminderRoundModule.h"

namespace Kavo::Bingo::CannonReminderRound {

static const ClassLogger Log("CannonReminderController");

static constexpr LastChanceIntro::ActivityButtonErrors errors{
    .NoPanel = {Errors::Bingo::Ftue::CannonReminderPanelViewNotFoundWarning,
                "Last chance panel view not found; tooltip skipped."},
    .NoButton = {Errors::Bingo::Ftue::CannonReminderViewNotFoundWarning, "Cannon view not found in slot."}};

void CannonReminderController::OnStart() {
    ViewControllerWithResultBase::OnStart();
    UntilStopped(
        _roomEventBus->Subscribe<Room::LastChancePanelShownEvent>(this, &CannonReminderController::OnPanelShown));
    UntilStopped(_roomEventBus->Subscribe<Room::LastChanceActivityEndedEvent>(
        this,
        [](CannonReminderController* self, const Room::LastChanceActivityEndedEvent&) { self->_showing.Cancel(); }));
}

void CannonReminderController::OnPanelShown(const Room::LastChancePanelShownEvent&) {
    // Comes before the search, so that a tooltip from an earlier panel ends even if no button is
    // found this time.
    _showing.Cancel();
    const auto button = LastChanceIntro::FindActivityButton(
        *_roomLayoutView, RoundLastChance::RoundLastChanceActivitySlotId::Slot2, errors);
    if (button) {
        // Built on the lifetime token, so that the tooltip also ends when the controller stops.
        _showing = CancellationSource(LifetimeToken());
        const auto token = _showing.Token();
        auto tooltip =
            Assets().InstantiateResourceAsync("BingoRoom/Prefabs/Ftue/CannonReminderTooltip", &button->Owner(), token);
        // The tooltip is still loading here and is handed over as a task, so the event handler
        // returns without waiting.
        Forget(LastChanceIntro::ShowTooltipAsync(std::move(tooltip), button, token), Log, token);
    }
}

void CannonReminderRoundModule::LoadAtBootstrap(ContainerBuilder& builder) {
    Room::StartWithModule<CannonReminderController, LastChanceIntro::TutorialRoundInfo<CannonReminderRoundModule>>(
        builder);
    builder.Register<CannonReminderCompletionPhase>(Lifetime::Transient).As<Room::IRoundEndPhase>();
}

}  // namespace Kavo::Bingo::CannonReminderRound
