#pragma once

#include "Kavo/Core/A2BAnimation/A2BAnimationFactory.h"

namespace Kavo::Features::A2BAnimation {

// For trying out the flight animations: the key Y sends 2D objects from one place to another, U sends 3D ones. It
// exists only in games that are started with --cheats.
class SimpleA2BExample : public Component {
public:
    void Injected(Resolver& scope) { _flights = scope.Resolve<IA2BAnimationFactory>(); }

    void PlayAnimation();
    void Play3DAnimation();
    // Sends 3D objects to the coin counter, if one is shown.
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
