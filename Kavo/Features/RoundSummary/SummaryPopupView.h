/*
 * Declares the view of the round summary together with the data for one run of its animation. The
 * controller's side is expected to call Initialize, then ShowRewardsFlowAsync, and
 * WaitForClickAsync for the player's answer. The handles and timings are listed for reflection,
 * while the state of a run lives in the members after them. The private coroutines share that
 * state, so one run has to end before the next begins.
 */
#pragma once

#include "Engine/Assets/Template.h"
#include "Kavo/Core/UI/BaseView.h"
#include "Kavo/Core/UI/GradientImage.h"
#include "Kavo/Core/UI/Prompts/ClickOrTimeoutPrompt.h"
#include "Kavo/Features/Chest/Chest3DViews.h"
#include "Kavo/Features/Daughter/DaughterTaskCompletionView.h"
#include "Kavo/Features/Room/RoomsCompletionResult.h"
#include "Kavo/Features/RoundSummary/SummaryProgressViews.h"
#include "Kavo/Features/SkuSystem/Widgets/RewardPanelWidgetView.h"

namespace Kavo::Features::RoundSummary {

// Input of one run. Rewards and Multipliers are matched by SkuId, and a multiplier of 1 or less
// leaves its reward as it is.
struct SummaryFlow {
    int StartRoomTargetProgress = 0;
    // With completed rooms, RoomTargetProgress is the rest shown as an extra item; without them it
    // is the value the bar climbs to.
    Room::RoomsCompletionResult RoomsCompletionResult;
    int BingosInRound = 0;
    std::vector<SkuItemDataModel> Rewards;
    OrderedMap<SkuId, int> Multipliers;
    SkuSystem::SkuMultiplierColorsData MultiplierColors;
};

// The round's points rain onto the bar, the chest comes and lets the rewards out, and the daughter is glad about them.
// A double tap hurries all of that.
class SummaryPopupView : public BaseView {
public:
    Handle<RectTransform> ChestContainer() const { return _chestContainer; }
    // `view` may be null.
    void SetDaughterTaskCompletionView(Handle<Daughter::IDaughterTaskCompletionView> view) { _daughter = view; }
    // Also hides the chest, the star counter and the extra item, which the flow brings back when
    // it needs them.
    void Initialize(int progress, int target, Handle<Chest::SummaryChest3DView> chest);
    void SetTitle(const std::string& title) { _titleText->Text = title; }
    void SetBackground(std::vector<Colour> colours, bool isVisible);
    void SetModeId(int modeId) { _progressBar->SetModeId(modeId); }
    Task<> ShowRewardsFlowAsync(SummaryFlow flow, CancellationToken token);
    Task<> WaitForClickAsync(CancellationToken token) { return _clickPrompt->WaitForClickOrTimeoutAsync(token); }

private:
    Task<> ShowProgressAsync(CancellationToken token);
    Task<> ShowExtraRoomTargetAsync(int amount, CancellationToken token);
    // Lets a drop fall for each point.
    Task<> DropAsync(int from, int to, int capacity, CancellationToken token);
    // Waits for the drop to land, then moves the bar and plays the reactions; the checkmark
    // follows when the value equals the capacity.
    Task<> DropOneAsync(int value, int capacity, CancellationToken token);
    Task<> FallAsync(CancellationToken token);
    Task<> OpenChestAsync(CancellationToken token);
    // The returned task ends _chestExitLeadSeconds before the chest has really left.
    Task<> TakeChestAwayAsync(CancellationToken token);
    Task<> ShowRewardsAsync(CancellationToken token);
    Task<> MultiplyRewardsAsync(CancellationToken token);
    Task<> CelebrateAsync(CancellationToken token);
    // Works together with _areRewardsReleased: until that is set, the skip is recorded, and
    // afterwards it hides the chest and the daughter at once.
    void OnSkipTriggered(const std::string& source);
    void HideChestAndDaughter();

    Handle<Label> _titleText;
    Handle<Label> _starCounterText;
    Handle<RectTransform> _chestContainer;
    Handle<ClickOrTimeoutPrompt> _clickPrompt;
    Handle<SummaryProgressBarView> _progressBar;
    Handle<SummaryPopupStarfishView> _starfish;
    Handle<SkuSystem::RewardPanelWidgetView> _rewardPanel;
    Handle<SkuSystem::SkuView> _extraRoomTargetItem;
    Handle<GradientImage> _background;
    Template<> _waterDropTemplate;

    // A fall takes 0.25 seconds and a new drop starts every 0.2, so normally at most two are in
    // the air and the third is spare. Longer falls or shorter pauses need a larger pool.
    std::size_t _dropPoolSize = 3;
    float _dropsStartDelaySeconds = 0.75f;
    float _dropSpawnOffsetY = 800;  // above the screen
    float _dropFallDurationSeconds = 0.25f;
    float _delayBetweenDropsSeconds = 0.2f;
    // Distance to the left of the resting place from which the chest enters and to which it
    // leaves.
    float _chestSlideOffsetX = 600;
    float _chestSlideDurationSeconds = 0.5f;
    float _chestSlideOvershoot = 2;
    float _chestOpenWaitProgress = 1;
    float _chestExitLeadSeconds = 0.2f;  // the chest counts as gone this much before it is
    // Longer than _rewardShowDurationSeconds, so one reward has finished growing before the next
    // starts.
    float _delayBetweenRewardItemsSeconds = 0.8f;
    float _rewardShowDurationSeconds = 0.3f;
    float _extraRoomTargetItemShowDurationSeconds = 0.2f;
    float _lonelyRewardsY = 0;  // the rewards' height without the chest and the daughter

    // ShowProgressAsync holds a reference into this across its waits, so it must not be replaced
    // during a run.
    SummaryFlow _flow;
    Handle<Chest::SummaryChest3DView> _chest;
    Handle<Daughter::IDaughterTaskCompletionView> _daughter;
    std::vector<Handle<SceneObject>> _drops;
    // Counts up without being reset; the modulo by the pool size picks the drop.
    std::size_t _nextDrop = 0;
    // Started by ShowProgressAsync and awaited by ShowRewardsFlowAsync, which lets the opening
    // overlap the end of the progress step.
    Task<> _chestOpening;
    bool _isSkipTriggered = false;
    bool _areRewardsReleased = false;
    bool _isChestAndDaughterHidden = false;

    // The state from _flow on is left out on purpose of the list; a new handle or timing must be
    // added here to be visible to reflection.
    BOOST_DESCRIBE_CLASS(SummaryPopupView, (BaseView), (), (),
                         (_titleText, _starCounterText, _chestContainer, _clickPrompt, _progressBar, _starfish,
                          _rewardPanel, _extraRoomTargetItem, _background, _waterDropTemplate, _dropPoolSize,
                          _dropsStartDelaySeconds, _dropSpawnOffsetY, _dropFallDurationSeconds,
                          _delayBetweenDropsSeconds, _chestSlideOffsetX, _chestSlideDurationSeconds,
                          _chestSlideOvershoot, _chestOpenWaitProgress, _chestExitLeadSeconds,
                          _delayBetweenRewardItemsSeconds, _rewardShowDurationSeconds,
                          _extraRoomTargetItemShowDurationSeconds, _lonelyRewardsY))
};

}  // namespace Kavo::Features::RoundSummary
