#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Kavo::Bingo::BingoCards {

// One of the stamps of an IBingoStampView. Its clip drops it, and raises StartPlayCardBounceFx when it hits the card.
class IBingoStampItemView {
public:
    virtual ~IBingoStampItemView() = default;
    virtual Handle<SceneObject> ItemObject() const = 0;
    virtual Event<>& StartPlayCardBounceFx() = 0;
    virtual void SetVisualType(int visualTypeIndex) = 0;
    // For the welcome round, whose hosts stamp the cards.
    virtual void SetFtueVisual(bool isFather) = 0;
    virtual Task<> PlayHideAnimationAsync(CancellationToken token) = 0;
};

// The stamp that drops on a card with a bingo.
class IBingoStampView {
public:
    virtual ~IBingoStampView() = default;
    virtual Handle<SceneObject> StampObject() const = 0;
    virtual Handle<RectTransform> CoinRewardSlot() const = 0;
    virtual Handle<RectTransform> TargetRewardSlot() const = 0;
    // Cards that win only one bingo have a stamp of their own, the others one for each count.
    virtual Handle<IBingoStampItemView> GetCurrentStamp(bool isMultiBingoAllowed, int bingoCount) const = 0;
    // Coins, or drops, fly to the target; the function is called for each that arrives.
    virtual Task<> PlayCoinsFxAsync(Handle<RectTransform> target, int amount, std::function<void()> onArrived,
                                    CancellationToken token) = 0;
    virtual Task<> PlayWaterDropFxAsync(Handle<RectTransform> target, int amount, std::function<void()> onArrived,
                                        CancellationToken token) = 0;
};

}  // namespace Kavo::Bingo::BingoCards
