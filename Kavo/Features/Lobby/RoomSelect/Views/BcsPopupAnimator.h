#pragma once

#include "Kavo/Core/Utility/Effects.h"

namespace Kavo::Features::Lobby {

// Lets the popup's most important buttons jump now and then, one after the other.
class BcsPopupAnimator : public Component {
public:
    float BumpFirstDelaySeconds = 2;
    float BumpMinIntervalSeconds = 4;
    float BumpMaxIntervalSeconds = 8;
    float BumpStaggerSeconds = 0.15f;
    Core::BumpSettings BumpSettings;

    // Goes on until the popup is hidden.
    void Run();

    void OnDisabled() override;

private:
    Task<> RunAsync(CancellationToken token);

    Handle<SceneObject> _playButton;
    Handle<SceneObject> _nextMode;
    CancellationSource _running;
    std::vector<Sequence> _bumps;

    BOOST_DESCRIBE_CLASS(BcsPopupAnimator, (Component),
                         (BumpFirstDelaySeconds, BumpMinIntervalSeconds, BumpMaxIntervalSeconds, BumpStaggerSeconds,
                          BumpSettings),
                         (), (_playButton, _nextMode))
};

}  // namespace Kavo::Features::Lobby
