#pragma once

#include "Kavo/Bingo/Modules/Basis/PowerUps/ModifierEffectController.h"
#include "Kavo/Bingo/Modules/Core/Room/Animations/RoomAnimations.h"
#include "Kavo/Core/A2BAnimation/A2BProviders.h"

namespace Kavo::Bingo::GachaPowerUp {

// A capsule that opens and shows its first reward, until it is told to go.
class GachaPowerUpOnTileView : public Component {
public:
    Handle<RectTransform> RewardStartPoint() const { return _rewardHolder; }
    // Without a reward it shows its own.
    Task<> OpenAsync(const Template<Flying3DObject>& reward, CancellationToken token);
    Task<> HideAsync(CancellationToken token);

private:
    Handle<RectTransform> _rewardHolder;

    BOOST_DESCRIBE_CLASS(GachaPowerUpOnTileView, (Component), (), (), (_rewardHolder))
};

// What the server put into each capsule belongs to the player from the daub on, whatever is shown of it.
class GachaPowerUpRoundController final : public PowerUps::ModifierEffectController {
public:
    GachaPowerUpRoundController(Ref<Room::IBingoRoomEventBus> roomEventBus,
                                Ref<Round::IModifierEffectsTaskAwaiter> modifierEffects,
                                Ref<Room::IRoundEndTaskAwaiter> roundEnd,
                                Ref<Room::IBingoRoomAnimationMediator> animations,
                                Ref<Room::IChestRewardsTaskAwaiter> chestRewards, Ref<ICameraProvider> cameras,
                                Ref<IA2BFlyingPrefabProvider> rewards)
        : ModifierEffectController(std::move(roomEventBus), std::move(modifierEffects), std::move(roundEnd)),
          _animations(std::move(animations)),
          _chestRewards(std::move(chestRewards)),
          _cameras(std::move(cameras)),
          _rewardPictures(std::move(rewards)) {}

private:
    using Rewards = std::vector<SkuItemDataModel>;

    void OnStart() override;
    BingoCards::ModifierType Modifier() const override { return BingoCards::ModifierType::Gacha; }
    Task<> PlayEffectAsync(Ref<BingoCards::IBingoCard> card, Ref<BingoCards::ICardCell> cell,
                           CancellationToken token) override;
    // What flies to the chest may do so while the player goes on.
    Task<> MainPart(Task<> effect) override { return _opening ? std::exchange(_opening, {}) : std::move(effect); }
    void OnRoundDataLoaded(const Room::RoundDataLoadedEvent& event);
    // Null for a capsule that the server doesn't know.
    const Rewards* FindRewards(const BingoCards::ICardCell& cell) const;
    Task<> OpenAsync(Rewards rewards, Ref<BingoCards::ICardCell> cell, Subscription opening, CancellationToken token);

    Ref<Room::IBingoRoomAnimationMediator> _animations;
    Ref<Room::IChestRewardsTaskAwaiter> _chestRewards;
    Ref<ICameraProvider> _cameras;
    Ref<IA2BFlyingPrefabProvider> _rewardPictures;
    // By the target that carries them: it may move before its capsule lands.
    std::vector<std::pair<Ref<const Round::TargetDataModel>, Rewards>> _rewards;
    int _openedCount = 0;
    Task<> _opening;  // of the latest capsule
};

class GachaPowerUpModule final : public Room::ModuleBase<GachaPowerUpModule> {
public:
    static constexpr auto Id = "gachaPowerUp";
    static constexpr auto Type = Room::ModuleType::PlugIn;
    static bool IsActiveIn(const Room::RoomModulesDataModel&) { return true; }
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::GachaPowerUp
