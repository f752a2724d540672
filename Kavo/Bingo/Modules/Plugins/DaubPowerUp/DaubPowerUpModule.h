#pragma once

#include "Kavo/Bingo/Common/Utils/BingoFlyingObjectsAnimator.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpPlugin.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundEndTaskAwaiter.h"

namespace Kavo::Bingo::DaubPowerUp {

// Flies to each of its targets and daubs it. The server decides how many a single and a double daub have. The end of
// the round waits for them.
class DaubPowerUpApplier final : public PowerUps::PowerUpApplierBase {
public:
    DaubPowerUpApplier(Ref<Round::PowerUpDataModel> powerUp, BingoCards::BingoCardList cards,
                       Ref<BingoCards::IDaubStrategiesProvider> strategies, Ref<IBingoFlyingObjectsAnimator> flights,
                       Ref<Room::IBingoRoomAudioPlayer> audioPlayer,
                       Ref<PowerUps::IPowerUpDaubTargetsResolver> resolver, Ref<Room::IRoundEndTaskAwaiter> roundEnd)
        : PowerUpApplierBase(std::move(powerUp)),
          _cards(std::move(cards)),
          _strategies(std::move(strategies)),
          _flights(std::move(flights)),
          _audioPlayer(std::move(audioPlayer)),
          _resolver(std::move(resolver)),
          _roundEnd(std::move(roundEnd)) {}
    Task<> ApplyAsync(CancellationToken token) override;

private:
    Task<> DaubAsync(PowerUps::TargetPlace target, CancellationToken token);

    BingoCards::BingoCardList _cards;
    Ref<BingoCards::IDaubStrategiesProvider> _strategies;
    Ref<IBingoFlyingObjectsAnimator> _flights;
    Ref<Room::IBingoRoomAudioPlayer> _audioPlayer;
    Ref<PowerUps::IPowerUpDaubTargetsResolver> _resolver;
    Ref<Room::IRoundEndTaskAwaiter> _roundEnd;
};

class DaubPowerUpModule final : public Room::ModuleBase<DaubPowerUpModule> {
public:
    static constexpr auto Id = "daubPowerUp";
    static constexpr auto Type = Room::ModuleType::PlugIn;
    static bool IsActiveIn(const Room::RoomModulesDataModel&) { return true; }
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::DaubPowerUp
