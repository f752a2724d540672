#pragma once

#include "Engine/UI/CanvasGroup.h"
#include "Kavo/Features/Lobby/RoomSelect/Views/BcsBingoPatternView.h"

namespace Kavo::Features::Lobby {

// Shows between the lobby and a round what wins a bingo there, on a card with a few words.
class BingoPatternTeaserView : public Component {
public:
    static constexpr float AppearDurationSeconds = 0.2f;
    static constexpr float InitialCardScale = 0.65f;
    static constexpr float DisappearSpeedMultiplier = 1.5f;
    static constexpr float TextAppearStartOffsetY = 200;
    static constexpr float TextAppearOvershootOffsetY = 50;

    Curve AppearCurve;  // of the card's scale

    // Plays from the start, even if it is playing already.
    void Play(Room::BingoPatternType type);
    Task<> PlayDisappearAsync(CancellationToken token);

    void OnCreated() override;

private:
    Handle<CanvasGroup> _card;
    Handle<BcsBingoPatternView> _pattern;
    Handle<CanvasGroup> _textsHolder;
    Sequence _sequence;
    float _textsHolderOriginalY = 0;

    BOOST_DESCRIBE_CLASS(BingoPatternTeaserView, (Component), (AppearCurve), (), (_card, _pattern, _textsHolder))
};

}  // namespace Kavo::Features::Lobby
