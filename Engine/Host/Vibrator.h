#pragma once

#include <cstdint>
#include <vector>

namespace Engine {

// Stands in for the device's motor, and remembers what it was asked for.
class Vibrator {
public:
    struct Pulsed {
        std::int64_t Milliseconds;
        int Amplitude;  // 1 to 255
        bool operator==(const Pulsed&) const = default;
    };

    static Vibrator& Current();

    bool CanVibrate = true;
    bool HasAmplitude = true;
    void Pulse(std::int64_t milliseconds, int amplitude);
    // Returns the latest pulses, oldest first, and forgets them.
    std::vector<Pulsed> TakePulses();

private:
    std::vector<Pulsed> _pulses;
};

}  // namespace Engine
