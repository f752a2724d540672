#pragma once

#include <array>
#include <functional>
#include <vector>

#include "Base/Cancellation.h"
#include "Base/Object.h"
#include "Base/Subscription.h"
#include "Base/Task.h"

namespace Engine {

using namespace Base;

// If a frame falls short of an end by less than this many seconds, it still reaches it.
inline constexpr double Forgiven = 0.0001;

// Something that moves with the frames.
class Animated {
public:
    virtual ~Animated() = default;
    // Called once a frame, in Stage::Animate, until it answers false.
    virtual bool Animate() = 0;
    // Called while objects of the scene are being destroyed: end what acts on them. Complete waits through
    // Animations::Complete(), which resumes no coroutine before the objects are gone.
    virtual void EndWithObjects() {}
    // Called when the scene itself is gone: cancel all waits and release what callbacks hold.
    virtual void Abandon() {}
};

// The order within the stage: a playing clip writes after the tweens, so it wins.
enum class AnimationRank : std::uint8_t { Tween, Clip, State, Particles, Wait };

// A part of the scene that holds what moves in it. What stands still costs nothing.
class Animations final : public Object {
public:
    ~Animations() override;
    static Animations& Current();

    // Added before or during its rank's turn, it is still called in this frame.
    void Add(AnimationRank rank, Ref<Animated> animated);
    // Returns a copy of the list as it is now.
    std::vector<Ref<Animated>> All(AnimationRank rank) const { return _lists[static_cast<std::size_t>(rank)]; }

    // Ends when the condition holds. Checks it once a frame, after everything has moved, from the next frame on.
    static Task<> Until(std::function<bool()> condition, CancellationToken token);

    // Completes at once, or when the objects that are being destroyed are gone.
    void Complete(CompletionSource<> source);

    void Created() override;

private:
    void Run();
    void OnEnding();
    void OnGone();

    std::array<std::vector<Ref<Animated>>, 5> _lists;
    std::vector<CompletionSource<>> _held;
    bool _isHolding = false;
    std::vector<Subscription> _subscriptions;
};

}  // namespace Engine
