#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/UI/Canvas.h"
#include "Kavo/Core/A2BAnimation/A2BPreset.h"

namespace Kavo::Core {

class A2BException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "A2BException"; }
};

// Thrown when a flight starts without something that it needs, such as a canvas or a duration.
class A2BParametersValidationException : public A2BException {
public:
    using A2BException::A2BException;
    const char* TypeName() const noexcept override { return "A2BParametersValidationException"; }
};

// The base of flights from A to B: it sends the items off, moves them and reports the end. Positions are those of the
// canvas that the flight goes over. A flight can't be played again before it has ended.
class A2BFlight : public Object {
public:
    // Ends when all items have arrived. When cancelled it ends normally, too; OnCancelled() or the token tells. Throws
    // if an item or a callback failed.
    virtual Task<> PlayAsync(CancellationToken token = {});

    // Also changes items that fly already. Throws an ArgumentError unless `value` is above 0.
    void SetSpeedMultiplier(float value);
    float SpeedMultiplier() const { return _speedMultiplier; }

    // Adds an action for the end of the flight, however that comes. Actions run in the order of adding.
    void AddCompletion(std::function<void()> action) { _onSequenceCompleted.push_back(std::move(action)); }

protected:
    // Where a flight starts or ends: a point, a rectangle of the interface, or something that a camera sees.
    struct Endpoint {
        Vector2 Position;
        Handle<RectTransform> Target = {};
        bool IsInWorld = false;
        bool IsLive = false;       // whether items follow the target while they fly
        Handle<Camera> Seen = {};  // the camera that sees the target, set when the flight starts
    };

    // Derived classes make the items, place them and hide them. This class destroys each item, however its flight ends.
    virtual void ValidateSpecificFields() const = 0;
    virtual Handle<SceneObject> InstantiateFlyingObject() = 0;
    virtual void InitializeFlyingObject(SceneObject& item, Vector2 start) = 0;
    virtual void UpdateFlyingObjectPosition(SceneObject& item, Vector2 position) = 0;
    virtual void HideFlyingObject(SceneObject& item) = 0;
    virtual void OnItemSpawned(int index, SceneObject& item) = 0;
    virtual Task<> OnItemArrivedAsync(int index, Handle<SceneObject> item) = 0;
    virtual float ModelScale() const { return 1; }
    virtual bool ShouldRotate() const { return true; }

    Handle<Canvas> _canvas;
    Handle<Camera> _worldCamera;
    A2BPreset _settings;
    Ref<const IFlightPattern> _flightPattern;  // if set, used instead of the pattern in the settings
    Endpoint _start;
    Endpoint _end;
    std::function<void()> _onSequenceStarted;
    std::vector<std::function<void()>> _onSequenceCompleted;
    std::function<Task<>(CancellationToken)> _onSequenceCompletedAsync;
    std::vector<std::function<void()>> _onCancelled;

private:
    void Validate();
    // The endpoint's present position. If its target is gone, the one that it had when the flight started.
    Vector2 Locate(const Endpoint& endpoint) const;
    Task<> FlyAllAsync(CancellationToken token);
    Task<> FlyObjectAsync(int index, CancellationToken token);
    Task<> AnimateObjectAsync(int index, Handle<SceneObject> item, CancellationToken token);
    Task<> AnimatePathAsync(Handle<SceneObject> item, Vector2 start, Vector2 end, std::uint64_t seed,
                            CancellationToken token);
    // Starts the tween at the speed of the flight.
    Task<> AnimateAsync(Tween tween, const Curve& curve, CancellationToken token);

    Ref<const IFlightPattern> _pattern;
    float _speedMultiplier = 1;
    std::vector<Tween> _activeTweens;
    Random _random;
};

// Lets callers set up a flight: every setter returns the animation itself, and a later call replaces an earlier one.
// Settings without a setter come from the preset.
template <class TAnimation, class TFlyingObject>
class A2BAnimationBase : public A2BFlight {
public:
    using ItemCallback = std::function<void(int index, Handle<TFlyingObject> item)>;

