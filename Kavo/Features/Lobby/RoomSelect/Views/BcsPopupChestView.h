#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Particles.h"
#include "Kavo/Core/UI/Graphics/TintedImage.h"

namespace Kavo::Features::Lobby {

// The chest that stands for a mode, on its heap of coins. It sparkles now and then, never twice in the same place.
class BcsPopupChestView : public Component {
public:
    float SparkleMinIntervalSeconds = 0.4f;
    float SparkleMaxIntervalSeconds = 1.2f;

    // Plays the clip "Bump" once; then the chest goes on with "Idle".
    Task<> PlayBumpAnimation(CancellationToken token);

    void Start() override;

private:
    Task<> SparkleAsync(CancellationToken token);

    Handle<ClipPlayer> _animation;
    std::vector<Handle<Particles>> _sparkles;

    BOOST_DESCRIBE_CLASS(BcsPopupChestView, (Component), (SparkleMinIntervalSeconds, SparkleMaxIntervalSeconds), (),
                         (_animation, _sparkles))
};

// A gleam that runs over the coins of a chest every few seconds: each lights up while the gleam passes its middle.
class BcsChestCoinSweep : public Component {
public:
    Vector2 SweepDirection{1, 1};
    float SweepWidthRatio = 0.1f;  // half of the gleam, as a share of the heap's length
    float SweepIntensity = 0.5f;
    float SweepDurationSeconds = 1.2f;
    float FirstSweepDelaySeconds = 0.5f;
    float MinIntervalSeconds = 3;
    float MaxIntervalSeconds = 6;

    void Start() override;

private:
    Task<> SweepAsync(CancellationToken token);
    // With `progress`, the gleam goes from before the first coin to behind the last one.
    void ShowAt(float progress);

    std::vector<Handle<TintedImage>> _coins;

    BOOST_DESCRIBE_CLASS(BcsChestCoinSweep, (Component),
                         (SweepDirection, SweepWidthRatio, SweepIntensity, SweepDurationSeconds, FirstSweepDelaySeconds,
                          MinIntervalSeconds, MaxIntervalSeconds),
                         (), (_coins))
};

}  // namespace Kavo::Features::Lobby
