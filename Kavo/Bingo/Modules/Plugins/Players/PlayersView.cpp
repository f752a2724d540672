/*
 * Animates the players panel: avatars that fly into the counter, the counter making way, winners
 * appearing at their places and the whole panel leaving. Avatar views come from a pool and go back
 * to it after each flight. The animations are linked to their component, and the code after each
 * wait checks a handle first, since the object may have been destroyed meanwhile.
 */
#include "Kavo/Bingo/Modules/Plugins/Players/PlayersView.h"

#include "Engine/Animation/Tween.h"
#include "Engine/UI/Canvas.h"

namespace Kavo::Bingo::Players {

COMPONENT(JoiningPlayerAvatarView);
COMPONENT(PlayersCountView);
COMPONENT(LeaderboardPlaceView);
COMPONENT(PlayersView);

static constexpr std::size_t MaxIdleAvatars = 25;
// The flight ends at 0, so an avatar rises from 165 to 180 and then drops into the counter.
static constexpr Vector2 JoiningStart{0, 165};
static constexpr float HiddenCounterX = 225;

Task<> JoiningPlayerAvatarView::AnimateAsync(Vector2 start, Vector2 target, CancellationToken token) {
    OwnTransform().SetAnchoredPosition(start);
    OwnTransform().SetLocalScale(0);
    _group->Alpha = 0;
    // Pops up for 0.2 seconds, rests for 0.15 and falls for 0.2, which makes 0.55 in all. Each
    // Join runs together with the Append before it.
    return Sequence()
        .Append(Tween::Scale(this, 1, 0.2).Eased(Ease::OutCubic))
        .Join(Tween::Fade(_group, 1, 0.2).Eased(Ease::OutQuad))
        .Join(Tween::AnchoredMove(this, start + Vector2(0, 15), 0.2).Eased(Ease::OutQuad))
        .Interval(0.15)
        .Append(Tween::AnchoredMove(this, target, 0.2).Eased(Ease::InQuad))
        .Join(Tween::Fade(_group, 0, 0.2).Eased(Ease::InQuad))
        .Join(Tween::Scale(this, 0.5f, 0.2).Eased(Ease::InQuad))
        .LinkTo(this)
        .DoneQuietly(std::move(token));
}

Task<> PlayersCountView::AnimateJoiningPlayer(Ref<const Picture> avatar, CancellationToken token) {
    // Created with the first player who joins, so a counter that nobody joins needs no pool.
    if (!_avatars) {
        _avatars = CreateObjectPool(_joiningPlayer, &_joiningPlayerViewsContainer->Owner(), MaxIdleAvatars);
    }
    const auto view = _avatars->Get();
    view->SetAvatar(std::move(avatar));
    co_await view->AnimateAsync(JoiningStart, {}, std::move(token));
    // Reached after a cancelled flight too, so the view still returns to the pool unless it is
    // gone.
    if (view) {
        _avatars->Release(view);
    }
}

Task<> PlayersCountView::HideAsync(CancellationToken token) {
    // After the wait, this may point to a destroyed component. Only the handle can tell.
    const Handle<PlayersCountView> self(this);
    co_await Sequence()
        .Append(Tween::AnchoredMoveX(_content, HiddenCounterX, 0.25).Eased(Easing(Ease::InBack, 2)))
        .Join(Tween::Fade(_leaderboardShadow, 0, 0.25).Eased(Ease::InQuad))
        .LinkTo(this)
        .Done(std::move(token));
    if (self) {
        Owner().SetActive(false);
    }
}

void LeaderboardPlaceView::SetPlayer(const Social::LeaderboardEntry& entry, Ref<const Picture> avatar) {
    // With the default limit of 6, a name of six units stays large and one of seven becomes small.
    // An emoji outside the basic plane counts as two units.
    const bool isLong = Text::Utf16Units(entry.Player.Name).size() > static_cast<std::size_t>(_largeNameMaxCharacters);
    _nameText->Size = isLong ? _nameFontSizeSmall : _nameFontSizeLarge;
    _nameText->SetName(entry.Player.Name);
    _avatarImage->Sprite = std::move(avatar);
    _avatarImage->Owner().SetActive(true);
    if (_placeText) {
        _placeText->Text = std::to_string(entry.Place);
    }
    // Stopped first so that the clip starts over if the previous winner's is still playing.
    _animation->Stop();
    _animation->Play();
}

Task<> PlayersView::HideAsync(CancellationToken token) {
    const Handle<PlayersView> self(this);
    const float y = OwnTransform().AnchoredPosition().Y;
    // A third of the canvas height: on a canvas 1920 high, the panel first rises by 20 and then
    // sinks to 640 below its starting point.
    const float down = Owner().FindInParents<Canvas>()->Root().OwnTransform().Size().Y / 3;
    co_await Sequence()
        .Append(Tween::AnchoredMoveY(this, y + 20, 0.1).Eased(Ease::OutQuad))
        .Append(Tween::AnchoredMoveY(this, y - down, 0.25).Eased(Ease::InQuad))
        .LinkTo(this)
        .Done(std::move(token));
    if (self) {
        Owner().SetActive(false);
    }
}

}  // namespace Kavo::Bingo::Players
