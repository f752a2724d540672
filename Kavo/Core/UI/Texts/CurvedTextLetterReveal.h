#pragma once

#include "Engine/Assets/Template.h"

#include "Kavo/Core/UI/Texts/TextEffect.h"

namespace Kavo::Core {

// How a letter comes: it fades in, grows past its size, comes back with a short rebound and may float after that. All
// times are seconds.
struct CurvedTextRevealSettings {
    float LetterStaggerDelay = 0.04f;
    float AlphaFadeDuration = 0.15f;
    float ScaleUpDuration = 0.12f;
    float ScaleDownDuration = 0.1f;
    float StartScale = 0.75f;
    float PeakScale = 1.2f;
    float EndScale = 1;
    float ReboundDuration = 0.08f;
    float ReboundScale = 1.05f;
    float LevitateAmplitude = 0;  // canvas units
    float LevitateFrequencyHz = 1;
    Template<> SettleParticlesPrefab;
    float SettleParticlesFallbackLifetimeSeconds = 2.5f;  // of an effect without particles
    float SettleParticlesOffset = 0;                      // downwards from the letter's baseline
    float ParticlesTriggerProgress = 1;                   // the share of the growth after which the particles start

    float ScaleAnimationDuration() const { return ScaleUpDuration + ScaleDownDuration + ReboundDuration; }
    // The values at a time since the letter's own start.
    float ScaleAt(float time) const;
    float FlashAt(float time) const;
    float FloatingAt(float time) const;
};
BOOST_DESCRIBE_STRUCT(CurvedTextRevealSettings, (),
                      (LetterStaggerDelay, AlphaFadeDuration, ScaleUpDuration, ScaleDownDuration, StartScale, PeakScale,
                       EndScale, ReboundDuration, ReboundScale, LevitateAmplitude, LevitateFrequencyHz,
                       SettleParticlesPrefab, SettleParticlesFallbackLifetimeSeconds, SettleParticlesOffset,
                       ParticlesTriggerProgress))

// A bent text whose letters come one after the other, with a flash and sparks: each time it is switched on, at a new
// text, and when asked.
class CurvedTextLetterReveal : public CurvedText {
public:
    Ref<const CurvedTextRevealSettings> RevealSettings = std::make_shared<CurvedTextRevealSettings>();

    void PlayReveal();

    void ApplyEffect(const Label& label, TextLayout& text) override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void SpawnSettleParticles(const Letter& letter);
    void DestroyParticles();

    std::string _text;
    double _started = 0;
    std::vector<bool> _hasSpawned;  // by letter
    std::vector<Handle<SceneObject>> _spawned;

    BOOST_DESCRIBE_CLASS(CurvedTextLetterReveal, (CurvedText), (RevealSettings), (), ())
};

}  // namespace Kavo::Core
