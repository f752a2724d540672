#pragma once

#include "Engine/Animation/ClipPlayer.h"

namespace Kavo::Features::Lobby {

// The daughter, a character of the game, comes and points at a pattern that is new. The clip that presents the pattern
// calls PlayReactionAnimation().
class BcsDaughterPatternPointerView : public Component {
public:
    void PlayReactionAnimation();
    void Hide();

private:
    Task<> PlayAsync(CancellationToken token);

    Handle<ClipPlayer> _animation;

    BOOST_DESCRIBE_CLASS(BcsDaughterPatternPointerView, (Component), (PlayReactionAnimation), (), (_animation))
};

}  // namespace Kavo::Features::Lobby
