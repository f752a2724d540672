/*
 * Sets up audio in two steps: one registers the catalogue and sets the mixer's levels from the
 * settings, the other registers the four services as singletons behind their interfaces. The
 * services take the catalogue in their constructors, so the container that makes them must be able
 * to reach what the first step registers.
 */
#include "Kavo/Core/Audio/AudioInstaller.h"

#include "Engine/Audio/AudioMixer.h"

#include "Kavo/Core/Audio/AudioMixerConfig.h"
#include "Kavo/Core/Audio/AudioService.h"
#include "Kavo/Core/Audio/BackgroundMusicService.h"

namespace Kavo::Core {

void AudioSettingsInstaller::Install(ContainerBuilder& builder) {
    builder.RegisterInstance(Make<AudioCatalog>(Assets::Load<AudioCues>("Settings/AudioCatalog"))).As<IAudioCatalog>();
    const auto levels = Assets::Load<AudioMixerConfig>("Settings/AudioMixerConfig");
    // The levels go straight to the current mixer and not into the container.
    auto& mixer = AudioMixer::Current();
    mixer.SetLevel(AudioOutput::BackgroundMusic, levels->BackgroundMusic);
    mixer.SetLevel(AudioOutput::SoundEffects, levels->SoundEffects);
    mixer.SetLevel(AudioOutput::Voices, levels->Voices);
    mixer.SetLevel(AudioOutput::Ambient, levels->Ambient);
}

void AudioInstaller::Install(ContainerBuilder& builder) {
    builder.Register<SoundService>(Lifetime::Singleton).As<ISoundService>();
    builder.Register<VoiceService>(Lifetime::Singleton).As<IVoiceService>();
    builder.Register<BackgroundMusicService>(Lifetime::Singleton).As<IBackgroundMusicService>();
    builder.Register<AmbientService>(Lifetime::Singleton).As<IAmbientService>();
}

}  // namespace Kavo::Core
