#pragma once

#include "Kavo/Core/Settings/ISettingsService.h"

namespace Kavo::Core {

class IAmbientService;
class IBackgroundMusicService;
class IDataProvider;
class ISoundService;
class IVibrationSystem;
class IVoiceService;

class SettingsService : public Object, public ISettingsService {
public:
    SettingsService(Ref<IDataProvider> dataProvider, Ref<ISoundService> soundService, Ref<IVoiceService> voiceService,
                    Ref<IBackgroundMusicService> backgroundMusicService, Ref<IAmbientService> ambientService,
                    Ref<IVibrationSystem> vibrationSystem);

    void Initialize() override;
    const SettingsData& GetActiveSettings() const override { return _settings; }
    void ApplySettings(const SettingsData& settings) override;

private:
    Ref<IDataProvider> _dataProvider;
    Ref<ISoundService> _soundService;
    Ref<IVoiceService> _voiceService;
    Ref<IBackgroundMusicService> _backgroundMusicService;
    Ref<IAmbientService> _ambientService;
    Ref<IVibrationSystem> _vibrationSystem;
    SettingsData _settings;
};

}  // namespace Kavo::Core
