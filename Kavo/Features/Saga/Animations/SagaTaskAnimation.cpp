/*
 * Turns a bought item's list of object names into live handles, then plays how those objects
 * appear or make way. Bind() comes first: it fills the entries, extras and camera and measures the
 * bounds. Measuring leaves the items in their active state, so a state has to be set afterwards.
 * SetInitialState(), SetPurchasable() and SetPurchasedAndCompleted() jump to a state at once;
 * PlayAsync() and UnlockAsync() animate.
 */
#include "Kavo/Features/Saga/Animations/SagaTaskAnimation.h"

namespace Kavo::Features::Saga {

void SagaTaskAnimation::Bind(const SceneObject& scene, Vector3 cameraPosition) {
    // A copy, so that the default entry added for an empty list doesn't end up in the Animations
    // field.
    auto entries = Animations;
    if (entries.empty()) {
        entries.push_back({.Item = Id});
    }
    _entries.clear();
    for (std::size_t i = 0; i < entries.size(); i++) {
        // With four entries the shares are 0, 0.25, 0.5 and 0.75, so the curve isn't read at 1.
        // Entries whose object is missing still count.
        const auto share = static_cast<float>(i) / static_cast<float>(entries.size());
        const auto delay = UseCurveForItemsDelay ? CurveForItemsDelay.At(share) * MainItemsDelay : entries[i].Delay;
        if (const auto object = scene.Find(entries[i].Item)) {
            if (const auto item = object->Get<SagaItemAnimation>()) {
                _entries.push_back({entries[i], item, delay});
            }
        }
    }
    _extras.clear();
    for (const auto& name : Extras) {
        if (const auto object = scene.Find(name)) {
            _extras.push_back(object);
        }
    }
    const auto camera = Camera.empty() ? nullptr : scene.Find(Camera);
    _camera = camera ? camera->Get<Engine::Camera>() : nullptr;
    PrecalculateBounds(cameraPosition);
}

void SagaTaskAnimation::PrecalculateBounds(Vector3 cameraPosition) {
    _bounds.clear();
    for (const auto& entry : _entries) {
        entry.Item->ResetToDefault(true);
        _bounds.emplace_back(entry.Item->Owner());
    }
    _boundsCenter = CalculateBoundsPivot(_bounds, cameraPosition, CloserToCameraBoundsWeightFactor);
}

void SagaTaskAnimation::SetStates(bool areShowItemsActive,
                                  const std::function<bool(const SagaItemAnimation&)>& isHideItemActive) {
    for (const auto& entry : _entries) {
        if (entry.Item) {
            entry.Item->ResetToDefault(entry.Data.Action == SagaAnimationAction::Show ? areShowItemsActive
                                                                                      : isHideItemActive(*entry.Item));
        }
    }
}

void SagaTaskAnimation::SetExtras(bool areActive) {
    for (const auto& extra : _extras) {
        if (extra) {
            extra->SetActive(areActive);
        }
    }
}

void SagaTaskAnimation::SetInitialState() {
    SetStates(false, [this](const auto& item) { return IsVisibleOnStart || item.Purchased; });
    SetExtras(false);
}

void SagaTaskAnimation::SetPurchasable() {
    SetStates(false, [](const auto&) { return true; });
    SetExtras(false);
}

void SagaTaskAnimation::SetPurchasedFlag(bool isPurchased) {
    for (const auto& entry : _entries) {
        if (entry.Item) {
            entry.Item->Purchased = isPurchased;
        }
    }
}

void SagaTaskAnimation::SetPurchasedAndCompleted() {
    SetPurchasedFlag(true);
    SetStates(true, [](const auto&) { return false; });
    SetExtras(true);
}

Task<> SagaTaskAnimation::PlayAsync(CancellationToken token) {
    SetPurchasedFlag(true);
    // The static coroutine takes the lists by value, so it keeps its own copies while it waits,
    // even if Bind() runs again or this object goes away.
    return PlayAsync(_entries, _extras, std::move(token));
}

Task<> SagaTaskAnimation::PlayAsync(std::vector<Entry> entries, std::vector<Handle<SceneObject>> extras,
                                    CancellationToken token) {
    std::vector<Task<>> running;
    for (const auto& entry : entries) {
        // Delays add up: 0, 0.5 and 0.5 begin at 0, 0.5 and 1 second, as long as no entry says
        // Wait.
        if (entry.Delay > 0) {
            co_await Quietly(Delay(entry.Delay, token));
        }
        if (token.IsCancelled()) {
            co_return;
        }
        if (entry.Item) {
            running.push_back(entry.Data.Action == SagaAnimationAction::Show ? entry.Item->ShowAsync(token)
                                                                             : entry.Item->HideAsync(token));
        }
        if (entry.Data.Wait) {
            // The list is emptied for the entries that follow. With A, B (Wait) and C, A and B
            // overlap, and C begins when both are over.
            co_await WhenAll(std::exchange(running, {}));
        }
    }
    co_await WhenAll(std::move(running));
    for (const auto& extra : extras) {
        if (extra && !token.IsCancelled()) {
            extra->SetActive(true);
        }
    }
}

Task<> SagaTaskAnimation::UnlockAsync(CancellationToken token) {
    return UnlockAsync(_entries, std::move(token));
}

Task<> SagaTaskAnimation::UnlockAsync(std::vector<Entry> entries, CancellationToken token) {
    constexpr double IntervalSeconds = 0.1;
    std::vector<Task<>> running;
    for (const auto& entry : entries) {
        // Things that are already visible are left alone. The entries' own Delay and Wait play no
        // part here: three hidden things begin after about 0.1, 0.2 and 0.3 seconds.
        if (entry.Data.Action == SagaAnimationAction::Hide && entry.Item && !entry.Item->Purchased &&
            !entry.Item->Owner().IsActiveSelf()) {
            co_await Delay(IntervalSeconds, token);
            running.push_back(entry.Item->UnlockAsync(token));
        }
    }
    co_await WhenAll(std::move(running));
}

Vector3 CalculateBoundsPivot(const std::vector<Bounds>& bounds, Vector3 cameraPosition, float closerWeight) {
    if (bounds.empty()) {
        return {};
    }
    std::vector<float> distances;
    std::ranges::transform(bounds, std::back_inserter(distances),
                           [&](const Bounds& box) { return (box.Centre() - cameraPosition).Length(); });
    const auto [nearest, farthest] = std::ranges::minmax(distances);
    // Boxes at practically the same distance would mean dividing by almost nothing. With 1, their
    // shares are all about 0, so they weigh alike.
    const auto range = farthest - nearest < 0.0001f ? 1 : farthest - nearest;
    const auto weight = std::clamp(closerWeight, 0.0f, 1.0f);
    Vector3 sum;
    float total = 0;
    for (std::size_t i = 0; i < bounds.size(); i++) {
        const auto share = (distances[i] - nearest) / range;
        // Blends the share with its opposite. At distances 10 and 20 and a weight of 0.25, the
        // near box gets 0.25 and the far one 0.75. A single box has share 0 and would vanish at
        // weight 0, so it gets 1.
        const auto own = bounds.size() == 1 ? 1 : share + (1 - 2 * share) * weight;
        sum += own * bounds[i].Centre();
        total += own;
    }
    return total > 0 ? sum / total : Vector3();
}

}  // namespace Kavo::Features::Saga
