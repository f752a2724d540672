/*
 * Declares the components that show a card: one plays its animations, the other gives access to
 * its parts and holds the views of its cells. Game code reaches both through interfaces, and
 * CardView serves as its own layout. The parts are handles to objects of the scene and are named
 * in the descriptions at the end of each class, together with the public settings. The views of
 * the cells aren't among them, as they come later through SetCells.
 */
#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Tween.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/CellsShockWave.h"

namespace Kavo::Bingo::BingoCards {

class CardAnimations : public Component, public ICardAnimations {
public:
    // Whether an ordinary daub makes a wave.
    bool ShouldPlayShockWaveOnDaub = true;
    // Added to the scale on each axis, so 0.1 means a punch of a tenth for a card of scale 1.
    float ShakeScale = 0.1f;
    float ShakeSeconds = 0.35f;
    int ShakeVibrato = 15;
    // The four motions are used for an ordinary daub, a landing buster, a bomb and the last chance
    // cannon, in this order. Each must be set before its wave is played, as the wave reads it
    // without a check for null.
    Ref<const CellsShockWaveFxMotionData> MotionMinimal;
    Ref<const CellsShockWaveFxMotionData> MotionMiddle;
    Ref<const CellsShockWaveFxMotionData> MotionLarge;
    Ref<const CellsShockWaveFxMotionData> MotionLastChanceCannon;

    Task<> PlayCellsShockWaveDaub(Handle<ICardCellView> daubedCell, CardCellViews cells,
                                  CancellationToken token) override;
    Task<> PlayCellsShockWaveBomb(Handle<ICardCellView> daubedCell, CardCellViews cells,
                                  CancellationToken token) override;
    Task<> PlayCellsShockWaveBusterLandOnCellAsync(Handle<ICardCellView> daubedCell, CardCellViews cells,
                                                   CancellationToken token) override;
    Task<> PlayCellsShockWaveLastChanceCannon(Handle<ICardCellView> daubedCell, CardCellViews cells,
                                              CancellationToken token) override;
    Task<> PlayBounceAnimationAsync(CancellationToken token) override {
        return _clips->PlayAsync("Bounce", std::move(token));
    }
    Task<> PlayBounceMinimalAnimationAsync(CancellationToken token) override {
        return _clips->PlayAsync("BounceMinimal", std::move(token));
    }
    Task<> ShakeCardAsync(CancellationToken token) override;
    void ShowHeaderGlow(int ballNumber) override;
    void OnCreated() override;

private:
    void RestoreScale();

    Handle<ClipPlayer> _clips;
    Handle<CellsShockWaveAnimationView> _shockWave;
    std::vector<Handle<SceneObject>> _glow;  // one for each column
    // Taken from the transform in OnCreated; RestoreScale returns to it.
    Vector3 _defaultScale{1, 1, 1};
    // Kept so that a new shake can end the one before it.
    Tween _shake;

    // Stands inside the class because it names private members. _defaultScale and _shake are left
    // out, as they arise only while running.
    BOOST_DESCRIBE_CLASS(CardAnimations, (Component),
                         (ShouldPlayShockWaveOnDaub, ShakeScale, ShakeSeconds, ShakeVibrato, MotionMinimal,
                          MotionMiddle, MotionLarge, MotionLastChanceCannon),
                         (), (_clips, _shockWave, _glow))
};

class CardView : public Component, public ICardView, public ICardViewLayout {
public:
    // The width of the cells with the margin around them, and that of the margin, in pixels of their pictures.
    int ContainerSizePixels = 616;
    // Taken off on both sides: 616 - 2 * 18 leaves 580 pixels, or 116 for each of five cells.
    int PaddingPixels = 18;
    // Turns the pixels above into units, so 116 pixels become 1.16.
    float PixelsPerUnit = 100;

    Handle<ICardViewLayout> Layout() const override {
        // The handle points to this same object and is tied to its life, so it is no second owner.
        // The cast is needed because the method is const while the layout it returns is not.
        return Handle<ICardViewLayout>(const_cast<CardView*>(this), Life());
    }
    const CardCellViews& CellsViews() const override { return _cells; }
    Handle<ICardAnimations> CardAnimations() const override { return _animations; }
    void SetCells(CardCellViews cells) override;
    // Changes only the depth; x and y stay as the layout set them. MoveToDefaultZ always goes to
    // 0, not to an earlier depth.
    void MoveToForwardZ() override { MoveToZ(-1); }
    void MoveToDefaultZ() override { MoveToZ(0); }

    Handle<RectTransform> CardTransform() const override { return &OwnTransform(); }
    Handle<RectTransform> CellsContainer() const override { return _cellsContainer; }
    Handle<RectTransform> HeaderContainer() const override { return _headerContainer; }
    Handle<RectTransform> AnimationContainer() const override { return _animationContainer; }
    Handle<RectTransform> BingoContainer() const override { return _bingoContainer; }
    Handle<RectTransform> BottomPanelContainer() const override { return _bottomPanelContainer; }
    Handle<SceneObject> InputBlockerOverlay() const override { return _inputBlockerOverlay; }

private:
    void MoveToZ(float z);

    // Needs the namespace, because inside this class the plain name means the method
    // CardAnimations().
    Handle<BingoCards::CardAnimations> _animations;
    Handle<RectTransform> _cellsContainer;
    Handle<RectTransform> _headerContainer;
    Handle<RectTransform> _animationContainer;
    Handle<RectTransform> _bingoContainer;
    Handle<RectTransform> _bottomPanelContainer;
    // Switched by CardLockComponent as the card is locked and unlocked.
    Handle<SceneObject> _inputBlockerOverlay;
    // Empty until SetCells. The order is that of the model's cells, as BingoCard pairs them by
    // position.
    CardCellViews _cells;

    BOOST_DESCRIBE_CLASS(CardView, (Component), (ContainerSizePixels, PaddingPixels, PixelsPerUnit), (),
                         (_animations, _cellsContainer, _headerContainer, _animationContainer, _bingoContainer,
                          _bottomPanelContainer, _inputBlockerOverlay))
};

}  // namespace Kavo::Bingo::BingoCards
