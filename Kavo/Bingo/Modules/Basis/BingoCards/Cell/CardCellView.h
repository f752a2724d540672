/*
 * Declares the components that draw a cell: the cell itself, its animations, its two kinds of
 * dauber and its modifiers. CardCellView is the entry point: it holds the other parts through
 * handles and passes calls on to them. The daubers and modifiers are separate objects that are
 * attached while the game runs, so a cell can be without them.
 */
#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Tween.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/Image.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Cell/ICardCellView.h"

namespace Kavo::Bingo::BingoCards {

// Two clips and one tweened pulse. The clips share one player, while the pulse changes only the
// scale and alpha of the text.
class CellAnimations : public Component, public ICellAnimations {
public:
    // The pulse of a cell that waits for its daub.
    float AlertScaleDownSeconds = 0.25f;
    Ease AlertScaleDownEase = Ease::InOutSine;
    // Lengthens the fade but not the scaling: the text waits at its smallest size while it goes on
    // fading.
    float AlertWaitSeconds = 0;
    float AlertScaleUpSeconds = 0.25f;
    Ease AlertScaleUpEase = Ease::InOutSine;
    // The rest at full size before the next pulse.
    float AlertFullWaitSeconds = 0.2f;

    Task<> PlayCellHideAnimationAsync(CancellationToken token) override {
        // The player needs clips with the names "Hide" and "Land".
        return _clips->PlayAsync("Hide", std::move(token));
    }
    Task<> PlayItemLandingAnimation(CancellationToken token) override {
        return _clips->PlayAsync("Land", std::move(token));
    }
    void PlayAlertAnimation() override;
    void StopAlertAnimation() override;
    void OnCreated() override;

private:
    Handle<ClipPlayer> _clips;
    Handle<Label> _alertText;  // the text that pulses
    // The size of the text at rest, read in OnCreated(). It stays 1 if there is no text.
    Vector3 _alertFullScale{1, 1, 1};
    Sequence _alert;

    // The lists are the bases and the public, protected and private members. _alertFullScale and
    // _alert are left out, as the code sets them itself.
    BOOST_DESCRIBE_CLASS(CellAnimations, (Component),
                         (AlertScaleDownSeconds, AlertScaleDownEase, AlertWaitSeconds, AlertScaleUpSeconds,
                          AlertScaleUpEase, AlertFullWaitSeconds),
                         (), (_clips, _alertText))
};

// Takes at most one dauber of each kind, and keeps it for good: nothing here clears the handles.
class CardCellView : public Component, public ICardCellView {
public:
    Event<>& Clicked() override { return _button->Clicked; }
    Handle<RectTransform> CellTransform() const override { return &OwnTransform(); }
    Handle<RectTransform> TileTransform() const override { return _tile; }
    // Waves move the holder, while the shake after a wrong tap moves the tile. The two can overlap
    // without overwriting each other's positions.
    Handle<RectTransform> TileHolder() const override { return _tileHolder; }
    Handle<RectTransform> XToGoIndicatorHolder() const override { return _xToGoIndicatorHolder; }
    Handle<Label> NumberText() const override { return _text; }
    // The button's own state is the only record of this; there is no second flag to keep in step.
    bool IsTappable() const override { return _button->IsEnabled(); }
    void SetTappable(bool isTappable) override { _button->SetEnabled(isTappable); }
    bool HasBingoDauber() const override { return static_cast<bool>(_bingoDauber); }
    void EnableNumberStroke(bool isEnabled) override;
    void SetText(const std::string& text) override { _text->Text = text; }
    void AddModifier(const Handle<IModifierView>& modifier) override;
    Task<> ShowBingoCountAsync(int bingoCount, CancellationToken token) override;
    bool SetRegularDauber(const Handle<IRegularDauberView>& dauber) override;
    Task<> SetRegularDauberBingoSprite(int bingoCount, CancellationToken token) override;
    bool SetBingoDauber(const Handle<IBingoDauberView>& dauber) override;
    void HideBackground() override { _background->SetActive(false); }
    void HideNumber() override { _text->Owner().SetActive(false); }
    // Hides the container, not the dauber. The dauber stays set, so SetRegularDauber() still
    // refuses another one.
    void HideRegularDauber() override { _regularDauberContainer->SetActive(false); }
    void HideModifiers() override;
    Task<> PlayInvalidDaubAnimationAsync(CancellationToken token) override;
    Handle<ICellAnimations> CellAnimations() const override { return _animations; }

private:
    Handle<Button> _button;
    Handle<Label> _text;
    Handle<SceneObject> _background;
    Handle<BingoCards::CellAnimations> _animations;
    Handle<SceneObject> _modifierContainer;
    Handle<SceneObject> _regularDauberContainer;
    Handle<SceneObject> _bingoDauberContainer;
    Handle<RectTransform> _tile;
    Handle<RectTransform> _tileHolder;
    Handle<RectTransform> _xToGoIndicatorHolder;
    Handle<IRegularDauberView> _regularDauber;
    Handle<IBingoDauberView> _bingoDauber;
    // Kept so that the next wrong tap can end the shake of this one.
    Sequence _invalidDaub;

