#pragma once

namespace Kavo::Bingo::Room {

class IBingoRoomAudioPlayer {
public:
    virtual ~IBingoRoomAudioPlayer() = default;
    virtual void PlayValidDaubSound() = 0;
    virtual void PlayInvalidDaubSound() = 0;
    virtual void PlayBingoSound() = 0;
    virtual void PlayInRoundBingoRewardsReachChestSound() = 0;
};

}  // namespace Kavo::Bingo::Room