    TAnimation& WithCanvas(Handle<Canvas> canvas) { return Set(_canvas, std::move(canvas)); }
    // Replaces all settings; calls after it change single ones.
    TAnimation& WithPreset(const Ref<const A2BPreset>& preset) {
        if (!preset) {
            throw ArgumentError("preset", "A flight needs one.");
        }
        return Set(_settings, *preset);
    }
    TAnimation& WithAmount(int amount) { return Set(_settings.Amount, amount); }
    TAnimation& WithDuration(float seconds) { return Set(_settings.Duration, seconds); }
    TAnimation& WithSpawnDelay(float milliseconds) { return Set(_settings.SpawnDelayMs, milliseconds); }
    TAnimation& WithSpawnDelayVariation(float share) { return Set(_settings.SpawnDelayVariation, share); }
    TAnimation& WithStartVariation(float distance) { return Set(_settings.StartVariation, distance); }
    TAnimation& WithEndVariation(float distance) { return Set(_settings.EndVariation, distance); }
    TAnimation& WithFlightPattern(Ref<const IFlightPattern> pattern) { return Set(_flightPattern, std::move(pattern)); }
    TAnimation& WithSpeedMultiplier(float value) {
        SetSpeedMultiplier(value);
        return static_cast<TAnimation&>(*this);
    }

    TAnimation& WithStartPosition(Vector2 position) { return Set(_start, {position}); }
    TAnimation& WithStartRectTransform(Handle<RectTransform> rect) { return Set(_start, {{}, std::move(rect)}); }
    TAnimation& WithStartWorldTransform(Handle<RectTransform> target) {
        return Set(_start, {{}, std::move(target), true});
    }
    TAnimation& WithEndPosition(Vector2 position) { return Set(_end, {position}); }
    // With `isLive`, items follow the target. If it is destroyed, they fly to where it was when the flight started.
    TAnimation& WithEndRectTransform(Handle<RectTransform> rect, bool isLive) {
        return Set(_end, {{}, std::move(rect), false, isLive});
    }
    TAnimation& WithEndWorldTransform(Handle<RectTransform> target, bool isLive) {
        return Set(_end, {{}, std::move(target), true, isLive});
    }
    // The camera that sees the targets of the two WorldTransform setters.
    TAnimation& WithWorldCamera(Handle<Camera> camera) { return Set(_worldCamera, std::move(camera)); }

    TAnimation& OnSequenceStarted(std::function<void()> action) { return Set(_onSequenceStarted, std::move(action)); }
    // OnSequenceCompleted() and OnCancelled() keep the actions that were added before.
    TAnimation& OnSequenceCompleted(std::function<void()> action) {
        AddCompletion(std::move(action));
        return static_cast<TAnimation&>(*this);
    }
    TAnimation& OnCancelled(std::function<void()> action) {
        _onCancelled.push_back(std::move(action));
        return static_cast<TAnimation&>(*this);
    }
    TAnimation& OnSequenceCompletedAsync(std::function<Task<>(CancellationToken)> action) {
        return Set(_onSequenceCompletedAsync, std::move(action));
    }
    TAnimation& OnObjectSpawned(ItemCallback callback) { return Set(_onObjectSpawned, std::move(callback)); }
    TAnimation& OnObjectArrived(ItemCallback callback) { return Set(_onObjectArrived, std::move(callback)); }
    // The item is hidden before the callback, and destroyed when the callback's task has ended.
    TAnimation& OnObjectArrivedAsync(std::function<Task<>(int index, Handle<TFlyingObject> item)> callback) {
        return Set(_onObjectArrivedAsync, std::move(callback));
    }

protected:
    template <class T>
    TAnimation& Set(T& setting, std::type_identity_t<T> value) {
        setting = std::move(value);
        return static_cast<TAnimation&>(*this);
    }

private:
    void OnItemSpawned(int index, SceneObject& item) final {
        if (_onObjectSpawned) {
            _onObjectSpawned(index, item.Get<TFlyingObject>());
        }
    }
    Task<> OnItemArrivedAsync(int index, Handle<SceneObject> item) final {
        auto flown = item->template Get<TFlyingObject>();
        if (_onObjectArrived) {
            _onObjectArrived(index, flown);
        }
        return _onObjectArrivedAsync ? _onObjectArrivedAsync(index, flown) : ReadyTask();
    }

    ItemCallback _onObjectSpawned;
    ItemCallback _onObjectArrived;
    std::function<Task<>(int index, Handle<TFlyingObject> item)> _onObjectArrivedAsync;
};

}  // namespace Kavo::Core
