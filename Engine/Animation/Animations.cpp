/*
 * Moves everything registered in a scene once a frame, list by list in rank order, and drops what
 * answers false. Waits for a condition are animations too, in the last rank, so they ask after the
 * others have moved. While the scene's objects are being destroyed, completions are held back, and
 * they are let go together once the objects are gone.
 */
#include "Engine/Animation/Animations.h"

#include "Engine/Frames/FrameLoop.h"
#include "Engine/Scene/Scene.h"

namespace Engine {

namespace {

class Wait final : public Animated {
public:
    explicit Wait(std::function<bool()> condition) : _condition(std::move(condition)) {}

    bool Animate() override {
        if (Source.IsFinished()) {
            return false;
        }
        try {
            // A wait made in frame 7 asks its condition from frame 8 on, even if Run() still
            // reaches it in frame 7.
            if (FrameClockOfProcess().FrameNumber() == _start || !_condition()) {
                return true;
            }
        } catch (...) {
            // An exception of the condition ends the wait and is handed to whoever awaits it.
            Source.TryFail(std::current_exception());
            return false;
        }
        Source.TryComplete();
        return false;
    }

    void Abandon() override { Source.TryCancel(); }

    CompletionSource<> Source;

private:
    std::function<bool()> _condition;
    std::uint64_t _start = FrameClockOfProcess().FrameNumber();
};

}  // namespace

Animations::~Animations() {
    for (auto& list : _lists) {
        for (const auto& animated : std::exchange(list, {})) {
            animated->Abandon();
        }
    }
}

Animations& Animations::Current() {
    return Scene::Current().Part<Animations>();
}

void Animations::Created() {
    _subscriptions.push_back(FrameLoop::Current().Add(Stage::Animate, this, &Animations::Run));
    _subscriptions.push_back(Scene::Current().Ending.Subscribe(this, &Animations::OnEnding));
    _subscriptions.push_back(Scene::Current().Gone.Subscribe(this, &Animations::OnGone));
}

void Animations::Add(AnimationRank rank, Ref<Animated> animated) {
    _lists[static_cast<std::size_t>(rank)].push_back(std::move(animated));
}

void Animations::Run() {
    for (auto& list : _lists) {
        std::size_t kept = 0;
        // Loops by index, because an Animate() may add to the list.
        for (std::size_t index = 0; index < list.size(); ++index) {
            // The copy keeps the animation alive and reachable if an Add() makes the list move its
            // elements.
            auto animated = list[index];
            bool goesOn = true;
            RunReporting([&] { goesOn = animated->Animate(); });
            if (goesOn) {
                // Packs the survivors to the front in their order: if B of A, B, C ends, the list
                // becomes A, C, B with two kept.
                std::swap(list[kept++], list[index]);
            }
        }
        // Releases the ended animations only after the list is in order again, as their destructors may change it.
        std::vector<Ref<Animated>> gone(list.begin() + static_cast<std::ptrdiff_t>(kept), list.end());
        list.resize(kept);
    }
}

Task<> Animations::Until(std::function<bool()> condition, CancellationToken token) {
    token.ThrowIfCancelled();
    auto wait = std::make_shared<Wait>(std::move(condition));
    Current().Add(AnimationRank::Wait, wait);
    auto cancelling = token.Register([wait] { wait->Source.TryCancel(); });
    co_await wait->Source.Task();
}

void Animations::Complete(CompletionSource<> source) {
    if (_isHolding) {
        _held.push_back(std::move(source));
    } else {
        source.TryComplete();
    }
}

void Animations::OnEnding() {
    _isHolding = true;
    for (const auto& list : _lists) {
        // Loops over a copy, because ending an animation may change the list.
        for (const auto& animated : std::vector(list)) {
            animated->EndWithObjects();
        }
    }
}

void Animations::OnGone() {
    // Cleared first, so that a Complete() called by a resumed coroutine finishes at once instead
    // of being held again.
    _isHolding = false;
    for (auto& source : std::exchange(_held, {})) {
        source.TryComplete();
    }
}

}  // namespace Engine
