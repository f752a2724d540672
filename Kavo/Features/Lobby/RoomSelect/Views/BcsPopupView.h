#pragma once

#include "Engine/UI/Button.h"
#include "Engine/UI/CanvasGroup.h"
#include "Kavo/Core/UI/BaseView.h"
#include "Kavo/Core/UI/Progress/SegmentedProgressView.h"
#include "Kavo/Features/Lobby/RoomSelect/Views/BcsBingoPatternView.h"
#include "Kavo/Features/Lobby/RoomSelect/Views/BcsDaughterPatternPointerView.h"
#include "Kavo/Features/Lobby/RoomSelect/Views/BcsModesView.h"
#include "Kavo/Features/Lobby/RoomSelect/Views/BcsPopupAnimator.h"
#include "Kavo/Features/Lobby/RoomSelect/Views/BcsPopupModeRewardsView.h"
#include "Kavo/Features/Room/IRoomCostService.h"
#include "Kavo/Features/SkuSystem/Widgets/BalancePanelWidgetView.h"

namespace Kavo::Features::Lobby {

enum class BcsPopupButton : std::int32_t { Play, Close, Info, Pattern, PrevMode, NextMode, Coins };

// What the player sees and taps before a round. Modes are given by their index.
class BcsPopupView : public BaseView {
public:
    Event<BcsPopupButton> Clicked;
    // While this is set, PLAY is disabled: the mode still changes by itself, and the price with it.
    bool IsRevealingModes = false;

    void SetRoom(int roomNumber) { _titleText->Bind("Lobby", "lobby.bcs-title", roomNumber); }
    // `tooltips` has one for each mode. The modes from `activeModesCount` on carry a lock.
    void Init(const std::vector<std::string>& tooltips, int activeModesCount, int modeIndex);
    // Lets the buttons jump now and then. Isn't called when a new pattern is to be noticed first.
    void StartBumps() { _animator->Run(); }
    void SetActiveMode(int modeIndex);
    // For a room with only one mode.
    void SetChangeModeDisabled();
    void ShowChest(int modeIndex) { _gameModeView->ShowChest(modeIndex); }
    bool CanChangeChest() const { return _gameModeView->CanChangeChest(); }
    // Opens the lock of the mode after the active one.
    Task<> PlayActivateNextModeAnimationAsync(CancellationToken token) {
        return _segmentedProgress->IncrementProgressAsync(std::move(token));
    }
    void UpdateModesButtonsInteractivity(bool hasPrevious, bool hasNext);
    void SetCardsCount(int cardCount);
    void SetTryAgainMode(bool isTryAgain);
    // Counts from the previous price to the new one.
    void SetCost(Room::RoomCostData cost);
    const Handle<BcsPopupModeRewardsView>& ModeRewardsView() const { return _modeRewardsView; }

    Task<> ShowAsync(CancellationToken token = {}) override;
    Task<> HideAsync(CancellationToken token = {}) override;
    void OnEnabled() override;
    void Update() override;
    void OnDisabled() override;

private:
    void UpdatePlayButton();
    void OnClicked(BcsPopupButton button);
    void ShowCost(int coins);

    Handle<LocalizedLabel> _titleText;
    Handle<BcsPopupModeRewardsView> _modeRewardsView;
    Handle<BcsModesView> _gameModeView;
    Handle<SceneObject> _twoCardsIcon;
    Handle<SceneObject> _fourCardsIcon;
    Handle<SegmentedProgressView> _segmentedProgress;
    Handle<SkuSystem::BalancePanelWidgetView> _coinsBalanceWidget;
    Handle<Button> _nextMode;
    Handle<Button> _prevMode;
    Handle<Button> _playButton;
    Handle<CanvasGroup> _playGroup;
    Handle<Button> _infoButton;
    Handle<Button> _patternButton;
    Handle<Button> _closeButton;
    Handle<SceneObject> _playLabel;
    Handle<SceneObject> _tryAgainLabel;
    Handle<Label> _allowedCardsCost;
    Handle<BcsPopupAnimator> _animator;
    Handle<BcsBingoPatternView> _patternView;
    Handle<BcsDaughterPatternPointerView> _daughterPatternPointerView;
    std::vector<Subscription> _clicks;
    std::optional<Room::RoomCostData> _cost;
    Tween _costChange;
    Tween _opening;

    BOOST_DESCRIBE_CLASS(BcsPopupView, (BaseView), (), (),
                         (_titleText, _modeRewardsView, _gameModeView, _twoCardsIcon, _fourCardsIcon,
                          _segmentedProgress, _coinsBalanceWidget, _nextMode, _prevMode, _playButton, _playGroup,
                          _infoButton, _patternButton, _closeButton, _playLabel, _tryAgainLabel, _allowedCardsCost,
                          _animator, _patternView, _daughterPatternPointerView))
};

}  // namespace Kavo::Features::Lobby
