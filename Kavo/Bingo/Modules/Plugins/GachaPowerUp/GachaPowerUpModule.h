#pragma once

#include "Kavo/Bingo/Modules/Basis/PowerUps/ModifierEffectController.h"
#include "Kavo/Bingo/Modules/Core/Room/Animations/RoomAnimations.h"
#include "Kavo/Core/A2BAnimation/A2BProviders.h"

namespace Kavo::Bingo::GachaPowerUp {

// A capsule that opens and shows a reward, until HideAsync() is called.
class GachaPowerUpOnTileView : public Component {
public:
    Handle<RectTransform> RewardStartPoint() const { return _rewardHolder; }
    // Without a reward, the capsule shows what its own template has in that place.
    Task<> OpenAsync(const Template<Flying3DObject>& reward, CancellationToken token);
    Task<> HideAsync(CancellationToken token);

private:
    Handle<RectTransform> _rewardHolder;

    BOOST_DESCRIBE_CLASS(GachaPowerUpOnTileView, (Component), (), (), (_rewardHolder))
};

// Grants the rewards that the server put into a capsule as soon as its cell is daubed, even if they can't be shown.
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
    // The last chance waits only until the capsule is open. Its rewards may still be flying to the chest then.
    Task<> MainPart(Task<> effect) override { return _opening ? std::exchange(_opening, {}) : std::move(effect); }
    void OnRoundDataLoaded(const Room::RoundDataLoadedEvent& event);
    // Returns null if the server named no rewards for the cell.
    const Rewards* FindRewards(const BingoCards::ICardCell& cell) const;
    Task<> OpenAsync(Rewards rewards, Ref<BingoCards::ICardCell> cell, Subscription opening, CancellationToken token);

    Ref<Room::IBingoRoomAnimationMediator> _animations;
    Ref<Room::IChestRewardsTaskAwaiter> _chestRewards;
    Ref<ICameraProvider> _cameras;
    Ref<IA2BFlyingPrefabProvider> _rewardPictures;
    // The rewards by the power-up's target, because a target may move to another cell before its capsule lands.
    std::vector<std::pair<Ref<const Round::TargetDataModel>, Rewards>> _rewards;
    int _openedCount = 0;
    Task<> _opening;  // ends when the latest capsule is open
};

class GachaPowerUpModule final : public Room::ModuleBase<GachaPowerUpModule> {
public:
    static constexpr auto Id = "gachaPowerUp";
    static constexpr auto Type = Room::ModuleType::PlugIn;
    static bool IsActiveIn(const Room::RoomModulesDataModel&) { return true; }
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::GachaPowerUp
