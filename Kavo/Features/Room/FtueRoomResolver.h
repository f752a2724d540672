/*
 * Decides by room number alone whether a room is one of the first ones and whether power-ups are
 * still locked. IsFtueRoom() judges the number that it is given, while IsPowerUpLockedRoom() asks
 * the progress service for the player's current room on each call.
 */
#pragma once

#include "Kavo/Features/Room/IRoomProgressService.h"

namespace Kavo::Features::Room {

// The first rooms, in which the player learns the game.
class IFtueRoomResolver {
public:
    static constexpr int WelcomeRoomNumber = 1;
    static constexpr int PowerUpIntroRoomNumber = 3;
    static constexpr int LastFtueRoomNumber = 10;
    // Must stay one above LastFtueRoomNumber, because IsFtueRoom() compares with this constant
    // only: room 10 is in, room 11 is out.
    static constexpr int FirstNonFtueRoomNumber = 11;

    virtual ~IFtueRoomResolver() = default;
    virtual bool IsPowerUpLockedRoom() const = 0;
    virtual bool IsFtueRoom(int roomNumber) const = 0;
};

class FtueRoomResolver final : public Object, public IFtueRoomResolver {
public:
    explicit FtueRoomResolver(Ref<IRoomProgressService> progress) : _progress(std::move(progress)) {}
    // True in rooms 1 and 2, and also before the progress service's Init(), when the current room
    // is 0.
    bool IsPowerUpLockedRoom() const override { return _progress->CurrentRoomNumber() < PowerUpIntroRoomNumber; }
    bool IsFtueRoom(int roomNumber) const override { return roomNumber < FirstNonFtueRoomNumber; }

private:
    Ref<IRoomProgressService> _progress;
};

}  // namespace Kavo::Features::Room
