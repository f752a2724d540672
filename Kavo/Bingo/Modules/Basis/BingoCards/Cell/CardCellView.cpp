/*
 * Animates a cell and what lies on it: the number, the tile, the modifiers and the two kinds of
 * dauber. CardCellView attaches daubers and modifiers to its containers and forwards bingo counts
 * to the daubers, which fade their own pictures. The fades and shakes can be called again while
 * they run, so each method first decides whether to kill, reset or join what is already playing.
 */
#include "Kavo/Bingo/Modules/Basis/BingoCards/Cell/CardCellView.h"

namespace Kavo::Bingo::BingoCards {

COMPONENT(CellAnimations);
COMPONENT(CardCellView);
COMPONENT(RegularDauberView);
COMPONENT(BingoDauberView);
COMPONENT(ModifierView);

static constexpr float AlertScale = 0.75f;
static constexpr float AlertMinAlpha = 0.3f;

static void Attach(const Handle<RectTransform>& child, SceneObject& container) {
    // Keeps the child's local placement, so it sits in the container as its prefab says. Only the
    // child is activated: in a hidden container it stays unseen.
    child->Owner().SetParent(&container, Keep::Local);
    child->Owner().SetActive(true);
}

void CellAnimations::OnCreated() {
    Component::OnCreated();
    if (_alertText) {
        // Taken before any pulse changes the scale, since every later pulse and stop goes back to
        // this value.
        _alertFullScale = _alertText->OwnTransform().LocalScale();
    }
}

void CellAnimations::PlayAlertAnimation() {
    // Ends an earlier pulse and restores the text, so pulses never run on top of each other.
    StopAlertAnimation();
    auto text = Handle<Graphic>(_alertText);
    _alert = Sequence();
    _alert
        .Append(Tween::Scale(_alertText, _alertFullScale * AlertScale, AlertScaleDownSeconds).Eased(AlertScaleDownEase))
        .Join(Tween::Fade(text, AlertMinAlpha, AlertScaleDownSeconds + AlertWaitSeconds).Eased(AlertScaleDownEase))
        .Append(Tween::Scale(_alertText, _alertFullScale, AlertScaleUpSeconds).Eased(AlertScaleUpEase))
        .Join(Tween::Fade(text, 1, AlertScaleUpSeconds).Eased(AlertScaleUpEase))
        .Interval(AlertFullWaitSeconds)
        .Loops(Tween::Forever)
        .LinkTo(this);
    auto cycle = AlertScaleDownSeconds + AlertWaitSeconds + AlertScaleUpSeconds + AlertFullWaitSeconds;
    if (cycle > 0) {
        // Starts the pulse at the point where the common clock stands, so that all alerting cells
        // pulse together. With the default cycle of 0.7 s, a start at 1.3 s jumps to 0.6 s. A
        // cycle of zero is left out because fmod() has no result for it.
        _alert.GoTo(std::fmod(FrameClockOfProcess().Scaled(), cycle));
    }
}

void CellAnimations::StopAlertAnimation() {
    std::exchange(_alert, {}).Kill();
    if (_alertText) {
        // The pulse can be stopped at any point, so size and alpha are put back by hand.
        _alertText->OwnTransform().SetLocalScale(_alertFullScale);
        _alertText->Colour.A = 1;
    }
}

// A number with a stroke is smaller and stands below the picture of the modifier, not on it.
void CardCellView::EnableNumberStroke(bool isEnabled) {
    static constexpr float Smaller = 0.75f;
    // The outline itself tells whether the stroke is on. Without this return a repeated call would
    // scale the size again: 40 becomes 30, then 22.5, and switching off once would not bring back
    // 40.
    if (isEnabled == _text->Outline > 0) {
        return;
    }
    _text->Outline = isEnabled ? 7 : 0;
    _text->Size *= isEnabled ? Smaller : 1 / Smaller;
    _text->Vertical = isEnabled ? VerticalAlignment::Bottom : VerticalAlignment::Middle;
}

void CardCellView::AddModifier(const Handle<IModifierView>& modifier) {
    Attach(modifier->ModifierTransform(), *_modifierContainer);
}

void CardCellView::HideModifiers() {
    for (const auto& modifier : _modifierContainer->AllInChildren<IModifierView>()) {
        // The modifiers are only switched off and stay in the container.
        modifier->ModifierTransform()->Owner().SetActive(false);
    }
    EnableNumberStroke(false);
}

bool CardCellView::SetRegularDauber(const Handle<IRegularDauberView>& dauber) {
    // The first dauber stays. A refused one is neither attached nor activated.
    if (_regularDauber) {
        return false;
    }
    _regularDauber = dauber;
    Attach(dauber->DauberTransform(), *_regularDauberContainer);
    return true;
}

bool CardCellView::SetBingoDauber(const Handle<IBingoDauberView>& dauber) {
    if (_bingoDauber) {
        return false;
    }
    _bingoDauber = dauber;
    Attach(dauber->DauberTransform(), *_bingoDauberContainer);
    return true;
}

Task<> CardCellView::ShowBingoCountAsync(int bingoCount, CancellationToken token) {
    // Without a mark there is nothing to wait for, so callers may await this for any cell.
    return _bingoDauber ? _bingoDauber->SetStateAsync(bingoCount, std::move(token)) : ReadyTask();
}

Task<> CardCellView::SetRegularDauberBingoSprite(int bingoCount, CancellationToken token) {
    return _regularDauber ? _regularDauber->FadeBingoSprite(bingoCount, std::move(token)) : ReadyTask();
}

Task<> CardCellView::PlayInvalidDaubAnimationAsync(CancellationToken token) {
    std::exchange(_invalidDaub, {}).Kill();
    // A tap during the previous shake finds the tile small, moved and turned. It is put back
    // first, or the new shake would start from there.
    _tile->SetLocalScale(1);
    _tile->SetLocalPosition({});
    _tile->SetLocalRotation({});
    _invalidDaub = Sequence();
    _invalidDaub.Append(Tween::Scale(_tile, 0.8f, 0.1))
        .Append(Tween::ShakePosition(_tile, {.Strength = {0.1f, 0.1f}, .Seconds = 0.5, .Vibrato = 10}))
        .Join(Tween::ShakeRotation(_tile, {.Strength = {0, 0, 10}, .Seconds = 0.5, .Vibrato = 10}))
        .Append(Tween::LocalMove(_tile, {}, 0.1))
        .Join(Tween::Rotate(_tile, 0, 0.1))
        .Join(Tween::Scale(_tile, 1, 0.1))
        .LinkTo(this);
    return _invalidDaub.Done(std::move(token));
}

Ref<const Picture> RegularDauberView::SpriteFor(int bingoCount) const {
    auto index = static_cast<std::size_t>(bingoCount - 1);
    // Count 1 is index 0. With three pictures, counts 0 and 4 both give null.
    return bingoCount >= 1 && index < BingoSprites.size() ? BingoSprites[index] : nullptr;
}

void RegularDauberView::SetBingoSprite(int bingoCount) {
    if (auto sprite = SpriteFor(bingoCount)) {
        _daub->Sprite = std::move(sprite);
    }
}

Task<> RegularDauberView::PlayShowAnimationAsync(int bingoCount, CancellationToken token) {
    // Changed at once, without a fade, so that the clip already shows the right picture.
    SetBingoSprite(bingoCount);
    return _clips ? _clips->PlayAsync(std::move(token)) : ReadyTask();
}

Task<> RegularDauberView::FadeBingoSprite(int bingoCount, CancellationToken token) {
    auto sprite = SpriteFor(bingoCount);
    if (!sprite || sprite == _daub->Sprite) {
        co_return;
    }
    auto fading = Handle<Graphic>(_fadeIn);
    // Both calls use the one _fadeIn image, so an earlier fade has to end before the picture is
    // exchanged.
    Tween::KillAll(_fadeIn);
    _fadeIn->Sprite = sprite;
    _fadeIn->Colour.A = 0;
    _fadeIn->Owner().SetActive(true);
    co_await Tween::Fade(fading, 1, FadeInSeconds).Eased(FadeInEase).LinkTo(this).Done(std::move(token));
    // A later call may be fading in another picture.
    if (_fadeIn && _fadeIn->Sprite == sprite) {
        _daub->Sprite = std::move(sprite);
        _fadeIn->Owner().SetActive(false);
    }
}

void BingoDauberView::OnCreated() {
    Component::OnCreated();
    for (const auto& image : {_singleBingo, _doubleBingo, _tripleBingo}) {
        // The marks begin invisible; SetStateAsync() fades one of them in.
        image->Colour.A = 0;
    }
}

Task<> BingoDauberView::SetStateAsync(int bingoCount, CancellationToken token) {
    // Any count other than 1 and 2 is shown by the third mark.
    std::size_t shown = bingoCount == 1 ? 0 : bingoCount == 2 ? 1 : 2;
    // A cell that belongs to two patterns gets two calls at once. Its regular dauber is hidden when the first call
    // ends, so the second one must not cut the fade short.
    if (std::exchange(_shown, shown) != shown || !_fades[shown].IsAlive()) {
        const std::array images{_singleBingo, _doubleBingo, _tripleBingo};
        for (std::size_t i = 0; i < images.size(); i++) {
            _fades[i].Kill();
            _fades[i] =
                Tween::Fade(Handle<Graphic>(images[i]), i == shown ? 1 : 0, FadeSeconds).Eased(FadeEase).LinkTo(this);
        }
    }
    // The token is copied, not moved, because it is read again after the wait.
    co_await _fades[shown].Done(token);
    if (_clips && !token.IsCancelled()) {
        _clips->Play();
    }
}

void ModifierView::SetType(ModifierType type) {
    auto index = static_cast<std::size_t>(type) - 1;
    // The first type after None has index 0. A type without a picture throws, and the image keeps
    // the one it has.
    if (type == ModifierType::None || index >= Sprites.size()) {
        throw ArgumentError("type", "There is no picture of the modifier " + Enums::Name(type));
    }
    _image->Sprite = Sprites[index];
}

}  // namespace Kavo::Bingo::BingoCards
