#pragma once

#include "Engine/Animation/Ease.h"
#include "Kavo/Core/Assets/IAssetLoader.h"
#include "Kavo/Core/UI/CameraProvider.h"
#include "Kavo/Core/Utility/PoolableObject.h"

namespace Kavo::Bingo {

// The mark that flies from a daub to what the daub charges. It is part of the UI, and its trail stays a while after it
// has landed.
class DaubChargeFlyView : public Component, public IPoolableObject {
public:
    void OnGetFromPool() override {}
    void OnReleaseToPool() override { Owner().SetActive(false); }
    // Flies between two points in the world space of the UI camera. White parts of the mark take the colour.
    Task<> FlyAsync(Vector3 start, Vector3 end, Colour colour, CancellationToken token);

private:
    Ease _ease = Ease::Linear;
    Vector2 _durationRange{0.2f, 1};  // seconds for a flight of one unit, and of seven
    // The mark pops up to _popScale before it flies. If _popDuration is 0, it starts in its normal size.
    float _popScale = 1;
    double _popDuration = 0;
    float _endScale = 0.2f;
    // The mark shrinks from this share of the flight on.
    float _shrinkFrom = 0.5f;

    BOOST_DESCRIBE_CLASS(DaubChargeFlyView, (Component), (), (),
                         (_ease, _durationRange, _popScale, _popDuration, _endScale, _shrinkFrom))
};

// Flies marks from daubs to what they charge. Each module that daubs charge has an animator of its own, with its own
// kind of mark.
class DaubChargeFlyAnimator : public Object {
public:
    DaubChargeFlyAnimator(Ref<IAssetLoader> assetLoader, Ref<ICameraProvider> cameras, std::string viewKey)
        : _assetLoader(std::move(assetLoader)), _cameras(std::move(cameras)), _viewKey(std::move(viewKey)) {}
    void Dispose() override;

    // Flies a mark from a point of the bingo board to an element of the UI, and ends when it has landed. The marks live
    // below `parent`, which has to be the same in every call.
    Task<> AnimateAsync(Handle<SceneObject> parent, Vector3 start, Handle<RectTransform> target, Colour colour,
                        CancellationToken token);

private:
    Task<> ReleaseLaterAsync(Handle<DaubChargeFlyView> view, CancellationToken token);

    Ref<IAssetLoader> _assetLoader;
    Ref<ICameraProvider> _cameras;
    const std::string _viewKey;
    std::optional<ObjectPool<Handle<DaubChargeFlyView>>> _views;
};

}  // namespace Kavo::Bingo
