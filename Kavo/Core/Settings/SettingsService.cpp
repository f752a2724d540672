/*
 * Passes the player's switches on to the sound, voice, music, ambient and vibration services, and
 * stores them. Initialize() and later changes take the same path through ApplySettings().
 */
#include "Kavo/Core/Settings/SettingsService.h"

#include "Kavo/Core/Audio/IAudioService.h"
#include "Kavo/Core/Audio/IBackgroundMusicService.h"
#include "Kavo/Core/Vibration/IVibrationSystem.h"

namespace Kavo::Core {

SettingsService::SettingsService(Ref<IDataProvider> dataProvider, Ref<ISoundService> soundService,
                                 Ref<IVoiceService> voiceService, Ref<IBackgroundMusicService> backgroundMusicService,
                                 Ref<IAmbientService> ambientService, Ref<IVibrationSystem> vibrationSystem)
    : _soundService(std::move(soundService)),
      _voiceService(std::move(voiceService)),
      _backgroundMusicService(std::move(backgroundMusicService)),
      _ambientService(std::move(ambientService)),
      _vibrationSystem(std::move(vibrationSystem)),
      _settings(std::move(dataProvider), "SettingsData") {}

void SettingsService::Initialize() {
    // Also writes the stored switches back, since ApplySettings() ends by storing what it was
    // given.
    ApplySettings(_settings.Get());
}

// Sets each service on each call, without comparing old and new. The audio services take "muted",
// the opposite of the switch, while vibration takes the switch as it is. Storing comes last, after
// the services have been told.
void SettingsService::ApplySettings(const SettingsData& settings) {
    _soundService->SetMuted(!settings.IsSoundsEnabled);
    _voiceService->SetMuted(!settings.IsVoiceEnabled);
    _backgroundMusicService->SetMuted(!settings.IsMusicEnabled);
    _ambientService->SetMuted(!settings.IsAmbientEnabled);
    _vibrationSystem->SetEnabled(settings.IsHapticsEnabled);
    _settings.Set(settings);
}

}  // namespace Kavo::Core
