#pragma once

#include "Engine/Animation/Tween.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomViewProvider.h"
#include "Kavo/Bingo/Modules/Plugins/ClusterPowerUp/ClusterPowerUpApplyView.h"
#include "Kavo/Core/Assets/IAssetLoader.h"
#include "Kavo/Core/UI/CameraProvider.h"
#include "Kavo/Core/UI/ContainerProvider.h"

namespace Kavo::Bingo::ClusterPowerUp {

// Shakes things, and puts each back in its place afterwards. Several animations may shake the same thing: it stops when
// the last of them has ended.
class Tremor final : public Object {
public:
    // Shakes the things until the subscription ends.
    Subscription Shake(std::vector<Handle<RectTransform>> things, const ClusterPowerUpCardShakeAnimationData& settings,
                       float multiplier);

private:
    struct Shaken {
        Handle<RectTransform> Thing;
        Vector3 Place;
        Tween Shaking;
        int Users = 0;
    };
    void Release(const RectTransform* thing);

    std::unordered_map<const RectTransform*, Shaken> _shaken;
};

class ClusterPowerUpApplyAnimator final : public Object {
public:
    ClusterPowerUpApplyAnimator(Ref<IAssetLoader> assetLoader, Ref<ICameraProvider> cameras,
                                Ref<IContainerProvider> containers, Ref<Room::IRoomViewProvider> views)
        : _assetLoader(std::move(assetLoader)),
          _cameras(std::move(cameras)),
          _containers(std::move(containers)),
          _views(std::move(views)) {}

    // Flies a cloud from the charger to the card, where it shoots a bolt at each cell. Calls `daub` while the bolts
    // burn.
    Task<> PlayApplyAsync(Handle<RectTransform> card, std::vector<Handle<RectTransform>> cells,
                          std::function<void()> daub, CancellationToken token);

private:
    Ref<IAssetLoader> _assetLoader;
    Ref<ICameraProvider> _cameras;
    Ref<IContainerProvider> _containers;
    Ref<Room::IRoomViewProvider> _views;
    Ref<Tremor> _tremor = Make<Tremor>();
};

}  // namespace Kavo::Bingo::ClusterPowerUp
