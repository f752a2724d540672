#pragma once

#include "Engine/Math.h"

namespace Kavo::Bingo::Path {

// A character that walks on a card.
class IPathCharacterView {
public:
    virtual ~IPathCharacterView() = default;
    virtual void SetWorldPosition(Vector3 position) = 0;
    // Walks from the first position to the last, step by step. If cancelled, the character stays where it is.
    virtual Task<> MoveAsync(std::vector<Vector3> positions, CancellationToken token) = 0;
    virtual Task<> HideAsync(CancellationToken token) = 0;
};

// What the characters want to reach.
class IPathTargetView {
public:
    virtual ~IPathTargetView() = default;
    virtual void SetWorldPosition(Vector3 position) = 0;
    // Also played when the target disappears without having been reached.
    virtual Task<> PlayCollectAnimationAsync(CancellationToken token) = 0;
};

}  // namespace Kavo::Bingo::Path
