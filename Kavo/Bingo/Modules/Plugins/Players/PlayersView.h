#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/UI/CanvasGroup.h"
#include "Engine/UI/Image.h"
#include "Kavo/Bingo/Modules/Basis/Social/PlayerDataModel.h"
#include "Kavo/Core/UI/Texts/JumpingText.h"
#include "Kavo/Core/Utility/PoolableObject.h"

namespace Kavo::Bingo::Players {

// The picture of a player who joins, on its way into the counter.
class JoiningPlayerAvatarView : public Component, public IPoolableObject {
public:
    void OnGetFromPool() override { Owner().SetActive(true); }
    void OnReleaseToPool() override { Owner().SetActive(false); }
    void SetAvatar(Ref<const Picture> avatar) { _avatarImage->Sprite = std::move(avatar); }
    Task<> AnimateAsync(Vector2 start, Vector2 target, CancellationToken token);

private:
    Handle<Image> _avatarImage;
    Handle<CanvasGroup> _group;

    BOOST_DESCRIBE_CLASS(JoiningPlayerAvatarView, (Component), (), (), (_avatarImage, _group))
};

// Counts the players who join before the round.
class PlayersCountView : public Component {
public:
    void SetPlayerCount(int count) { _jumpingText->SetCount(count); }
    // Several pictures may be on their way at once. Ends quietly when cancelled.
    Task<> AnimateJoiningPlayer(Ref<const Picture> avatar, CancellationToken token);
    // Leaves the place to the round's chest.
    Task<> HideAsync(CancellationToken token);

private:
    Handle<RectTransform> _content;
    Handle<CanvasGroup> _leaderboardShadow;
    Handle<JumpingText> _jumpingText;
    Handle<RectTransform> _joiningPlayerViewsContainer;
    Template<JoiningPlayerAvatarView> _joiningPlayer;
    std::optional<ObjectPool<Handle<JoiningPlayerAvatarView>>> _avatars;

    BOOST_DESCRIBE_CLASS(PlayersCountView, (Component), (), (),
                         (_content, _leaderboardShadow, _jumpingText, _joiningPlayerViewsContainer, _joiningPlayer))
};

class LeaderboardPlaceView : public Component {
public:
    void SetPlayer(const Social::LeaderboardEntry& entry, Ref<const Picture> avatar);

private:
    Handle<Label> _nameText;
    Handle<Label> _placeText;  // may be missing
    Handle<Image> _avatarImage;
    Handle<ClipPlayer> _animation;
    // Longer names are written smaller.
    int _largeNameMaxCharacters = 6;
    float _nameFontSizeLarge = 36;
    float _nameFontSizeSmall = 28;

    BOOST_DESCRIBE_CLASS(LeaderboardPlaceView, (Component), (), (),
                         (_nameText, _placeText, _avatarImage, _animation, _largeNameMaxCharacters, _nameFontSizeLarge,
                          _nameFontSizeSmall))
};

// The room's other players, in its bottom panel.
class PlayersView : public Component {
public:
    Handle<PlayersCountView> Counter() const { return _playersCountView; }
    // All places beyond the third share one view.
    Handle<LeaderboardPlaceView> PlaceFor(int place) const {
        return place == 1 ? _place1 : place == 2 ? _place2 : place == 3 ? _place3 : _place4;
    }
    Task<> HideAsync(CancellationToken token);

private:
    Handle<PlayersCountView> _playersCountView;
    Handle<LeaderboardPlaceView> _place1;
    Handle<LeaderboardPlaceView> _place2;
    Handle<LeaderboardPlaceView> _place3;
    Handle<LeaderboardPlaceView> _place4;

    BOOST_DESCRIBE_CLASS(PlayersView, (Component), (), (), (_playersCountView, _place1, _place2, _place3, _place4))
};

}  // namespace Kavo::Bingo::Players
