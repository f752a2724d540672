/*
 * Gives the stamp interfaces their scene components. An outer view holds five stamp items, two
 * slots for rewards and two explosion effects, and hands out one item for a given bingo count. The
 * item switches between its visuals and turns a cue from its animation clip into an event, so that
 * listeners can react when the stamp hits the card without knowing the clip.
 */
#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Presentation/IBingoStampView.h"
#include "Kavo/Core/A2BAnimation/CoinsExplosionAnimationView.h"

namespace Kavo::Bingo::BingoCards {

class BingoStampItemView : public Component, public IBingoStampItemView {
public:
    Handle<SceneObject> ItemObject() const override { return &Owner(); }
    // Returns a reference to the item's own event, so a listener subscribes to the very object
    // that PlayCardBounceFx raises.
    Event<>& StartPlayCardBounceFx() override { return _startPlayCardBounceFx; }
    void SetVisualType(int visualTypeIndex) override;
    void SetFtueVisual(bool isFather) override;
    void HideAllVisuals();
    Task<> PlayHideAnimationAsync(CancellationToken token) override;
    // Called by the clip that drops the stamp.
    void PlayCardBounceFx() { _startPlayCardBounceFx.Raise(); }

private:
    Handle<ClipPlayer> _clips;
    std::vector<Handle<SceneObject>> _visuals;
    Handle<SceneObject> _visualFtueFather;
    Handle<SceneObject> _visualFtueDaughter;
    Event<> _startPlayCardBounceFx;

    // Makes the private handles and the clip's callback visible by name to code that uses
    // Boost.Describe. A member renamed above has to be renamed here too, or the class no longer
    // compiles. The event is left out.
    BOOST_DESCRIBE_CLASS(BingoStampItemView, (Component), (PlayCardBounceFx), (),
                         (_clips, _visuals, _visualFtueFather, _visualFtueDaughter))
};

class BingoStampView : public Component, public IBingoStampView {
public:
    Handle<SceneObject> StampObject() const override { return &Owner(); }
    Handle<RectTransform> CoinRewardSlot() const override { return _coinRewardSlot; }
    Handle<RectTransform> TargetRewardSlot() const override { return _targetRewardSlot; }
    Handle<IBingoStampItemView> GetCurrentStamp(bool isMultiBingoAllowed, int bingoCount) const override;
    Task<> PlayCoinsFxAsync(Handle<RectTransform> target, int amount, std::function<void()> onArrived,
                            CancellationToken token) override;
    Task<> PlayWaterDropFxAsync(Handle<RectTransform> target, int amount, std::function<void()> onArrived,
                                CancellationToken token) override;
    void OnCreated() override;

private:
    // Handles to separate items, so a change of visual on one leaves the others as they were.
    Handle<BingoStampItemView> _classicBingo;
    Handle<BingoStampItemView> _singleBingo;
    Handle<BingoStampItemView> _doubleBingo;
    Handle<BingoStampItemView> _tripleBingo;
    Handle<BingoStampItemView> _multiBingo;
    Handle<RectTransform> _coinRewardSlot;
    Handle<RectTransform> _targetRewardSlot;
    Handle<CoinsExplosionAnimationView> _coinsExplosionFx;
    Handle<CoinsExplosionAnimationView> _waterDropExplosionFx;

    BOOST_DESCRIBE_CLASS(BingoStampView, (Component), (), (),
                         (_classicBingo, _singleBingo, _doubleBingo, _tripleBingo, _multiBingo, _coinRewardSlot,
                          _targetRewardSlot, _coinsExplosionFx, _waterDropExplosionFx))
};

}  // namespace Kavo::Bingo::BingoCards
