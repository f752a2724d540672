#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/Image.h"
#include "Engine/UI/Label.h"
#include "Kavo/Core/Presentation/NavButtons/NavButtonHostController.h"
#include "Kavo/Core/UI/Reactions/A2bReactionAnimatorBase.h"
#include "Kavo/Features/SkuSystem/Widgets/IBalancePanelWidgetView.h"

// The parts of a feature's button in the lobby: its icon, a count or a progress bar, and the time that is left.
namespace Kavo::Features::NavButtons {

// A red dot with a count, seen while there is something to count.
class RedDotNotificationView : public Component {
public:
    void ChangeStateByCount(int count);
    // Shows or hides the dot without a number.
    void ChangeEmptyDotState(bool isEnabled);

private:
    Handle<Label> _countText;

    BOOST_DESCRIBE_CLASS(RedDotNotificationView, (Component), (), (), (_countText))
};

class RoundedProgressBarView : public Component {
public:
    void UpdateProgress(float currentProgress, float totalProgress);
    void UpdateProgress(float currentProgress) { UpdateProgress(currentProgress, _totalProgress); }
    void UpdateTotalProgress(float totalProgress) { UpdateProgress(_currentProgress, totalProgress); }
    // However the animation ends, the bar then shows `to`.
    Task<> UpdateProgressAnimatedAsync(float from, float to, float total, CancellationToken token);

private:
    Handle<Image> _progressImage;
    float _animatedUpdateDuration = 0.3f;
    float _totalProgress = 1;
    float _currentProgress = 0;

    BOOST_DESCRIBE_CLASS(RoundedProgressBarView, (Component), (), (), (_progressImage, _animatedUpdateDuration))
};

class NavButtonView : public Component, public INavButton, public SkuSystem::IFlyingSkuTargetWidgetView {
public:
    Event<>& Clicked() { return _button->Clicked; }
    void SetIcon(Ref<const Picture> icon);
    void SetProgressType(NavButtonProgressType type);
    void UpdateProgress(const INavButtonProgressProvider& progress);
    virtual void SetTimerVisible(bool isVisible) { _timerText->Owner().SetActive(isVisible); }
    void SetTimerText(const std::string& text) { _timerText->Text = text; }

    Handle<RectTransform> SkuAnchor() const override { return &_icon->OwnTransform(); }
    void Bounce() override;
    void PlayItemReceivedReactAnimation() override { Bounce(); }
    void PlayAllItemsCompletedAnimation() override { Bounce(); }

private:
    Handle<Button> _button;
    Handle<Image> _icon;
    Handle<RoundedProgressBarView> _progressBar;
    Handle<RedDotNotificationView> _redDotNotification;
    Handle<Label> _timerText;
    Handle<A2bReactionAnimatorBase> _reactionAnimator;  // there need not be one

    BOOST_DESCRIBE_CLASS(NavButtonView, (Component), (), (),
                         (_button, _icon, _progressBar, _redDotNotification, _timerText, _reactionAnimator))
};

}  // namespace Kavo::Features::NavButtons
