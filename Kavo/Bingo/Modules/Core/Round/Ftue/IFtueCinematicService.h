#pragma once

#include "Engine/Animation/StateAnimator.h"

namespace Kavo::Bingo::Round {

// The film around a new player's first round, in four parts: the last one follows the round.
class IFtueCinematicService {
public:
    virtual ~IFtueCinematicService() = default;
    virtual std::vector<Handle<SceneObject>> PrewarmObjects() const = 0;
    virtual Task<> LoadAsync(CancellationToken token) = 0;
    virtual Task<> PlayStep1Async(CancellationToken token) = 0;
    virtual void PlayStep2() = 0;
    virtual void PlayStep3() = 0;
    virtual Task<> PlayStep4Async(CancellationToken token) = 0;
    // The third part moves the greeting.
    virtual void BindGreetingAnimator(Handle<StateAnimator> animator) = 0;
};

}  // namespace Kavo::Bingo::Round
