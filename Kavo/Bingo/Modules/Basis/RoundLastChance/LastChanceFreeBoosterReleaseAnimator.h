#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Animations/RewardFlightAnimator.h"
#include "Kavo/Features/SkuSystem/Widgets/FlyingSkuTargetWidgetsRegistry.h"

namespace Kavo::Bingo::RoundLastChance {

// What the round chest does while boosters leave it.
class IFreeBoosterChestView {
public:
    virtual ~IFreeBoosterChestView() = default;
    virtual Handle<RectTransform> RewardsOrigin() const = 0;
    // Ends when the chest is open.
    virtual Task<> PlayRewardEnteringAnimationAsync(CancellationToken token) = 0;
    virtual Task<> CloseAfterReleaseAsync(CancellationToken token) = 0;
};

// Lets free boosters fly out of the chest, each to the button that uses it. Those without a button stay.
class LastChanceFreeBoosterReleaseAnimator final : public Object {
public:
    static constexpr double DelayBetweenReleasesSeconds = 0.2;

    // `reveal` brings the chest back into view.
    LastChanceFreeBoosterReleaseAnimator(Handle<IFreeBoosterChestView> chest,
                                         Ref<Features::SkuSystem::FlyingSkuTargetWidgetsRegistry> buttons,
                                         Ref<IA2BPresetProvider> presets, Ref<IA2BFlyingPrefabProvider> prefabs,
                                         Ref<ICameraProvider> cameras, std::function<void(CancellationToken)> reveal)
        : _chest(std::move(chest)),
          _buttons(std::move(buttons)),
          _presets(std::move(presets)),
          _prefabs(std::move(prefabs)),
          _cameras(std::move(cameras)),
          _reveal(std::move(reveal)) {}

    // Disposes the flight handle of the request when it ends, even by a failure.
    Task<> PlayAsync(Room::LastChanceFreeBoostersReleaseAnimation animation, CancellationToken token);

private:
    struct Release {
        SkuItemDataModel Booster;
        Handle<Features::SkuSystem::IFlyingSkuTargetWidgetView> Button;
    };
    Task<> FlyAsync(Release release, Ref<Room::IFreeBoosterFlightHandle> flight, CancellationToken token) const;

    Handle<IFreeBoosterChestView> _chest;
    Ref<Features::SkuSystem::FlyingSkuTargetWidgetsRegistry> _buttons;
    Ref<IA2BPresetProvider> _presets;
    Ref<IA2BFlyingPrefabProvider> _prefabs;
    Ref<ICameraProvider> _cameras;
    std::function<void(CancellationToken)> _reveal;
};

}  // namespace Kavo::Bingo::RoundLastChance
