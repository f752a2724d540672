/*
 * ApplyEffect bends the text first and then works out each visible letter's scale, flash, float
 * and alpha from its own time, which runs LetterStaggerDelay behind that of the letter before.
 * These values depend on the time since _started alone, so PlayReveal restarts the whole by
 * setting that and forgetting which letters have had their particles.
 */
#include "Kavo/Core/UI/Texts/CurvedTextLetterReveal.h"

#include "Engine/Animation/Particles.h"

namespace Kavo::Core {

COMPONENT(CurvedTextLetterReveal);

// A duration of zero counts as already over, which also avoids a division by zero.
static float Share(float time, float duration) {
    return duration > 0 ? std::clamp(time / duration, 0.0f, 1.0f) : 1;
}

float CurvedTextRevealSettings::ScaleAt(float time) const {
    if (time < ScaleUpDuration) {
        return Lerp(StartScale, PeakScale, Share(time, ScaleUpDuration));
    }
    // From here time counts from the peak. By the defaults, 0.17 s leaves 0.05 s, half of the way
    // down from 1.2 to 1, so the scale is 1.1.
    time -= ScaleUpDuration;
    if (time < ScaleDownDuration) {
        return Lerp(PeakScale, EndScale, Share(time, ScaleDownDuration));
    }
    // Up, and down again.
    float rebound = Share(time - ScaleDownDuration, ReboundDuration);
    // As rebound goes 0, 0.5, 1, the share goes 0, 1, 0. A ReboundDuration of 0 makes rebound 1 at
    // once, so the letter stays at EndScale.
    return Lerp(EndScale, ReboundScale, 1 - std::abs(2 * rebound - 1));
}

float CurvedTextRevealSettings::FlashAt(float time) const {
    return time < ScaleUpDuration ? Share(time, ScaleUpDuration) : 1 - Share(time - ScaleUpDuration, ScaleDownDuration);
}

float CurvedTextRevealSettings::FloatingAt(float time) const {
    float settled = time - ScaleAnimationDuration();
    return settled > 0 ? LevitateAmplitude * std::sin(settled * LevitateFrequencyHz * 2 * Pi) : 0;
}

void CurvedTextLetterReveal::OnEnabled() {
    CurvedText::OnEnabled();
    PlayReveal();
}

void CurvedTextLetterReveal::OnDisabled() {
    DestroyParticles();
    CurvedText::OnDisabled();
}

void CurvedTextLetterReveal::PlayReveal() {
    _started = FrameClockOfProcess().Scaled();
    _hasSpawned.clear();
    DestroyParticles();
}

void CurvedTextLetterReveal::DestroyParticles() {
    // The effects also end by their own delayed Destroy, so a handle kept here may be empty by
    // now.
    for (const auto& effect : std::exchange(_spawned, {})) {
        if (effect) {
            Destroy(effect);
        }
    }
}

void CurvedTextLetterReveal::ApplyEffect(const Label& label, TextLayout& text) {
    // Text is a plain field of the label, so a new one is noticed by comparing it at each drawing.
    if (_text != label.Text) {
        _text = label.Text;
        PlayReveal();
    }
    CurvedText::ApplyEffect(label, text);
    const auto& settings = *RevealSettings;
    _hasSpawned.resize(text.Letters().size());
    auto time = static_cast<float>(FrameClockOfProcess().Scaled() - _started);
    // Blanks take their turn too.
    for (std::size_t i = 0; i < text.Letters().size(); ++i, time -= settings.LetterStaggerDelay) {
        auto& letter = text.Letters()[i];
        if (!letter.Visible) {
            continue;
        }
        // The time is not clamped here: it is negative before the letter's turn, so even a trigger
        // share of 0 makes the particles wait for it.
        if (!_hasSpawned[i] && time >= settings.ScaleUpDuration * settings.ParticlesTriggerProgress) {
            _hasSpawned[i] = true;
            SpawnSettleParticles(letter);
        }
        float own = std::max(time, 0.0f);
        letter.Turn(letter.Centre(), 0, settings.ScaleAt(own));
        letter.Moved.Y += settings.FloatingAt(own);
        letter.Flash = settings.FlashAt(own);
        for (auto& corner : letter.Corners) {
            // Share would give 1 for a fade of no length, so letters whose turn hasn't come are
            // hidden separately.
            corner.A *= own > 0 ? Share(own, settings.AlphaFadeDuration) : 0;
        }
    }
}

void CurvedTextLetterReveal::SpawnSettleParticles(const Letter& letter) {
    const auto& settings = *RevealSettings;
    if (!settings.SettleParticlesPrefab) {
        return;
    }
    Vector2 from = letter.Place(letter.Origin);
    Vector2 along = letter.Place(letter.Origin + Vector2{letter.Advance, 0}) - from;
    // A quarter turn clockwise of the letter's direction: (1, 0) gives (0, -1), and a tilted
    // letter gets a tilted offset.
    Vector2 down = Vector2{along.Y, -along.X}.Normalized();
    Vector2 place = from + along / 2 + down * settings.SettleParticlesOffset;

    auto effect = Instantiate(settings.SettleParticlesPrefab, &Owner());
    auto& rect = effect->OwnTransform();
    rect.SetPosition(OwnTransform().ToWorld(place));
    rect.SetLocalRotation(Quaternion::AngleAxis(std::atan2(along.Y, along.X) / Radians, {0, 0, 1}));
    float lifetime = 0;
    for (const auto& particles : effect->AllInChildren<Particles>(true)) {
        particles->Play(false);
        lifetime = std::max(lifetime, particles->MaxLifetime());
    }
    // The effect lives as long as its longest particles can.
    Destroy(effect, lifetime > 0 ? lifetime : settings.SettleParticlesFallbackLifetimeSeconds);
    _spawned.push_back(effect);
}

}  // namespace Kavo::Core
