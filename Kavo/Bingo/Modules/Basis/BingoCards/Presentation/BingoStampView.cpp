/*
 * Implements the stamp and its items, the variants of which one is shown at a time. The stamp
 * hides all variants when it is created and picks one by the card's mode and the bingo count; the
 * animator then activates it. An item in turn can have several looks and shows one of them. The
 * stamp also starts the coins and the water drops, which share one way of being set up.
 */
#include "Kavo/Bingo/Modules/Basis/BingoCards/Presentation/BingoStampView.h"

namespace Kavo::Bingo::BingoCards {

COMPONENT(BingoStampItemView);
COMPONENT(BingoStampView);

void BingoStampItemView::HideAllVisuals() {
    for (const auto& visual : _visuals) {
        visual->SetActive(false);
    }
    // Either of these two looks may be missing from an item.
    for (const auto& visual : {_visualFtueFather, _visualFtueDaughter}) {
        if (visual) {
            visual->SetActive(false);
        }
    }
}

void BingoStampItemView::SetVisualType(int visualTypeIndex) {
    // An item without a list of looks stays as it is. Otherwise the index must lie within the
    // list, or at() throws.
    if (!_visuals.empty()) {
        HideAllVisuals();
        _visuals.at(static_cast<std::size_t>(visualTypeIndex))->SetActive(true);
    }
}

void BingoStampItemView::SetFtueVisual(bool isFather) {
    HideAllVisuals();
    // If the wanted look is missing, the item is left with no look at all.
    if (const auto& visual = isFather ? _visualFtueFather : _visualFtueDaughter) {
        visual->SetActive(true);
    }
}

Task<> BingoStampItemView::PlayHideAnimationAsync(CancellationToken token) {
    co_await _clips->PlayAsync("Hide", std::move(token));
    // The card's next stamp may have replaced this one meanwhile.
    if (!IsDestroyed()) {
        Owner().SetActive(false);
    }
}

void BingoStampView::OnCreated() {
    Component::OnCreated();
    // All five must be assigned, as they are used here without a check.
    for (const auto& item : {_classicBingo, _singleBingo, _doubleBingo, _tripleBingo, _multiBingo}) {
        item->Owner().SetActive(false);
    }
}

Handle<IBingoStampItemView> BingoStampView::GetCurrentStamp(bool isMultiBingoAllowed, int bingoCount) const {
    // The count doesn't matter on such a card.
    if (!isMultiBingoAllowed) {
        return _classicBingo;
    }
    switch (bingoCount) {
        case 1:
            return _singleBingo;
        case 2:
            return _doubleBingo;
        case 3:
            return _tripleBingo;
        // Serves four bingos and more.
        default:
            return _multiBingo;
    }
}

// Sets up an effect fully before it plays: target, amount and callback come before Initialize. The
// callback runs as items arrive. This is a plain function that hands on the task of the effect, so
// the reference to the effect isn't needed after it returns.
static Task<> PlayAsync(const Handle<CoinsExplosionAnimationView>& effect, Handle<RectTransform> target, int amount,
                        std::function<void()> onArrived, CancellationToken token) {
    effect->SetTarget(std::move(target));
    effect->SetAmount(amount);
    effect->SetOnItemCompleteAction(std::move(onArrived));
    effect->Initialize();
    return effect->PlayFxAsync(std::move(token));
}

Task<> BingoStampView::PlayCoinsFxAsync(Handle<RectTransform> target, int amount, std::function<void()> onArrived,
                                        CancellationToken token) {
    return PlayAsync(_coinsExplosionFx, std::move(target), amount, std::move(onArrived), std::move(token));
}

Task<> BingoStampView::PlayWaterDropFxAsync(Handle<RectTransform> target, int amount, std::function<void()> onArrived,
                                            CancellationToken token) {
    return PlayAsync(_waterDropExplosionFx, std::move(target), amount, std::move(onArrived), std::move(token));
}

}  // namespace Kavo::Bingo::BingoCards
