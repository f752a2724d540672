#pragma once

#include <cstdint>

#include <boost/describe.hpp>

namespace Kavo::Core {

// The kinds of pulses. Settings and clips hold the numbers.
enum class VibrationType : std::uint8_t { Soft, Light, Medium, Hard, Rigid };
BOOST_DESCRIBE_ENUM(VibrationType, Soft, Light, Medium, Hard, Rigid)

// vibration->Vibrate(VibrationRequest::Medium().WithIntensity(0.5f));
struct VibrationRequest {
    VibrationType Type = VibrationType::Soft;
    float Intensity = 1;  // multiplies the strength, or the length where the device knows only one strength

    VibrationRequest WithIntensity(float intensity) const { return {Type, intensity}; }

    static VibrationRequest Soft() { return {VibrationType::Soft}; }
    static VibrationRequest Light() { return {VibrationType::Light}; }
    static VibrationRequest Medium() { return {VibrationType::Medium}; }
    static VibrationRequest Hard() { return {VibrationType::Hard}; }
    static VibrationRequest Rigid() { return {VibrationType::Rigid}; }
    static VibrationRequest RegularButton() { return Soft(); }
};
BOOST_DESCRIBE_STRUCT(VibrationRequest, (), (Type, Intensity))

}  // namespace Kavo::Core
