#pragma once

#include "Kavo/Core/Storage/PartitionTransaction.h"
#include "Kavo/Features/Room/BingoPatternType.h"

namespace Kavo::Features::Room {

// Where the player is: his room, and what he did and chose there. Rooms count from 1 and are left only forwards.
class IRoomProgressService {
public:
    virtual ~IRoomProgressService() = default;
    // Raised when the player's room has changed, or what is stored of it.
    virtual Event<>& RoomChanged() = 0;
    // Raised with the number of the room that the player has left, and of the rounds that he played there. Comes before
    // RoomChanged.
    virtual Event<int, int>& RoomCompleted() = 0;

    // Call this once, at the start of the game. Before that, all numbers are 0.
    virtual void Init() = 0;
    virtual int CurrentRoomNumber() const = 0;
    virtual void ChangeRoom(int roomNumber) = 0;

    // How many modes were open when the player last looked, to announce new ones.
    virtual int LastActiveModesCount() const = 0;
    virtual void ChangeLastActiveModesCount(int count) = 0;
    virtual int CurrentActiveModeId() const = 0;
    virtual void ChangeCurrentActiveModeId(int modeId) = 0;
    virtual BingoPatternType LastPlayedBingoPatternType() const = 0;
    virtual void SetLastPlayedBingoPatternType(BingoPatternType type) = 0;
    // The player's last choice among the room's card counts. It isn't stored.
    virtual int CurrentAllowedCardsCountIndex() const = 0;
    virtual void ChangeCurrentAllowedCardsCountIndex(int index) = 0;

    // The room that the running round is played in; without one, the current room. Newer progress from the server may
    // move the player on in the midst of a round, which goes on and is paid where it began.
    virtual int RoundRoomNumber() const = 0;
    // Keeps the current room as the round's room until the subscription ends.
    [[nodiscard]] virtual Subscription HoldRoundRoom() = 0;
    virtual int RoundsPlayedInRoomCount() const = 0;
    virtual void RecordRoundStarted() = 0;
    // Of the running round, and not stored: the points for the room's target so far, and the transaction that began the
    // round. The round's later transactions name that one as their cause.
    virtual int CurrentProgressInRound() const = 0;
    virtual void AddCurrentProgressInRound(int progress) = 0;
    virtual const std::optional<TransactionReference>& CurrentRoundTransaction() const = 0;
    virtual void SetCurrentRoundTransaction(std::optional<TransactionReference> transaction) = 0;
    // Forgets the running round's points and its transaction.
    virtual void ResetCurrentProgressInRound() = 0;
};

}  // namespace Kavo::Features::Room
