#pragma once

namespace Kavo::Bingo::Room {

// The sounds of a round, by what happens in it. Each plays at once and ends with the room at the latest.
class IBingoRoomAudioPlayer {
public:
    virtual ~IBingoRoomAudioPlayer() = default;
    // Loads the sounds that are heard most. The others load when they are first played.
    virtual Task<> PreloadAsync(CancellationToken token) = 0;
    virtual void PlayBallNumberSound(int ballNumber) = 0;
    virtual void PlayBingoSound() = 0;
    virtual void PlayValidDaubSound() = 0;
    virtual void PlayInvalidDaubSound() = 0;
    virtual void PlayInRoundBingoBoardExitSound() = 0;
    virtual void PlayInRoundNewBallEnterSound() = 0;
    virtual void PlayWinnerSound(int place) = 0;
    virtual void PlayBombPowerUpSound() = 0;
    virtual void PlayInRoundBingoRewardsReachChestSound() = 0;
    virtual void PlayInRoundGachaRewardToChestSound() = 0;
    virtual void PlayInRoundFatherCheerfulSound() = 0;
    virtual void PlayInRoundChestOpenSound() = 0;
    virtual void PlayInRoundChestCloseSound() = 0;
    virtual void PlayInRoundTargetArrivalSound() = 0;
    virtual void PlayInRoundRoundOverEnterSound() = 0;
    virtual void PlayInRoundRoundOverExitSound() = 0;
    virtual void PlayInRoundPUChargerSound(int progress) = 0;
    virtual void PlayInRoundPUAwarded() = 0;
    virtual void PlayInRoundDaubPowerUpDaubSound() = 0;
    virtual void PlayInRoundFatherThrilledSound() = 0;
};

}  // namespace Kavo::Bingo::Room
