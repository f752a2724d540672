/*
 * Daubs cells for the single and the double daub power-up. ApplyAsync() lets the resolver settle
 * the targets and starts one DaubAsync() for each target on an active card, so that they run side
 * by side.
 */
#pragma once

#include "Kavo/Bingo/Common/Utils/BingoFlyingObjectsAnimator.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpPlugin.h"

namespace Kavo::Bingo::DaubPowerUp {

// Flies to each of its targets and daubs it. The server decides how many a single and a double daub have.
class DaubPowerUpApplier final : public PowerUps::PowerUpApplierBase {
public:
    DaubPowerUpApplier(Ref<Round::PowerUpDataModel> powerUp, BingoCards::BingoCardList cards,
                       Ref<BingoCards::IDaubStrategiesProvider> strategies, Ref<IBingoFlyingObjectsAnimator> flights,
                       Ref<Room::IBingoRoomAudioPlayer> audioPlayer,
                       Ref<PowerUps::IPowerUpDaubTargetsResolver> resolver)
        : PowerUpApplierBase(std::move(powerUp)),
          _cards(std::move(cards)),
          _strategies(std::move(strategies)),
          _flights(std::move(flights)),
          _audioPlayer(std::move(audioPlayer)),
          _resolver(std::move(resolver)) {}
    // Ends when all daubs have ended. A power-up without targets is reported and does nothing.
    Task<> ApplyAsync(CancellationToken token) override;

private:
    // Looks at the card again after the flight: if it's done by then, the target is resolved anew,
    // and a cell that is validly daubed already is left alone.
    Task<> DaubAsync(Ref<Round::TargetDataModel> target, CancellationToken token);

    BingoCards::BingoCardList _cards;
    Ref<BingoCards::IDaubStrategiesProvider> _strategies;
    Ref<IBingoFlyingObjectsAnimator> _flights;
    Ref<Room::IBingoRoomAudioPlayer> _audioPlayer;
    Ref<PowerUps::IPowerUpDaubTargetsResolver> _resolver;
};

class DaubPowerUpModule final : public Room::ModuleBase<DaubPowerUpModule> {
public:
    static constexpr auto Id = "daubPowerUp";
    static constexpr auto Type = Room::ModuleType::PlugIn;
    // Needs no settings, so it doesn't depend on the room's data.
    static bool IsActiveIn(const Room::RoomModulesDataModel&) { return true; }
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::DaubPowerUp
