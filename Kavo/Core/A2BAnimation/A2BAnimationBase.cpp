#include "Kavo/Core/A2BAnimation/A2BAnimationBase.h"

#include "Engine/Frames/FrameLoop.h"
#include "Engine/UI/Camera.h"

namespace Kavo::Core {

static Ref<const IFlightPattern> CreatePattern(const A2BPreset& settings) {
    switch (settings.FlightPatternType) {
        case FlightPatternType::Quadratic:
            return std::make_shared<QuadraticBezierFlightPattern>(settings.QuadraticBezierControlPoint);
        case FlightPatternType::Cubic:
            return std::make_shared<CubicBezierFlightPattern>(settings.CubicBezierControlPointA,
                                                              settings.CubicBezierControlPointB);
        case FlightPatternType::AnimationCurve:
            return std::make_shared<AnimationCurveFlightPattern>(settings.PathCurveX, settings.PathCurveY);
        default:
            return std::make_shared<LinearFlightPattern>();
    }
}

void A2BFlight::SetSpeedMultiplier(float value) {
    if (!(value > 0)) {
        throw ArgumentError("value", "SpeedMultiplier must be greater than zero.");
    }
    _speedMultiplier = value;
    std::erase_if(_activeTweens, [](const Tween& tween) { return !tween.IsAlive(); });
    for (auto& tween : _activeTweens) {
        tween.TimeScale(value);
    }
}

Task<> A2BFlight::PlayAsync(CancellationToken token) {
    Validate();
    if (_onSequenceStarted) {
        _onSequenceStarted();
    }
    auto flight = co_await Settled(FlyAllAsync(token));
    if (flight.IsCancelled()) {
        for (const auto& action : std::vector(_onCancelled)) {
            action();
        }
    } else if (flight.IsFailed()) {
        ErrorHandler::Report(Errors::A2BAnimation::SequenceFailedError, "A2B sequence failed with exception",
                             flight.Error());
    }
    _activeTweens.clear();
    for (const auto& action : std::vector(_onSequenceCompleted)) {
        action();
    }
    if (_onSequenceCompletedAsync) {
        co_await _onSequenceCompletedAsync(token);
    }
    if (flight.IsFailed()) {
        flight.Rethrow();
    }
}

void A2BFlight::Validate() {
    if (!_canvas) {
        throw A2BParametersValidationException("Canvas is required");
    }
    for (auto* endpoint : {&_start, &_end}) {
        if (endpoint->Target) {
            auto canvas = CanvasOf(endpoint->Target->Owner());
            endpoint->Seen = endpoint->IsInWorld || !canvas ? _worldCamera : canvas->ConversionCamera();
            endpoint->Position = Locate(*endpoint);
        }
    }
    ValidateSpecificFields();
    if (_settings.Amount < 1) {
        throw A2BParametersValidationException("Amount must be greater than 0");
    }
    if (!(_settings.Duration > 0)) {
        throw A2BParametersValidationException("Duration must be greater than 0");
    }
    _pattern = _flightPattern ? _flightPattern : CreatePattern(_settings);
}

Vector2 A2BFlight::Locate(const Endpoint& endpoint) const {
    if (!endpoint.Target) {
        return endpoint.Position;
    }
    const auto onScreen = WorldToScreen(endpoint.Target->Position(), endpoint.Seen);
    return ScreenToLocal(_canvas->OwnTransform(), onScreen, _canvas->ConversionCamera()).value_or(Vector2());
}

Task<> A2BFlight::FlyAllAsync(CancellationToken token) {
    std::vector<Task<>> flights;
    double elapsed = 0;
    double due = 0;
    for (int i = 0; i < _settings.Amount && !token.IsCancelled(); i++) {
        if (i == 0 || _settings.SpawnDelayMs <= 0) {
            co_await NextFrame(Phase::EndOfFrame, token);
        }
        due += CalculateSpawnDelay(_settings, i) / 1000;
        while (elapsed + FrameLoop::Forgiven < due) {
            co_await NextFrame(Phase::EndOfFrame, token);
            elapsed += FrameClockOfProcess().ScaledDelta() * _speedMultiplier;
        }
        flights.push_back(FlyObjectAsync(i, token));
    }
    co_await WhenAllOrFailure(std::move(flights));
}

Task<> A2BFlight::FlyObjectAsync(int index, CancellationToken token) {
    auto item = InstantiateFlyingObject();
    auto flight = co_await Settled(AnimateObjectAsync(index, item, std::move(token)));
    if (flight.IsFailed()) {
        ErrorHandler::Report(Errors::A2BAnimation::FlyingObjectAnimationFailedError,
                             "Failed to animate flying object " + std::to_string(index), flight.Error());
    }
    Destroy(item);
    flight.Rethrow();
}

Task<> A2BFlight::AnimateObjectAsync(int index, Handle<SceneObject> item, CancellationToken token) {
    // Start and end are scattered with one seed: with equal variations, both move by the same offset.
    const auto seed = static_cast<std::uint64_t>(_random.Next(std::numeric_limits<int>::max()));
    const auto start = Scatter(_start.Position, _settings.StartVariation, seed);
    const auto end = Scatter(_end.Position, _settings.EndVariation, seed);
    InitializeFlyingObject(*item, start);
    OnItemSpawned(index, *item);

    std::vector<Task<>> changes;
    changes.push_back(AnimatePathAsync(item, start, end, seed, token));
    if (!NearlyEqual(_settings.StartScale, _settings.EndScale)) {
        changes.push_back(AnimateAsync(Tween::Scale(item, _settings.EndScale * ModelScale(), _settings.Duration),
                                       _settings.ScaleCurve, token));
    }
    if (ShouldRotate() && _settings.StartRotation != _settings.EndRotation) {
        item->OwnTransform().SetLocalEuler(_settings.StartRotation);
        changes.push_back(AnimateAsync(Tween::Rotate(item, _settings.EndRotation, _settings.Duration),
                                       _settings.RotationCurve, token));
    }
    co_await WhenAllOrFailure(std::move(changes));
    HideFlyingObject(*item);
    co_await OnItemArrivedAsync(index, item);
}

Task<> A2BFlight::AnimatePathAsync(Handle<SceneObject> item, Vector2 start, Vector2 end, std::uint64_t seed,
                                   CancellationToken token) {
    const auto target = [&] { return _end.IsLive ? Locate(_end) : end; };
    for (double elapsed = 0; elapsed + FrameLoop::Forgiven < _settings.Duration;) {
        token.ThrowIfCancelled();
        elapsed += FrameClockOfProcess().ScaledDelta() * _speedMultiplier;
        const float time = std::min(static_cast<float>(elapsed) / _settings.Duration, 1.0f);
        const float progress = _settings.EaseCurve.IsEmpty() ? time : _settings.EaseCurve.At(time);
        auto position = _pattern->CalculatePosition(start, target(), progress);
        const float variation = std::sin(Pi * time) * _settings.PathVariation;
        if (variation > 0.01f) {
            position = _pattern->ApplyVariation(position, variation, seed);
        }
        UpdateFlyingObjectPosition(*item, position);
        co_await NextFrame(token);
    }
    UpdateFlyingObjectPosition(*item, target());
}

Task<> A2BFlight::AnimateAsync(Tween tween, const Curve& curve, CancellationToken token) {
    tween.Eased(curve).TimeScale(_speedMultiplier);
    _activeTweens.push_back(tween);
    return tween.Watch(std::move(token));
}

}  // namespace Kavo::Core
