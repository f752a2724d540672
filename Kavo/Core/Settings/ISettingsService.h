#pragma once

namespace Kavo::Core {

// The player's switches.
struct SettingsData {
    bool IsSoundsEnabled = true;
    bool IsVoiceEnabled = true;
    bool IsMusicEnabled = true;
    bool IsAmbientEnabled = true;
    bool IsHapticsEnabled = true;
};
BOOST_DESCRIBE_STRUCT(SettingsData, (),
                      (IsSoundsEnabled, IsVoiceEnabled, IsMusicEnabled, IsAmbientEnabled, IsHapticsEnabled))

// One of the player's switches, by its name in analytics.
struct SettingsSwitch {
    const char* Name;
    bool SettingsData::* Value;
};

// Applies the player's switches to sound and vibration, and remembers them on this device.
class ISettingsService {
public:
    virtual ~ISettingsService() = default;

    // Applies the stored switches. Call this once, at the start.
    virtual void Initialize() = 0;
    // To change a switch, change a copy and apply it.
    virtual const SettingsData& GetActiveSettings() const = 0;
    virtual void ApplySettings(const SettingsData& settings) = 0;
};

}  // namespace Kavo::Core
