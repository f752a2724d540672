#pragma once

#include "Engine/Animation/StateAnimator.h"

namespace Kavo::Bingo::Round {

// The film around a new player's first round, in four parts: the last one follows the round. It is what lies behind the
// cards, too.
class IFtueCinematicService {
public:
    virtual ~IFtueCinematicService() = default;
    virtual Task<> LoadAsync(CancellationToken token) = 0;
    // Calls for the greeting on the way, and goes on.
    virtual Task<> PlayStep1Async(CancellationToken token) = 0;
    virtual Task<> WaitForOpenPopupAsync(CancellationToken token) = 0;
    virtual void PlayStep2() = 0;
    // Sends the greeting away and goes to where the round takes place.
    virtual void PlayStep3() = 0;
    virtual Task<> WaitForStartRoundAsync(CancellationToken token) = 0;
    virtual Task<> PlayStep4Async(CancellationToken token) = 0;
    // Its triggers are those of the third part.
    virtual void BindGreetingAnimator(Handle<StateAnimator> animator) = 0;
    // Once nobody sees it any more.
    virtual void Hide() = 0;
};

}  // namespace Kavo::Bingo::Round
