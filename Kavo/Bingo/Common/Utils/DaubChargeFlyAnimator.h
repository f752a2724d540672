#pragma once

#include "Engine/Animation/Ease.h"
#include "Kavo/Core/Assets/IAssetLoader.h"
#include "Kavo/Core/UI/CameraProvider.h"
#include "Kavo/Core/Utility/PoolableObject.h"

namespace Kavo::Bingo {

// The mark that a daub sends to what it charges. It lies in the interface, and its trail stays a while.
class DaubChargeFlyView : public Component, public IPoolableObject {
public:
    void OnGetFromPool() override {}
    void OnReleaseToPool() override { Owner().SetActive(false); }
    // Between points of the world that the UI camera sees. What is drawn white takes the colour.
    Task<> FlyAsync(Vector3 start, Vector3 end, Colour colour, CancellationToken token);

private:
    Ease _ease = Ease::Linear;
    Vector2 _durationRange{0.2f, 1};  // for one unit of the world, and for seven
    // It pops up to this size before it flies; without a duration it is there at once.
    float _popScale = 1;
    double _popDuration = 0;
    float _endScale = 0.2f;
    // From this share of the flight on it shrinks.
    float _shrinkFrom = 0.5f;

    BOOST_DESCRIBE_CLASS(DaubChargeFlyView, (Component), (), (),
                         (_ease, _durationRange, _popScale, _popDuration, _endScale, _shrinkFrom))
};

// Each module that daubs charge has its own, with its marks.
class DaubChargeFlyAnimator : public Object {
public:
    DaubChargeFlyAnimator(Ref<IAssetLoader> assetLoader, Ref<ICameraProvider> cameras, std::string viewKey)
        : _assetLoader(std::move(assetLoader)), _cameras(std::move(cameras)), _viewKey(std::move(viewKey)) {}
    void Dispose() override;

    // From a point of the bingo board to something of the interface. The marks live below `parent`, always the same.
    // Ends when the mark has landed.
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