    BOOST_DESCRIBE_CLASS(CardCellView, (Component), (), (),
                         (_button, _text, _background, _animations, _modifierContainer, _regularDauberContainer,
                          _bingoDauberContainer, _tile, _tileHolder, _xToGoIndicatorHolder))
};

// BingoSprites are the pictures for a card with one, two and three bingos. With any other count the picture stays.
class RegularDauberView : public Component, public IRegularDauberView {
public:
    // The index is the count minus one.
    std::vector<Ref<const Picture>> BingoSprites;
    float FadeInSeconds = 0.25f;
    Ease FadeInEase = Ease::InOutSine;

    Handle<RectTransform> DauberTransform() const override { return &OwnTransform(); }
    Task<> PlayShowAnimationAsync(int bingoCount, CancellationToken token) override;
    // Changes the picture at once, whereas FadeBingoSprite() lays the new one over the old and
    // swaps them when the fade is over.
    void SetBingoSprite(int bingoCount) override;
    Task<> FadeBingoSprite(int bingoCount, CancellationToken token) override;

private:
    // Null if there is no picture for the count.
    Ref<const Picture> SpriteFor(int bingoCount) const;

    Handle<ClipPlayer> _clips;
    Handle<Image> _daub;
    Handle<Image> _fadeIn;  // the next picture, while it fades in

    BOOST_DESCRIBE_CLASS(RegularDauberView, (Component), (BingoSprites, FadeInSeconds, FadeInEase), (),
                         (_clips, _daub, _fadeIn))
};

// Has one image for each of its three marks and shows one at a time by fading it in and the others
// out.
class BingoDauberView : public Component, public IBingoDauberView {
public:
    float FadeSeconds = 0.25f;
    Ease FadeEase = Ease::InOutSine;

    Handle<RectTransform> DauberTransform() const override { return &OwnTransform(); }
    Task<> SetStateAsync(int bingoCount, CancellationToken token) override;
    void OnCreated() override;

private:
    Handle<ClipPlayer> _clips;
    Handle<Image> _singleBingo;
    Handle<Image> _doubleBingo;
    Handle<Image> _tripleBingo;
    // In the order single, double, triple, which SetStateAsync() also uses for its images.
    std::array<Tween, 3> _fades;
    // The index of the mark last asked for. It is empty before the first call, so that call
    // differs from it and starts the fades.
    std::optional<std::size_t> _shown;

    BOOST_DESCRIBE_CLASS(BingoDauberView, (Component), (FadeSeconds, FadeEase), (),
                         (_clips, _singleBingo, _doubleBingo, _tripleBingo))
};

class ModifierView : public Component, public IModifierView {
public:
    // The pictures of instant bingo, candy, bomb and gacha, in this order.
    std::vector<Ref<const Picture>> Sprites;

    Handle<RectTransform> ModifierTransform() const override { return &OwnTransform(); }
    // Throws ArgumentError for None and for a type beyond the end of Sprites.
    void SetType(ModifierType type) override;

private:
    Handle<Image> _image;

    BOOST_DESCRIBE_CLASS(ModifierView, (Component), (Sprites), (), (_image))
};

}  // namespace Kavo::Bingo::BingoCards
