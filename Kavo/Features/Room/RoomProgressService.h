/*
 * Answers questions about the player's room from memory, through two interfaces. The numbers in
 * _stored mirror the saved record, and their setters save them. The card count index, the held
 * room and the round's progress and transaction are never saved. A round may hold its room, so
 * that RoundRoomNumber stays the same when the current room changes under it.
 */
#pragma once

#include "Kavo/Core/FeatureManager/IFeatureRoomProgressProvider.h"
#include "Kavo/Features/Room/IRoomProgressService.h"
#include "Kavo/Features/Room/RoomFeature.h"

namespace Kavo::Features::Room {

class RoomProgressService final : public Object, public IRoomProgressService, public IFeatureRoomProgressProvider {
public:
    explicit RoomProgressService(Ref<RoomFeatureState> state) : _state(std::move(state)) {}
    void Created() override;
    // From here on, a change of the state no longer reaches OnStateChanged.
    void Dispose() override { _stateChanged.Reset(); }

    Event<>& RoomChanged() override { return _roomChanged; }
    // Passes the number of the room that was left and the rounds played in it.
    Event<int, int>& RoomCompleted() override { return _roomCompleted; }
    void Init() override;
    int CurrentRoomNumber() const override { return _stored.CurrentRoomNumber; }
    void ChangeRoom(int roomNumber) override;
    int LastActiveModesCount() const override { return _stored.LastActiveModesCount; }
    void ChangeLastActiveModesCount(int count) override;
    int CurrentActiveModeId() const override { return _stored.CurrentActiveModeId; }
    void ChangeCurrentActiveModeId(int modeId) override;
    BingoPatternType LastPlayedBingoPatternType() const override;
    void SetLastPlayedBingoPatternType(BingoPatternType type) override;
    int CurrentAllowedCardsCountIndex() const override { return _cardsCountIndex; }
    // Neither saved nor announced, and a change of room leaves it as it is.
    void ChangeCurrentAllowedCardsCountIndex(int index) override { _cardsCountIndex = index; }
    // If room 3 is held and ChangeRoom(4) follows, this still gives 3 while CurrentRoomNumber
    // gives 4. Once the hold ends, both give 4.
    int RoundRoomNumber() const override { return _roundRoom.value_or(CurrentRoomNumber()); }
    Subscription HoldRoundRoom() override;
    int RoundsPlayedInRoomCount() const override { return _stored.RoundsPlayedInRoomCount; }
    void RecordRoundStarted() override;
    int CurrentProgressInRound() const override { return _progressInRound; }
    // Adds up over the round until ResetCurrentProgressInRound sets it back to 0.
    void AddCurrentProgressInRound(int progress) override { _progressInRound += progress; }
    const std::optional<TransactionReference>& CurrentRoundTransaction() const override { return _roundTransaction; }
    void SetCurrentRoundTransaction(std::optional<TransactionReference> transaction) override {
        _roundTransaction = std::move(transaction);
    }
    void ResetCurrentProgressInRound() override;

private:
    // A copy of the stored record's numbers. The rest of the record is used where it is stored.
    struct Numbers {
        // 0 only until the first Load, which raises it to at least 1.
        int CurrentRoomNumber = 0;
        int LastActiveModesCount = 0;
        int CurrentActiveModeId = 0;
        int RoundsPlayedInRoomCount = 0;
    };

    // Creates the record if it is missing.
    RoomTargetProgressionDto& Stored();
    void Load();
    void Save();
    void OnStateChanged();

    Ref<RoomFeatureState> _state;
    Numbers _stored;
    int _cardsCountIndex = 0;
    // Empty while no hold is in force; RoundRoomNumber then follows the current room.
    std::optional<int> _roundRoom;
    int _progressInRound = 0;
    std::optional<TransactionReference> _roundTransaction;
    Event<> _roomChanged;
    Event<int, int> _roomCompleted;
    Subscription _stateChanged;
};

}  // namespace Kavo::Features::Room
