#pragma once

#include "Engine/Animation/StateAnimator.h"

namespace Kavo::Bingo::Round {

// The film around a new player's first round, in four parts. The last one follows the round. During the round the film
// lies behind the cards.
class IFtueCinematicService {
public:
    virtual ~IFtueCinematicService() = default;
    virtual Task<> LoadAsync(CancellationToken token) = 0;
    // Plays the first part of the film. At some point in it, WaitForOpenPopupAsync() ends.
    virtual Task<> PlayStep1Async(CancellationToken token) = 0;
    virtual Task<> WaitForOpenPopupAsync(CancellationToken token) = 0;
    virtual void PlayStep2() = 0;
    // Sends the greeting away and moves to where the round takes place.
    virtual void PlayStep3() = 0;
    virtual Task<> WaitForStartRoundAsync(CancellationToken token) = 0;
    virtual Task<> PlayStep4Async(CancellationToken token) = 0;
    // The third part of the film moves the greeting by this animator's triggers.
    virtual void BindGreetingAnimator(Handle<StateAnimator> animator) = 0;
    // Call it once nobody sees the film any more.
    virtual void Hide() = 0;
};

}  // namespace Kavo::Bingo::Round
