#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Tween.h"
#include "Engine/UI/Button.h"
#include "Kavo/Core/UI/BaseView.h"
#include "Kavo/Core/UI/Progress/ProgressView.h"
#include "Kavo/Features/SkuSystem/Views/SkuIconView.h"
#include "Kavo/Features/SkuSystem/Widgets/RewardPanelWidgetView.h"

namespace Kavo::Features::Momentum {

// One tier on the popup's ladder of prizes.
class MomentumTierPrizeView : public Component {
public:
    enum class State : std::uint8_t { Current, Locked, LockedLast, Completed };

    void SetState(State state);
    // Puts the final prize on this step. It shows while the step is the last one and still to come.
    void SetFinalPrize(SceneObject& prize) { prize.SetParent(_lockedLastStateObj.Get(), Keep::Local); }
    Handle<SkuSystem::RewardPanelWidgetView> RewardPanel() const { return _rewardPanel; }

private:
    Handle<SceneObject> _currentStateObj;
    Handle<SceneObject> _lockedStateObj;
    Handle<SceneObject> _lockedLastStateObj;
    Handle<SceneObject> _completedStateObj;
    Handle<SceneObject> _checkMarkObj;
    Handle<SkuSystem::RewardPanelWidgetView> _rewardPanel;

    BOOST_DESCRIBE_CLASS(MomentumTierPrizeView, (Component), (), (),
                         (_currentStateObj, _lockedStateObj, _lockedLastStateObj, _completedStateObj, _checkMarkObj,
                          _rewardPanel))
};

// The pictures of the character in one tier, from an empty tier to a full one.
struct MomentumStateComponents {
    std::vector<Ref<const Picture>> CharacterStatesSprites;
};
BOOST_DESCRIBE_STRUCT(MomentumStateComponents, (), (CharacterStatesSprites))

// The character, whose picture follows the progress.
class MomentumStatesHandler : public Component {
public:
    void SetProgressReaction(int progress, int capacity, int tierIndex);
    Task<> ShowProgressReactionAnimationAsync(int previousProgress, int currentProgress, int capacity, int tierIndex,
                                              CancellationToken token);
    // The index of the picture for this progress. Halves are rounded to the even index.
    static int PictureIndexOf(int progress, int capacity, int pictureCount);

private:
    const std::vector<Ref<const Picture>>& PicturesOf(int tierIndex) const;
    bool HasPictures() const { return !_momentumStateComponentsArray.empty() && !_characterStateImages.empty(); }
    int ImageOf(int pictureIndex) const;

    // One entry for each tier; the last one serves all further tiers.
    std::vector<MomentumStateComponents> _momentumStateComponentsArray;
    std::vector<Handle<Image>> _characterStateImages;  // two are enough to fade from one to the next
    float _changeAnimationDurationSeconds = 0.3f;
    float _delayBeforeChangeAnimationSeconds = 0.3f;

    BOOST_DESCRIBE_CLASS(MomentumStatesHandler, (Component), (), (),
                         (_momentumStateComponentsArray, _characterStateImages, _changeAnimationDurationSeconds,
                          _delayBeforeChangeAnimationSeconds))
};

class MomentumMainPopupView : public BaseView {
public:
    Event<>& InfoButtonClicked() { return _infoButton->Clicked; }
    Task<> WaitCloseButtonClickedAsync(CancellationToken token) { return _closeButton->NextClick(std::move(token)); }

    // For a popup that closes by itself, without a tap.
    void HideButtons() {
        _closeButton->Owner().SetActive(false);
        _infoButton->Owner().SetActive(false);
    }

    // Hides the steps beyond `count`; the last one left shows the final prize. There may be more tiers than steps.
    void SetTierCount(int count);
    void SetTier(int tierIndex);
    void SetTierProgress(int progress, int capacity, int tierIndex);
    Task<> ShowTierProgressAnimationAsync(int startProgress, int endProgress, int capacity, float duration,
                                          int tierIndex, CancellationToken token);
    Task<> ShowTierAppearingAnimationAsync(CancellationToken token) {
        return _animations->PlayAsync("TierAppearing", std::move(token));
    }
    Task<> ShowTierWinAnimationAsync(CancellationToken token) {
        return _animations->PlayAsync("TierWin", std::move(token));
    }
    void SetTimerVisible(bool isVisible) { _timerText->Owner().Parent()->SetActive(isVisible); }
    void SetTimerText(const std::string& text) { _timerText->Text = text; }

    const std::vector<Handle<MomentumTierPrizeView>>& TierPrizes() const { return _tierPrizesViews; }
    Handle<SkuSystem::RewardPanelWidgetView> FinalPrizeWidgetView() const { return _finalPrizeView; }
    Handle<SkuSystem::RewardPanelWidgetView> CurrentPrizeWidgetView() const { return _currentPrizeView; }
    Handle<SkuSystem::SkuIconView> MomentumIconView() const { return _momentumIconView; }

private:
    std::vector<Handle<MomentumTierPrizeView>> _tierPrizesViews;  // the first for the first tier
    Handle<SkuSystem::RewardPanelWidgetView> _finalPrizeView;
    Handle<SkuSystem::RewardPanelWidgetView> _currentPrizeView;
    Handle<ProgressView> _progressView;
    Handle<SkuSystem::SkuIconView> _momentumIconView;
    Handle<Button> _closeButton;
    Handle<Button> _infoButton;
    Handle<MomentumStatesHandler> _statesHandler;
    Handle<Label> _timerText;
    Handle<ClipPlayer> _animations;

    BOOST_DESCRIBE_CLASS(MomentumMainPopupView, (BaseView), (), (),
                         (_tierPrizesViews, _finalPrizeView, _currentPrizeView, _progressView, _momentumIconView,
                          _closeButton, _infoButton, _statesHandler, _timerText, _animations))
};

}  // namespace Kavo::Features::Momentum
