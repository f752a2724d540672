/*
 * Runs the popup before a round, from loading the room's config to handing over to the round.
 * FlowAsync loads the config, has SetUpModes bring the stored choices into range, builds the view
 * and then opens the locks of new modes. The chosen mode and card count are kept in the progress
 * service; ModeIndex and CardsCount translate them by means of _target, so that must be filled
 * before either is used. Clicks come in through OnClicked, and _isLeaving shuts them out once the
 * player has pressed Play or is leaving.
 */
#include "Kavo/Features/Lobby/RoomSelect/BcsPopupController.h"

#include "Engine/Localization/Localization.h"
#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Features/Lobby/RoomSelect/BcsRulesPatternPages.h"
#include "Kavo/Features/Lobby/RoomSelect/Views/BcsPopupView.h"
#include "Kavo/Features/Store/StoreControllers.h"
#include "Kavo/Features/UI/GenericErrorPopupController.h"

namespace Kavo::Features::Lobby {

static const ClassLogger Log("BcsPopupController");
static constexpr auto viewKey = "Kavo/Features/Lobby/Popups/BcsPopup/kavo-ui-popup-buy-card Variant";
static constexpr auto rulesKey = "Kavo/Features/Lobby/Popups/BcsPopup/Rules/RulesPopupDefinition";
static constexpr auto patternPagesKey = "Kavo/Features/Lobby/Popups/BcsPopup/Rules/BcsRulesPatternPages";

// Ids 2 and 3 have names of their own; every other id gets the standard mode's name.
static std::string TooltipOf(const RoundModes::RoundModeData& mode) {
    const auto* name = mode.Id == 2   ? "common.mega-mode-name"
                       : mode.Id == 3 ? "common.super-mode-name"
                                      : "common.standard-mode-name";
    return Localization::Text("Common", "common.reach-to-unlock", mode.UnlockedFrom) + "\n<color=#2DA0EB>" +
           Localization::Text("Common", name) + "</color>!";
}

Task<> BcsPopupController::FlowAsync(CancellationToken token) {
    _roomNumber = _progress->CurrentRoomNumber();
    // Subscribed before the first co_await, so that a change of room during the loading is noticed
    // as well. The number to compare with is stored just before.
    _roomChanged = _progress->RoomChanged().Subscribe(this, &BcsPopupController::OnRoomChanged);
    const auto loaded = co_await _rooms->EnsureConfigLoadedAsync(_progress->CurrentRoomNumber(), token);
    token.ThrowIfCancelled();
    const bool isMissing = loaded == Room::RoomConfigEnsureResult::Missing;
    // The order matters: SetUpModes reads the room's config, so it runs only after a successful
    // load. A room that loads but has no open mode or no card counts ends here, too, with the
    // general error text rather than the "stay tuned" one.
    if (loaded != Room::RoomConfigEnsureResult::Loaded || !SetUpModes()) {
        const char* texts[] = {"common.error", "common.something-went-wrong", "common.ok"};
        const char* missing[] = {"common.stay-tuned", "common.all-levels-completed", "common.got-it"};
        const auto& shown = isMissing ? missing : texts;
        co_await _showPopup->ShowAsync<UI::GenericErrorPopupController>(
            {{"Common", shown[0]}, {"Common", shown[1]}, {"Common", shown[2]}}, token, ShowingBehaviour::OnTop());
        CloseAtOnce();
        co_return;
    }
    co_await CreateViewAsync(token);
    _analytics->TrackImpression(UiScreens::RoomSelectPopup, Text::Format("room_{0}", _progress->CurrentRoomNumber()));
    // The first mode never counts as new, hence the lower bound of 1. With a stored count of 0 and
    // one open mode, 1 < 1 is false and nothing is revealed; with a stored 1 and three open modes,
    // two locks are to open.
    _view->IsRevealingModes = std::max(1, _progress->LastActiveModesCount()) < ActiveModesCount();
    // However the rest ends, the player can play.
    const Subscription end([view = _view] {
        if (view) {
            view->IsRevealingModes = false;
        }
    });
    if (!IsSuspended()) {
        co_await OnResumeAsync(token);
    }
    co_await RevealNewModesAsync(token);
}

// Brings the stored mode and card choice into the range that this room allows. The rest of the
// class indexes RoundModes and AllowedCardsCount without checks and relies on this.
bool BcsPopupController::SetUpModes() {
    _target = _rooms->GetRoomTargetConfig(_progress->CurrentRoomNumber());
    const int active = ActiveModesCount();
    // Without this exit, the upper bounds computed below would be -1 for an empty list, and
    // std::clamp requires that the upper bound isn't below the lower one.
    if (active == 0 || _target.AllowedCardsCount.empty()) {
        return false;
    }
    // Lowering the stored count means that a mode which is locked now and opens again later is
    // revealed again. With 3 stored and 2 open, 2 is stored; once the third opens, the reveal
    // starts at index 2.
    if (active < _progress->LastActiveModesCount()) {
        ErrorHandler::Report(Errors::Lobby::ActiveModesMismatchWarning,
                             Text::Format("Look like misconfiguration or cheat used, lastActiveModesCount {0}, "
                                          "currentActiveModesCount {1}",
                                          _progress->LastActiveModesCount(), active));
        _progress->ChangeLastActiveModesCount(active);
    }
    // The stored mode may be locked in this room. With index 2 selected and two modes open, min(2,
    // 1) selects index 1. An id that the room doesn't have counts as index 0.
    const int mode = std::min(ModeIndex(), active - 1);
    _progress->ChangeCurrentActiveModeId(_target.RoundModes[static_cast<std::size_t>(mode)].Id);
    const int lastCards = static_cast<int>(_target.AllowedCardsCount.size()) - 1;
    // A stored index of 3 in a room with two card counts becomes 1, the last one.
    _progress->ChangeCurrentAllowedCardsCountIndex(
        std::clamp(_progress->CurrentAllowedCardsCountIndex(), 0, lastCards));
    // Only reported. The popup opens all the same with the count that the config gives.
    if (CardsCount() != 2 && CardsCount() != 4) {
        ErrorHandler::Report(Errors::Lobby::MisconfiguredAllowedCardsError,
                             Text::Format("Misconfigured allowed cards: {0}", CardsCount()));
    }
    return true;
}

Task<> BcsPopupController::CreateViewAsync(CancellationToken token) {
    _view = co_await LoadViewAsync<BcsPopupView>(viewKey, _placeholder->PopupsContainer, token);
    _view->SetRoom(_progress->CurrentRoomNumber());
    std::vector<std::string> tooltips;
    std::ranges::transform(_target.RoundModes, std::back_inserter(tooltips), &TooltipOf);
    // The view gets the stored count of open modes, not the current one, since RevealNewModesAsync
    // has yet to open the locks of those added since.
    _view->Init(tooltips, _progress->LastActiveModesCount(), ModeIndex());
    if (!_pattern->IsNew()) {
        _view->StartBumps();
    }
    _view->ModeRewardsView()->SetRoomTargetSprite(
        co_await Assets().LoadAssetAsync<Picture>("Kavo/Features/RoomTarget/Sprites/" + _target.TargetUnit, token));
    _view->SetCardsCount(CardsCount());
    _view->SetTryAgainMode(Args().IsTryAgain);
    // Locked modes count here: a room with one open and one locked mode keeps its mode buttons,
    // and UpdateView decides which of them react.
    if (_target.RoundModes.size() < 2) {
        _view->SetChangeModeDisabled();
    }
    UpdateView(false);
    // Comes last, so that no click is handled while the sprite is still loading and the view is
    // half filled.
    _clicked = _view->Clicked.Subscribe(this, &BcsPopupController::OnClicked);
}

// Brings the buttons, the cost and the rewards in line with the selected mode. It reads the
// selection from the progress service, so that must be changed before the call.
void BcsPopupController::UpdateView(bool animate) {
    const int modeIndex = ModeIndex();
    _view->UpdateModesButtonsInteractivity(modeIndex > 0, modeIndex + 1 < ActiveModesCount());
    _view->SetCost(_cost->GetCost(modeIndex));
    const auto& mode = _target.RoundModes[static_cast<std::size_t>(modeIndex)];
    // The rewards are applied only when the mode's id differs from the last one shown, so
    // selecting the same mode again doesn't replay their animation. The first call always applies
    // them, because the optional is still empty.
    if (std::exchange(_modeIdOfRewards, mode.Id) != mode.Id) {
        _view->ModeRewardsView()->ApplyRewards(_rewards->Of(_progress->CurrentRoomNumber(), mode), modeIndex,
                                               _rewards->QuestObjective(), animate);
    }
}

void BcsPopupController::SelectMode(int modeIndex, bool withChest) {
    _progress->ChangeCurrentActiveModeId(_target.RoundModes[static_cast<std::size_t>(modeIndex)].Id);
    UpdateView(true);
    if (withChest) {
        _view->SetActiveMode(modeIndex);
    }
}

// Opens the lock of each new mode once, before the player's eyes, and selects the newest mode.
Task<> BcsPopupController::RevealNewModesAsync(CancellationToken token) {
    const int active = ActiveModesCount();
    // Starts at the first mode whose lock the player hasn't seen open. With a stored 1 and three
    // open modes, it goes through the indexes 1 and 2.
    for (int mode = std::max(1, _progress->LastActiveModesCount()); mode < active; mode++) {
        if (_isLeaving) {
            // The player is leaving. The remaining locks open before his eyes when the popup is next shown.
            co_return;
        }
        // The lock that opens is that of the mode after the selected one.
        if (ModeIndex() != mode - 1) {
            SelectMode(mode - 1, true);
        }
        // The chest is left to ShowChest and the animation that follow, so the view isn't switched
        // to it here.
        SelectMode(mode, false);
        _view->ShowChest(mode);
        co_await _view->PlayActivateNextModeAnimationAsync(token);
        token.ThrowIfCancelled();
    }
    _progress->ChangeLastActiveModesCount(active);
}

// Falls back to index 0 when the stored id isn't among the room's modes, for example after a move
// to a room with other modes.
int BcsPopupController::ModeIndex() const {
    const auto& modes = _target.RoundModes;
    auto selected = std::ranges::find(modes, _progress->CurrentActiveModeId(), &RoundModes::RoundModeData::Id);
    return selected == modes.end() ? 0 : static_cast<int>(selected - modes.begin());
}

// Stops at the first locked mode, even if open ones follow: open, locked, open gives 1. With no
// locked mode, it is the size of the list.
int BcsPopupController::ActiveModesCount() const {
    const auto& modes = _target.RoundModes;
    return static_cast<int>(std::ranges::find(modes, true, &RoundModes::RoundModeData::Locked) - modes.begin());
}

int BcsPopupController::CardsCount() const {
    return _target.AllowedCardsCount[static_cast<std::size_t>(_progress->CurrentAllowedCardsCountIndex())];
}

// The server's progress may move the player to another room, where what this popup shows isn't true.
void BcsPopupController::OnRoomChanged() {
    // While Play is under way, _isLeaving is set and the change is passed over here; PlayAsync
    // compares the room numbers itself once the screen is covered.
    if (_progress->CurrentRoomNumber() != _roomNumber && !_isLeaving) {
        Leave();
    }
}

void BcsPopupController::Leave() {
    // Set before closing, so that further clicks are dropped and RevealNewModesAsync stops before
    // its next lock.
    _isLeaving = true;
    RestoreMusic();
    Close();
}

void BcsPopupController::OnClicked(BcsPopupButton button) {
    if (_isLeaving) {
        return;
    }
    switch (button) {
        case BcsPopupButton::Play:
            // Set before the flow starts, so that a second tap can't start the round twice.
            // PlayAsync clears it again if the player stays.
            _isLeaving = true;
            return Run(UiButtons::Play, &BcsPopupController::PlayAsync);
        case BcsPopupButton::Close:
            _analytics->TrackAction(UiScreens::RoomSelectPopup, UiButtons::Close);
            return Leave();
        case BcsPopupButton::Info:
            return Run(UiButtons::Info, &BcsPopupController::ShowAllRulesAsync);
        case BcsPopupButton::Pattern:
            return Run(UiButtons::Mechanic, &BcsPopupController::ShowPatternRulesAsync);
        case BcsPopupButton::PrevMode:
            return ChangeMode(-1, UiButtons::PrevMode);
        case BcsPopupButton::NextMode:
            return ChangeMode(1, UiButtons::NextMode);
        case BcsPopupButton::Coins:
            return Forget(ShowStoreAsync(LifetimeToken()), Log, LifetimeToken());
    }
}

// Tracks the click, then starts the flow without waiting for it, bound to the lifetime of the
// controller.
void BcsPopupController::Run(const char* button, Task<> (BcsPopupController::*flow)(CancellationToken)) {
    _analytics->TrackAction(UiScreens::RoomSelectPopup, button);
    Forget((this->*flow)(LifetimeToken()), Log, LifetimeToken());
}

void BcsPopupController::ChangeMode(int by, const char* button) {
    const int mode = ModeIndex() + by;
    // Steps past either end, and taps while the view can't change its chest, are dropped before
    // they are tracked. From index 0, a step of -1 gives -1 and does nothing.
    if (mode < 0 || mode >= ActiveModesCount() || !_view->CanChangeChest()) {
        return;
    }
    _analytics->TrackAction(UiScreens::RoomSelectPopup, button);
    _vibration->Vibrate(VibrationRequest::Soft());
    SelectMode(mode, true);
}

Task<> BcsPopupController::ShowRulesAsync(bool onlyPattern, CancellationToken token) {
    auto rules = co_await Assets().LoadAssetAsync<RulesPopup::RulesPopupDefinition>(rulesKey, token);
    const auto patternPages = co_await Assets().LoadAssetAsync<BcsRulesPatternPages>(patternPagesKey, token);
    if (!rules || !patternPages) {
        co_return;
    }
    // FlowAsync has loaded this config before the view could be clicked, so it is dereferenced
    // without a check.
    const auto cards = _rooms->GetConfig(_progress->CurrentRoomNumber())->Modules.Cards;
    const auto pattern = cards && cards->BingoPattern ? cards->BingoPattern->Type : std::nullopt;
    // A room without a cards module or a pattern is treated as classic. If there is no page at
    // all, the rules are shown as loaded.
    if (const auto* page = patternPages->GetPage(pattern.value_or(RoomProgression::BingoPatternDtoType::Classic))) {
        // Builds a new definition instead of changing the loaded one, which is shared and const.
        // The info button inserts the pattern's page among the others; the pattern button shows
        // that page alone.
        rules = std::make_shared<const RulesPopup::RulesPopupDefinition>(
            onlyPattern ? rules->CreateWithSinglePage(*page, 0)
                        : rules->CreateWithPage(static_cast<std::size_t>(patternPages->PatternPageIndex), *page));
    }
    co_await _showPopup->ShowAsync<RulesPopup::RulesPopupController>({.Definition = rules}, token,
                                                                     ShowingBehaviour::Child());
}

Task<> BcsPopupController::ShowStoreAsync(CancellationToken token) {
    // A second tap while the store is open ends here. The guard below clears the flag however the
    // store closes, or else the button would stay dead.
    if (std::exchange(_isStoreOpen, true)) {
        co_return;
    }
    const Subscription end([this] { _isStoreOpen = false; });
    co_await Quietly(_showPopup->ShowAsync<Store::StorePopupScopedController>(std::move(token)));
}

Task<> BcsPopupController::PlayAsync(CancellationToken token) {
    // Gives the buttons back on any exit that leaves the popup open, such as too few coins or a
    // failed transition.
    Subscription stay([this] { _isLeaving = false; });
    // Taken once, before the first co_await, so that the round starts in the very mode whose cost
    // is checked here.
    const int modeIndex = ModeIndex();
    if (!_cost->CanAfford(modeIndex)) {
        ErrorHandler::Report(Errors::Lobby::NotEnoughCoinsWarning, "Not enough coins to start round.");
        co_return;
    }
    _vibration->Vibrate(VibrationRequest::Medium());
    const bool isCovered = co_await ShowFirstTimeRulesAsync(token);
    RestoreMusic();
    if (!isCovered) {
        co_await _animations->AnimateAsync(
            TransitionShowAnimation{.TransitionType = TransitionType::RoomBingoPattern, .Screen = Core::Screen::Room},
            token);
    }
    token.ThrowIfCancelled();
    if (_progress->CurrentRoomNumber() != _roomNumber) {
        // On the way, the player was moved to another room, whose price he hasn't seen. So he doesn't play.
        (void)co_await Settled(_animations->AnimateAsync(TransitionHideAnimation{}, token));
        token.ThrowIfCancelled();
        // Must come before Leave: the guard sets _isLeaving to false, and running it at the end of
        // the scope would undo what Leave sets.
        stay.Reset();
        Leave();
        co_return;
    }
    // This fails if the disk is full. The error must not stop the player here, or the transition would stay on the
    // screen.
    RunReporting([this] { _pattern->RememberAsPlayed(); });
    _events->Publish(
        ScreenNavigationEvent{RoomScreenNavigationArgs{.CardCount = CardsCount(), .ModeIndex = modeIndex}, false});
    // The popup goes last, when the screen is covered and the round has been requested.
    CloseAtOnce();
}

// Shows the rules that the selector picks for this room, if any. A false result, also after a
// failure, makes PlayAsync run the transition itself.
Task<bool> BcsPopupController::ShowFirstTimeRulesAsync(CancellationToken token) {
    const auto rules = _firstTimeRules->TryGetRulesToShow(_progress->CurrentRoomNumber());
    if (!rules) {
        co_return false;
    }
    const auto shown = co_await Settled(
        _showPopup->ShowAsync<BcsRulesPopupController>({.DefinitionPath = rules->DefinitionAssetPath}, token));
    token.ThrowIfCancelled();
    if (!shown.IsCompleted()) {
        // Rules that can't be shown must not bar the way into the room.
        LogTaskError(Log, shown.Error());
        co_return false;
    }
    // Reached only after the rules were shown; a failure or a cancellation leaves the step open.
    _ftueProgress->CompleteStep(rules->FtueStepKey);
    co_return true;
}

Task<> BcsPopupController::OnSuspendAsync(CancellationToken token) {
    RestoreMusic();
    return SuspendableViewController::OnSuspendAsync(std::move(token));
}

Task<> BcsPopupController::OnResumeAsync(CancellationToken token) {
    // Set before the ducking starts, so that a stop in the middle of the fade still restores the
    // volume.
    _isMusicDucked = true;
    return WhenAll(SuspendableViewController::OnResumeAsync(token),
                   _music->DuckAsync(IBackgroundMusicService::PopupDuckScale,
                                     IBackgroundMusicService::DefaultDuckingDurationMs, token));
}

// Leaving, playing, suspending and stopping all call this. The exchange lets only the first call
// after a ducking through, so the volume isn't restored twice.
void BcsPopupController::RestoreMusic() {
    if (std::exchange(_isMusicDucked, false)) {
        _music->RestoreVolume();
    }
}

// Catches the ways out that don't go through Leave or PlayAsync, such as a cancelled flow.
void BcsPopupController::OnStop() {
    RestoreMusic();
    SuspendableViewController::OnStop();
}

}  // namespace Kavo::Features::Lobby
