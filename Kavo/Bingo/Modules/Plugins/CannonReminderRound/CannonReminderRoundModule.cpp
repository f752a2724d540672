#include "Kavo/Bingo/Modules/Plugins/CannonReminderRound/CannonReminderRoundModule.h"

#include "Kavo/Core/UI/Tooltips/TooltipView.h"

namespace Kavo::Bingo::CannonReminderRound {

static const ClassLogger Log("CannonReminderController");

static constexpr LastChanceIntro::ActivityButtonErrors errors{
    .NoPanel = {Errors::Bingo::Ftue::CannonReminderPanelViewNotFoundWarning,
                "Last chance panel view not found; tooltip skipped."},
    .NoButton = {Errors::Bingo::Ftue::CannonReminderViewNotFoundWarning, "Cannon view not found in slot."}};

void CannonReminderController::OnStart() {
    ViewControllerWithResultBase::OnStart();
    _subscriptions.push_back(
        _roomEventBus->Subscribe<Room::LastChancePanelShownEvent>(this, &CannonReminderController::OnPanelShown));
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::LastChanceActivityEndedEvent>(
        this,
        [](CannonReminderController* self, const Room::LastChanceActivityEndedEvent&) { self->RemoveTooltip(); }));
}

void CannonReminderController::OnStop() {
    _subscriptions.clear();
    RemoveTooltip();
    ViewControllerWithResultBase::OnStop();
}

void CannonReminderController::OnPanelShown(const Room::LastChancePanelShownEvent&) {
    RemoveTooltip();
    _showing.emplace(LifetimeToken());
    const auto token = _showing->Token();
    Forget(ShowTooltipAsync(token), Log, token);
}

Task<> CannonReminderController::ShowTooltipAsync(CancellationToken token) {
    const auto button = LastChanceIntro::FindActivityButton(
        *_roomLayoutView, RoundLastChance::RoundLastChanceActivitySlotId::Slot2, errors);
    if (!button) {
        co_return;
    }
    _clicked = button->Clicked.Subscribe(this, &CannonReminderController::OnClicked);
    auto tooltip = co_await Assets().InstantiateResourceAsync("BingoRoom/Prefabs/Ftue/CannonReminderTooltip",
                                                              &button->Owner(), token);
    token.ThrowIfCancelled();
    if (tooltip && _clicked) {
        _tooltip = std::move(tooltip);
        _tooltip->FindInChildren<TooltipView>(true)->Show();
    }
}

void CannonReminderController::OnClicked() {
    _clicked.Reset();
    if (_tooltip) {
        _tooltip->FindInChildren<TooltipView>(true)->Hide();
    }
}

void CannonReminderController::RemoveTooltip() {
    _clicked.Reset();
    _tooltip = {};
    if (auto showing = std::exchange(_showing, std::nullopt)) {
        showing->Cancel();
    }
}

void CannonReminderRoundModule::LoadAtBootstrap(ContainerBuilder& builder) {
    Room::StartWithModule<CannonReminderController, LastChanceIntro::TutorialRoundInfo<CannonReminderRoundModule>>(
        builder);
    builder.Register<CannonReminderCompletionPhase>(Lifetime::Transient).As<Room::IRoundEndPhase>();
}

}  // namespace Kavo::Bingo::CannonReminderRound
