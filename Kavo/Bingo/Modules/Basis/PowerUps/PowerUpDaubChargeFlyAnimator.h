#pragma once

#include "Engine/Animation/Ease.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpsInfoProvider.h"
#include "Kavo/Core/Assets/IAssetLoader.h"
#include "Kavo/Core/UI/CameraProvider.h"
#include "Kavo/Core/Utility/PoolableObject.h"

namespace Kavo::Bingo::PowerUps {

// The mark that a daub sends to what it charges. It lies in the interface, and its trail stays a while.
class DaubChargeFlyView : public Component, public IPoolableObject {
public:
    void OnGetFromPool() override {}
    void OnReleaseToPool() override { Owner().SetActive(false); }
    // Between points of the world that the UI camera sees.
    Task<> FlyAsync(Vector3 start, Vector3 end, CancellationToken token);

private:
    Ease _ease = Ease::Linear;
    Vector2 _durationRange{0.2f, 1};  // for one unit of the world, and for seven
    float _endScale = 0.2f;
    // From this share of the flight on it shrinks.
    float _shrinkFrom = 0.5f;

    BOOST_DESCRIBE_CLASS(DaubChargeFlyView, (Component), (), (), (_ease, _durationRange, _endScale, _shrinkFrom))
};

class PowerUpDaubChargeFlyAnimator final : public Object {
public:
    PowerUpDaubChargeFlyAnimator(Ref<IAssetLoader> assetLoader, Ref<IPowerUpsAssetPathProvider> assetPaths,
                                 Ref<ICameraProvider> cameras)
        : _assetLoader(std::move(assetLoader)), _assetPaths(std::move(assetPaths)), _cameras(std::move(cameras)) {}
    void Dispose() override;

    // From a point of the bingo board to something of the interface. The marks live below `parent`, always the same.
    // Ends when the mark has landed.
    Task<> AnimateAsync(Handle<SceneObject> parent, Vector3 start, Handle<RectTransform> target,
                        CancellationToken token);

private:
    Task<> ReleaseLaterAsync(Handle<DaubChargeFlyView> view, CancellationToken token);

    Ref<IAssetLoader> _assetLoader;
    Ref<IPowerUpsAssetPathProvider> _assetPaths;
    Ref<ICameraProvider> _cameras;
    std::optional<ObjectPool<Handle<DaubChargeFlyView>>> _views;
};

}  // namespace Kavo::Bingo::PowerUps
