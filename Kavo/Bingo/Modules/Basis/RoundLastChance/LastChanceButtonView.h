#pragma once

#include "Engine/UI/Button.h"
#include "Engine/UI/Label.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceButtonReactAnimator.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceFreeBoosters.h"
#include "Kavo/Features/SkuSystem/Views/SkuView.h"
#include "Kavo/Features/SkuSystem/Widgets/IBalancePanelWidgetView.h"

namespace Kavo::Bingo::RoundLastChance {

// The button of an activity of the last chance. It shows what the next use costs, and free uses fly to it.
class LastChanceButtonView : public Component, public Features::SkuSystem::IFlyingSkuTargetWidgetView {
public:
    Event<> Clicked;

    // A use that is to be paid, but has no price, looks neutral.
    void Show(LastChanceFreeBoosterDisplayState state, const std::optional<SkuItemDataModel>& price);
    // The label itself appears with ShowLastTryLabelAsync(), when the panel has come back.
    void ToggleLastTry(bool isLastTry);
    Task<> ShowLastTryLabelAsync(CancellationToken token);
    void Hide() { Owner().SetActive(false); }

    // The place for a hand that points at the button and covers none of it.
    Handle<RectTransform> FingerPlace() const { return _fingerPlace; }
    Handle<RectTransform> SkuAnchor() const override { return _skuAnchor; }
    void Bounce() override { Reactions().Bounce(); }
    void PlayItemReceivedReactAnimation() override { Reactions().PlayItemReceivedReactAnimation(); }
    void PlayAllItemsCompletedAnimation() override {}

    void OnEnabled() override;
    void OnDisabled() override { _clicked.Reset(); }

private:
    // Created when it is first needed, which may be before the panel has shown the button.
    LastChanceButtonReactAnimator& Reactions();

    Handle<Button> _activateButton;
    Handle<SceneObject> _freeLabel;
    Handle<Features::SkuSystem::SkuView> _price;
    Handle<SceneObject> _freeUsesCountBadge;
    Handle<Label> _freeUsesCountLabel;
    Handle<SceneObject> _lastTryLabel;
    Handle<RectTransform> _skuAnchor;
    Handle<RectTransform> _fingerPlace;
    Handle<Graphic> _flashOverlay;
    Curve _popInCurve;
    float _lastTryShowDurationSeconds = 0.3f;
    bool _isLastTryPending = false;
    std::optional<LastChanceButtonReactAnimator> _reactions;
    Subscription _clicked;

    BOOST_DESCRIBE_CLASS(LastChanceButtonView, (Component), (), (),
                         (_activateButton, _freeLabel, _price, _freeUsesCountBadge, _freeUsesCountLabel, _lastTryLabel,
                          _skuAnchor, _fingerPlace, _flashOverlay, _popInCurve, _lastTryShowDurationSeconds))
};

}  // namespace Kavo::Bingo::RoundLastChance
