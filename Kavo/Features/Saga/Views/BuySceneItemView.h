#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Localization/LocalizedLabel.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/CanvasGroup.h"
#include "Engine/UI/Image.h"
#include "Kavo/Core/UI/Reactions/A2bReactionAnimatorBase.h"
#include "Kavo/Features/Saga/Models/SagaSceneData.h"

namespace Kavo::Features::Saga {

// Where the stars that pay for something land, and what reacts to them.
struct BuySceneItemEffectData {
    Handle<RectTransform> EffectPoint;
    Handle<CanvasGroup> Group;
    Handle<A2bReactionAnimatorBase> Reaction;
};

// One thing to buy, in a row of the list.
class BuySceneItemView : public Component {
public:
    Event<SagaItemData, BuySceneItemEffectData> ItemClicked;

    void Initialize(SagaItemData item, Ref<const Picture> icon);
    // Puts a check mark in the place of the button, because the item was bought just now.
    void MarkAsPurchased();
    // Hides the row until ShowAnimationAsync().
    void MarkAsNew() { Owner().SetActive(false); }
    Task<> ShowAnimationAsync(CancellationToken token);
    // Waits for the check mark, hides the row, and closes its place in the list.
    Task<> HideAnimationAsync(CancellationToken token);

    void OnEnabled() override;
    void OnDisabled() override { _clicked.Reset(); }

private:
    Task<> PlayAsync(std::string clip, CancellationToken token);
    Task<> ShowCheckmarkAsync(CancellationToken token);
    void OnBuy();

    Handle<Image> _itemLogo;
    Handle<LocalizedLabel> _itemDescription;
    Handle<Button> _itemBuyButton;
    Handle<Label> _itemPrice;
    Handle<ClipPlayer> _animation;
    Handle<RectTransform> _effectPoint;
    Handle<CanvasGroup> _canvasGroup;
    Handle<A2bReactionAnimatorBase> _a2BReactionAnimator;
    float _delayToShowCheckMarkAnimation = 0.175f;
    float _delayAfterCheckMarkBeforeHide = 0.2f;
    float _hideSizeDeltaDurationSeconds = 0.5f;
    Ease _hideSizeDeltaEase = Ease::InBack;
    float _hideSizeDeltaOvershoot = 2;

    SagaItemData _itemData;
    Task<> _markAsPurchased = ReadyTask();
    Subscription _clicked;

    BOOST_DESCRIBE_CLASS(BuySceneItemView, (Component), (), (),
                         (_itemLogo, _itemDescription, _itemBuyButton, _itemPrice, _animation, _effectPoint,
                          _canvasGroup, _a2BReactionAnimator, _delayToShowCheckMarkAnimation,
                          _delayAfterCheckMarkBeforeHide, _hideSizeDeltaDurationSeconds, _hideSizeDeltaEase,
                          _hideSizeDeltaOvershoot))
};

}  // namespace Kavo::Features::Saga
