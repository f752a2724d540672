/*
 * Fills one row of the shop list and plays its animations. A bought row goes through a fixed
 * chain: the button goes, the check mark appears, the row plays its hide clip, and then its height
 * shrinks until the neighbours have closed up. MarkAsPurchased() starts the first part and keeps
 * its task, and HideAnimationAsync() waits for that task.
 */
#include "Kavo/Features/Saga/Views/BuySceneItemView.h"

#include "Engine/UI/Layouts.h"

namespace Kavo::Features::Saga {

COMPONENT(BuySceneItemView);

static constexpr auto ShowAnimationName = "ShowSagaSceneItemElement";
static constexpr auto HideAnimationName = "HideSagaSceneItemElement";
static constexpr auto ShowCheckmarkAnimationName = "SagaSceneItemElementShowCheckmark";

void BuySceneItemView::Initialize(SagaItemData item, Ref<const Picture> icon) {
    _itemData = std::move(item);
    _itemLogo->Sprite = std::move(icon);
    _itemLogo->SetEnabled(_itemLogo->Sprite != nullptr);
    // The text's key comes from the id: an item "bench" uses "bench_ShortDesc".
    _itemDescription->Bind("Saga", _itemData.Id + "_ShortDesc");
    _itemPrice->SetText(R"(<sprite name="⭐"> {0})", _itemData.StarsPrice);
    Owner().SetName(_itemData.Id);
}

void BuySceneItemView::OnEnabled() {
    Component::OnEnabled();
    _clicked = _itemBuyButton->Clicked.Subscribe(this, &BuySceneItemView::OnBuy);
}

void BuySceneItemView::OnBuy() {
    ItemClicked.Raise(_itemData, {_effectPoint, _canvasGroup, _a2BReactionAnimator});
}

void BuySceneItemView::MarkAsPurchased() {
    _itemBuyButton->Owner().SetActive(false);
    // Kept, so that hiding can't overtake the check mark.
    _markAsPurchased = ShowCheckmarkAsync(LifetimeToken());
}

// Shows the last frame in any case: a clip that is stopped because the popup is covered would leave the row half-way.
Task<> BuySceneItemView::PlayAsync(std::string clip, CancellationToken token) {
    co_await _animation->PlayAsync(clip, std::move(token));
    _animation->ShowLastFrame(clip);
}

Task<> BuySceneItemView::ShowCheckmarkAsync(CancellationToken token) {
    co_await Delay(_delayToShowCheckMarkAnimation, token);
    co_await PlayAsync(ShowCheckmarkAnimationName, std::move(token));
}

Task<> BuySceneItemView::ShowAnimationAsync(CancellationToken token) {
    // MarkAsNew() has switched the row off, so it must be on before its clip plays.
    Owner().SetActive(true);
    return PlayAsync(ShowAnimationName, std::move(token));
}

Task<> BuySceneItemView::HideAnimationAsync(CancellationToken token) {
    // For a row that wasn't bought the task is ready from the start, so this doesn't hold it up.
    co_await Settled(_markAsPurchased);
    co_await Delay(_delayAfterCheckMarkBeforeHide, token);
    co_await PlayAsync(HideAnimationName, token);
    // When cancelled, the row keeps its size and stays active.
    token.ThrowIfCancelled();
    // The gap below the row closes, too.
    const auto list = Owner().Parent()->Get<VerticalLayout>();
    auto& row = OwnTransform();
    Tween::KillAll(&row);
    // With a spacing of 10 the height goes to -10, which cancels the gap, so the row takes up no
    // room when it is switched off.
    co_await Tween::Size(&Owner(), {row.SizeDelta().X, list ? -list->Spacing : 0}, _hideSizeDeltaDurationSeconds)
        .Eased({_hideSizeDeltaEase, _hideSizeDeltaOvershoot})
        .Done(token);
    Owner().SetActive(false);
}

}  // namespace Kavo::Features::Saga
