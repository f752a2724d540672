#include "Kavo/Core/Vibration/HapticController.h"

#include "Engine/Host/Vibrator.h"

namespace Kavo::Core {

namespace {

struct Pulse {
    int Milliseconds;
    int Amplitude;
    int MillisecondsAtOneStrength;
};

// Indexed by VibrationType.
constexpr Pulse pulses[] = {{30, 5, 30}, {20, 10, 35}, {25, 40, 41}, {30, 100, 49}, {10, 80, 38}};

struct Motor {
    struct Last {
        std::uint64_t Frame;
        double QuietUntil;  // in real time
    };
    bool CanVibrate;
    bool HasAmplitude;
    std::optional<Last> Previous;
};
std::optional<Motor> motor;

// The product is cut, not rounded; if it is no number, it counts as 1.
int Scaled(int value, float intensity, int maximum) {
    double product = static_cast<double>(value) * intensity;
    return std::isfinite(product) ? static_cast<int>(std::clamp(product, 1.0, static_cast<double>(maximum))) : 1;
}

}  // namespace

void HapticController::Initialize() {
    auto& vibrator = Vibrator::Current();
    motor = Motor{vibrator.CanVibrate, vibrator.HasAmplitude, std::nullopt};
}

void HapticController::Shutdown() {
    motor.reset();
}

void HapticController::PerformHaptic(VibrationRequest request) {
    auto kind = static_cast<std::size_t>(request.Type);
    if (!motor || !IsEnabled || !motor->CanVibrate || kind >= std::size(pulses)) {
        return;
    }
    auto& clock = FrameClockOfProcess();
    if (motor->Previous &&
        (clock.Real() <= motor->Previous->QuietUntil || clock.FrameNumber() == motor->Previous->Frame)) {
        return;
    }
    const auto& pulse = pulses[kind];
    int milliseconds =
        motor->HasAmplitude ? pulse.Milliseconds : Scaled(pulse.MillisecondsAtOneStrength, request.Intensity, 10000);
    int amplitude = motor->HasAmplitude ? Scaled(pulse.Amplitude, request.Intensity, 255) : 1;
    Vibrator::Current().Pulse(milliseconds, amplitude);
    // A motor of one strength runs on for longer.
    int rest = motor->HasAmplitude ? 5 : 30;
    motor->Previous = {clock.FrameNumber(), clock.Real() + (milliseconds + rest) / 1000.0};
}

}  // namespace Kavo::Core
