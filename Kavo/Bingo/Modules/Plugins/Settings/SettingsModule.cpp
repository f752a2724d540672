/*
 * Runs the settings button of a room. FlowAsync loops over click, panel and, if the panel's result
 * asks for it, the way out of the round. The end of the round arrives beside this loop: it sets a
 * flag that changes what an exit means, and withdraws an open question. The two modules start the
 * same button and differ in the panel they register.
 */
#include "Kavo/Bingo/Modules/Plugins/Settings/SettingsModule.h"

#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpPlugin.h"
#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Features/ExitRoundConfirmation/ExitRoundConfirmationPopupController.h"

namespace Kavo::Bingo::Settings {

static const ClassLogger Log("SettingsButtonController");

void SettingsButtonController::OnRoundEnded(const Room::RoundEndedEvent&) {
    _hasRoundEnded = true;
    _question.Cancel();
}

Task<> SettingsButtonController::FlowAsync(CancellationToken token) {
    // Subscribed before the view loads, so that a round ending meanwhile isn't missed.
    UntilStopped(_roomEventBus->Subscribe<Room::RoundEndedEvent>(this, &SettingsButtonController::OnRoundEnded));
    auto button = co_await LoadViewAsync<SettingsButtonView>(
        ViewKey, &_roomLayoutView->TopPanel()->SettingsPlaceholder()->Owner(), token);
    while (true) {
        co_await button->NextClick(token);
        _analytics->TrackAction(UiScreens::Room, UiButtons::Settings);
        co_await button->PlayClickAnimationAsync(token);
        const bool isExitWanted = co_await OpenPanelAsync(token);
        // Started here but awaited only below, so the button closes while the question is already
        // open, and the next click is awaited after both.
        auto closing = button->PlayCloseAnimationAsync(token);
        if (isExitWanted) {
            co_await ConfirmExitAsync(token);
        }
        co_await std::move(closing);
    }
}

Task<bool> SettingsButtonController::OpenPanelAsync(CancellationToken token) {
    // Settled hands over a failure as a value, so that a broken panel doesn't end the loop of the
    // button.
    auto panel = co_await Settled(ExecuteAndWaitResultAsync<SettingsPanelControllerBase>(token));
    // A stop of the controller itself must go on as a cancellation, and not be taken for a failed
    // panel.
    token.ThrowIfCancelled();
    if (!panel.IsCompleted()) {
        LogTaskError(Log, panel.Error());
        co_return false;
    }
    co_return panel.Value() == SettingsPanelResult::ExitPopupRequested;
}

Task<> SettingsButtonController::ConfirmExitAsync(CancellationToken token) {
    using Features::ExitRoundConfirmation::ExitRoundConfirmationPopupController;
    // After the round only the last chance is left to end, and EndLastChanceController asks the player itself if
    // needed.
    if (_hasRoundEnded) {
        _roomEventBus->Publish(Room::RoundExitRequestedEvent{});
        co_return;
    }
    // A source of its own for each question: OnRoundEnded can cancel it without stopping the whole
    // flow.
    _question = CancellationSource(token);
    auto answer = co_await Settled(
        _popups->ShowAsync<ExitRoundConfirmationPopupController>(_question.Token(), ShowingBehaviour::Child()));
    // Tells the two cancellations apart. If the controller stops, this throws; if only the round
    // has ended, the token is untouched, the question counts as not answered, and the button lives
    // on.
    token.ThrowIfCancelled();
    if (!answer.IsCompleted()) {
        LogTaskError(Log, answer.Error());
    } else if (answer.Value()) {
        _exitService->RequestExit(Room::RoundExitReason::Manual);
    }
}

static void LoadCommon(ContainerBuilder& builder) {
    PowerUps::Preload(builder, {SettingsPanelControllerBase::ViewKey, SettingsButtonController::ViewKey});
}

void SettingsModule::LoadAtBootstrap(ContainerBuilder& builder) {
    LoadCommon(builder);
    // The button asks for the base class, so this line decides which panel opens. Transient,
    // because a panel controller can be used only once: its _close stays completed.
    builder.Register<RegularSettingsPanelController>(Lifetime::Transient).As<SettingsPanelControllerBase>();
    Room::StartWithModule<SettingsButtonController, Room::ModuleInfo<SettingsModule>>(builder);
}

void WelcomeRoundSettingsModule::LoadAtBootstrap(ContainerBuilder& builder) {
    LoadCommon(builder);
    builder.Register<WelcomeRoundSettingsPanelController>(Lifetime::Transient).As<SettingsPanelControllerBase>();
    Room::StartWithModule<SettingsButtonController, Room::ModuleInfo<WelcomeRoundSettingsModule>>(builder);
}

}  // namespace Kavo::Bingo::Settings
