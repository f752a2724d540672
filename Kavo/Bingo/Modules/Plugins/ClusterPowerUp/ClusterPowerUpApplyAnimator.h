#pragma once

#include "Engine/Animation/Tween.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomViewProvider.h"
#include "Kavo/Bingo/Modules/Plugins/ClusterPowerUp/ClusterPowerUpApplyView.h"
#include "Kavo/Core/Assets/IAssetLoader.h"
#include "Kavo/Core/UI/CameraProvider.h"
#include "Kavo/Core/UI/ContainerProvider.h"

namespace Kavo::Bingo::ClusterPowerUp {

// Lets things tremble, and puts each back to its place. Shows may overlap: the last one that shakes a thing ends it.
class Tremor final : public Object {
public:
    // Until the subscription ends.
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

    // From the charger to the card, with a bolt for each cell; `daub` comes while they burn.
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
