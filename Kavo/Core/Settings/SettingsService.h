/*
 * Declares the service that holds the player's switches in one stored value and forwards them to
 * the audio and vibration services.
 */
#pragma once

#include "Kavo/Core/DataProvider/StoredValue.h"
#include "Kavo/Core/Settings/ISettingsService.h"

namespace Kavo::Core {

// Declared, not included: the members are just references to these types, so users of this header
// don't depend on the audio and vibration headers.
class IAmbientService;
class IBackgroundMusicService;
class ISoundService;
class IVibrationSystem;
class IVoiceService;

class SettingsService : public Object, public ISettingsService {
public:
    SettingsService(Ref<IDataProvider> dataProvider, Ref<ISoundService> soundService, Ref<IVoiceService> voiceService,
                    Ref<IBackgroundMusicService> backgroundMusicService, Ref<IAmbientService> ambientService,
                    Ref<IVibrationSystem> vibrationSystem);

    void Initialize() override;
    // Reads the same stored value that ApplySettings() writes, so there is no second copy to keep
    // in step.
    const SettingsData& GetActiveSettings() const override { return _settings.Get(); }
    void ApplySettings(const SettingsData& settings) override;

private:
    Ref<ISoundService> _soundService;
    Ref<IVoiceService> _voiceService;
    Ref<IBackgroundMusicService> _backgroundMusicService;
    Ref<IAmbientService> _ambientService;
    Ref<IVibrationSystem> _vibrationSystem;
    // The game applies the settings as it starts, which must not fail with the disk.
    StoredValue<SettingsData> _settings;
};

}  // namespace Kavo::Core
