/*
 * Declares the parts of the instant bingo power-up and the asset paths they share. The applier
 * gives the flight to InstantBingoApplyAnimator, the round controller reacts when the modifier's
 * effect starts on a cell, and the contribution provider adds the bingos to the count of a daub
 * chain. They don't call one another: the controller and the provider meet only in the modifier
 * type they both look for, and the module's LoadAtBootstrap registers them all.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Patterns/BingoChecks.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/ModifierEffectController.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/ModifierPowerUpApplier.h"
#include "Kavo/Bingo/Modules/Plugins/InstantBingoPowerUp/InstantBingoApplyAnimator.h"

namespace Kavo::Bingo::InstantBingoPowerUp {

namespace AssetPaths {
// InstantBingoApplyAnimator loads this view for the flight, and plays Feathers where it starts and
// Hit where it ends.
inline constexpr auto ApplyView = "BingoRoom/Prefabs/RoomPlugins/InstantBingoPowerUp/InstantBingoApplyView";
// The round controller puts this one into the tile holder of the daubed cell.
inline constexpr auto CellHitView = "BingoRoom/Prefabs/RoomPlugins/InstantBingoPowerUp/InstantBingoCellHitView";
inline constexpr auto Hit = "BingoRoom/Prefabs/RoomPlugins/InstantBingoPowerUp/Prefabs/InstantBingoHitVfx";
inline constexpr auto Feathers =
    "BingoRoom/Prefabs/RoomPlugins/InstantBingoPowerUp/Prefabs/InstantBingoFeathersExplodeUI";
}  // namespace AssetPaths

// Has a parrot bring the modifier to its cell.
class InstantBingoPowerUpApplier final : public PowerUps::ModifierPowerUpApplier {
public:
    InstantBingoPowerUpApplier(Ref<Round::PowerUpDataModel> powerUp, BingoCards::BingoCardList cards,
                               Ref<BingoCards::IModifierApplier> modifiers, Ref<IBingoFlyingObjectsAnimator> flights,
                               Ref<PowerUps::IPowerUpModifierTargetsResolver> resolver,
                               Ref<InstantBingoApplyAnimator> parrot)
        : ModifierPowerUpApplier(std::move(powerUp), std::move(cards), std::move(modifiers), std::move(flights),
                                 std::move(resolver)),
          _parrot(std::move(parrot)) {}

private:
    // Returns the animator's task directly, so it completes when the parrot has landed, while the
    // hit effects may still be playing. The card's id is passed along because its parity decides
    // the side to which the parrot flies.
    Task<> FlyAsync(const PowerUps::TargetPlace& target, CancellationToken token) override {
        return _parrot->PlayApplyAsync(target.Cell->View(), target.Card->View(), target.Card->Id(), std::move(token));
    }

    Ref<InstantBingoApplyAnimator> _parrot;
};

// The daub of a cell with this modifier wins its card a bingo at once, which is shown after the parrot's scream.
class InstantBingoPowerUpRoundController final : public PowerUps::ModifierEffectController {
public:
    InstantBingoPowerUpRoundController(Ref<Room::IBingoRoomEventBus> roomEventBus,
                                       Ref<Round::IModifierEffectsTaskAwaiter> modifierEffects,
                                       Ref<Room::IRoundEndTaskAwaiter> roundEnd,
                                       Ref<BingoCards::IPreBingoTaskAwaiter> preBingo)
        : ModifierEffectController(std::move(roomEventBus), std::move(modifierEffects), std::move(roundEnd)),
          _preBingo(std::move(preBingo)) {}

private:
    // Must stay the same type that GetBingoCount looks for. Otherwise a cell could play the effect
    // without counting a bingo, or the other way round.
    BingoCards::ModifierType Modifier() const override { return BingoCards::ModifierType::InstantBingo; }
    Task<> PlayEffectAsync(Ref<BingoCards::IBingoCard> card, Ref<BingoCards::ICardCell> cell,
                           CancellationToken token) override;
    // Takes over the end task and passes it on to the pre-bingo awaiter, so the base class must
    // not need that object afterwards.
    void OnEffectStarted(const BingoCards::IBingoCard& card, const Ref<BingoCards::ICardCell>& cell,
                         Task<> end) override;

    // Tasks are added under a card's id, which ties the wait to the card whose cell was daubed.
    Ref<BingoCards::IPreBingoTaskAwaiter> _preBingo;
};

// Counts a bingo for each cell of the card that has this modifier and is reached by a chain of daubs.
class InstantBingoModifierBingoContributionProvider final : public Object,
                                                            public BingoCards::IModifierBingoContributionProvider {
public:
    // Returns the number of matching links rather than yes or no, so two such cells of the card in
    // one chain give 2.
    int GetBingoCount(int cardId, const std::vector<BingoCards::CardCellData>& daubChain,
                      const BingoCards::BingoCardList& cards) const override;
};

class InstantBingoPowerUpModule final : public Room::ModuleBase<InstantBingoPowerUpModule> {
public:
    static constexpr auto Id = "instantBingoPowerUp";
    static constexpr auto Type = Room::ModuleType::PlugIn;
    // Ignores the room's data, so the module is not switched on or off by it.
    static bool IsActiveIn(const Room::RoomModulesDataModel&) { return true; }
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::InstantBingoPowerUp
