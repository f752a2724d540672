#pragma once

#include "Kavo/Core/A2BAnimation/A2BAnimationFactory.h"

namespace Kavo::Features::A2BAnimation {

// Tries out flights from one place to another: the key Y sends pictures, U sends things through the world. Only games
// with the developers' panel have it.
class SimpleA2BExample : public Component {
public:
    void Injected(Resolver& scope) { _flights = scope.Resolve<IA2BAnimationFactory>(); }

    void PlayAnimation();
    void Play3DAnimation();
    // To the counter of coins, if one is shown.
    void PlayFlyToScu();

    void Update() override;

private:
    Task<> Play2DAnimationAsync(CancellationToken token);
    Task<> Play3DAnimationAsync(CancellationToken token);
    Task<> PlayFlyToScuAnimationAsync(CancellationToken token);
    template <class TFlight>
    Task<> PlayAsync(Ref<TFlight> flight, std::string name, std::string item, CancellationToken token);
    bool HasPreset() const;
    bool Has3DTemplate() const;

    Ref<const A2BPreset> _preset;
    Template<Flying2DObject> _flying2DTemplate;
    Template<Flying3DObject> _flying3DTemplate;
    Handle<RectTransform> _startPosition;
    Handle<RectTransform> _endPosition;
    Ref<IA2BAnimationFactory> _flights;

    BOOST_DESCRIBE_CLASS(SimpleA2BExample, (Component), (), (),
                         (_preset, _flying2DTemplate, _flying3DTemplate, _startPosition, _endPosition))
};

}  // namespace Kavo::Features::A2BAnimation
