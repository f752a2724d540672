#include "Kavo/Core/Settings/SettingsService.h"

#include "Kavo/Core/Audio/IAudioService.h"
#include "Kavo/Core/Audio/IBackgroundMusicService.h"
#include "Kavo/Core/DataProvider/IDataProvider.h"
#include "Kavo/Core/Vibration/IVibrationSystem.h"

namespace Kavo::Core {

static constexpr std::string_view SettingsDataKey = "SettingsData";

SettingsService::SettingsService(Ref<IDataProvider> dataProvider, Ref<ISoundService> soundService,
                                 Ref<IVoiceService> voiceService, Ref<IBackgroundMusicService> backgroundMusicService,
                                 Ref<IAmbientService> ambientService, Ref<IVibrationSystem> vibrationSystem)
    : _dataProvider(std::move(dataProvider)),
      _soundService(std::move(soundService)),
      _voiceService(std::move(voiceService)),
      _backgroundMusicService(std::move(backgroundMusicService)),
      _ambientService(std::move(ambientService)),
      _vibrationSystem(std::move(vibrationSystem)) {}

void SettingsService::Initialize() {
    ApplySettings(_dataProvider->Get<SettingsData>(SettingsDataKey));
}

void SettingsService::ApplySettings(const SettingsData& settings) {
    _soundService->SetMuted(!settings.IsSoundsEnabled);
    _voiceService->SetMuted(!settings.IsVoiceEnabled);
    _backgroundMusicService->SetMuted(!settings.IsMusicEnabled);
    _ambientService->SetMuted(!settings.IsAmbientEnabled);
    _vibrationSystem->SetEnabled(settings.IsHapticsEnabled);
    _settings = settings;
    _dataProvider->Set(SettingsDataKey, _settings);
}

}  // namespace Kavo::Core
