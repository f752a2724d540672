#pragma once

#include "Kavo/Bingo/Modules/Basis/Character/ICharacterChargeService.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Round/Api/StartRoundDataModel.h"

namespace Kavo::Bingo::Character {

// Counts the daubs of the round's column, whoever makes them. The daubs of one frame are counted together in the next
// one. Create it before the round is loaded.
class CharacterChargeService final : public Object, public ICharacterChargeService {
public:
    CharacterChargeService(Ref<ICharacterInfoProvider> infoProvider, Ref<Room::IBingoRoomEventBus> roomEventBus)
        : _infoProvider(std::move(infoProvider)), _roomEventBus(std::move(roomEventBus)) {}
    void Created() override;
    void Dispose() override;

    Event<CharacterCharge>& Charged() override { return _charged; }
    int CurrentStep() const override { return _currentStep; }
    int CurrentCycleIndex() const override { return _cycleIndex; }
    std::string BingoLetter() const override;
    int GetStepsToCharge(int cycleIndex) const override;
    std::vector<SkuItemDataModel> GetRewards(int cycleIndex) const override;
    void Charge(int steps) override { Commit(steps, CharacterChargeSource::PowerUp); }

private:
    void OnRoundDataLoaded(const Room::RoundDataLoadedEvent& event);
    void OnCellDaubed(const Room::CellValidDaubedEvent& event);
    Task<> CountDaubsAsync(CancellationToken token);
    void Commit(int steps, CharacterChargeSource source);
    void Announce(CharacterCharge charge, int stepsToFill);
    // Returns null if there are no cycles.
    const Round::CharacterCycleDataModel* CycleAt(int index) const;

    Ref<ICharacterInfoProvider> _infoProvider;
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    // Empty until the round is loaded, and if the character can't be charged.
    std::optional<Round::CharacterEvaluationDataModel> _plan;
    int _currentStep = 0;
    int _cycleIndex = 0;
    int _pendingDaubs = 0;
    Event<CharacterCharge> _charged;
    CancellationSource _lifetime;
    Subscription _roundDataLoaded;
    Subscription _cellDaubed;
};

}  // namespace Kavo::Bingo::Character
