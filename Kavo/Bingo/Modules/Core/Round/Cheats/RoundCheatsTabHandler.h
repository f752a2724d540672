#pragma once

#include "Kavo/Bingo/Modules/Basis/Character/CharacterFigure.h"
#include "Kavo/Bingo/Modules/Core/Round/Cheats/RoundDaubCheats.h"
#include "Kavo/Core/ApplicationState/SimulatedApplicationStateMonitor.h"
#include "Kavo/Core/CheatSystem/BaseCheatsTabHandler.h"
#include "Kavo/Core/Network/NetworkSimulator.h"
#include "Kavo/Core/SkuSystem/SkuId.h"

namespace Kavo::Bingo::Round {

// Controls the running round: its speed, its end, what its character feels, and a bad connection.
class RoundCheatsTabHandler final : public BaseCheatsTabHandler {
public:
    static constexpr float MinSpeed = 0.1f;
    static constexpr float MaxSpeed = 10;

    // The round's services are looked up in `room` when they are needed.
    RoundCheatsTabHandler(Ref<ICheatsTabRegistry> registry, Ref<Room::IBingoRoomEventBus> roomEventBus,
                          Ref<Resolver> room, Optional<INetworkSimulator> network,
                          Optional<IApplicationStateSimulator> application)
        : BaseCheatsTabHandler(std::move(registry)),
          _roomEventBus(std::move(roomEventBus)),
          _room(std::move(room)),
          _network(std::move(network)),
          _application(std::move(application)) {}

    void Initialize() override;
    // Gives the game back its own speed and its own network.
    void Dispose() override;

private:
    std::string TabId() const override { return "Round"; }
    int TabPriority() const override { return -100'000; }
    void BuildContent() override;
    void BuildDaubSwitches();
    void BuildCharacterSection();
    void BuildInstantBingoSection();
    void BuildConnectionSection();

    void SetSpeed(float speed);
    void ResetSpeed();
    void RestoreSpeedIfOverridden();
    void ResumeApp();
    void CompleteBingoAllCards();
    void GiveReward(SkuId sku, int amount);
    void AddCharacterToggle(const std::string& name, bool& remembered, void (Character::CharacterFigure::*set)(bool));
    Task<> FlyInstantBingoParrotAsync(int cardId, int cellIndex, Handle<Label> status);
    static Task<> ShowConnectionAsync(Handle<Label> status, std::function<std::string()> describe);
    Task<> GoToBackgroundAsync(int seconds, CancellationToken token);
    void OnRoundEnded();

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<Resolver> _room;
    Optional<INetworkSimulator> _network;
    Optional<IApplicationStateSimulator> _application;
    BingoCards::BingoCardList _cards;
    bool _isSpeedOverridden = false;
    Handle<Slider> _speedSlider;
    Handle<Label> _speedLabel;
    // The toggles of the character, as they were last set.
    bool _isOptimistic = false;
    bool _isExcited = false;
    bool _isLively = false;
    CancellationSource _animations;
    std::vector<Subscription> _subscriptions;
};

}  // namespace Kavo::Bingo::Round
