/*
 * Turns what happens in a round into cue ids and passes them to the playback service, which picks
 * the container and plays them. The class holds no state besides that service, so its methods need
 * no order of calls, and the Play methods don't wait for their sounds. A cue that PreloadAsync()
 * leaves out can still be played, but has to load first.
 */
#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Audio/AudioPlaybackService.h"
#include "Kavo/Bingo/Modules/Core/Room/Audio/IBingoRoomAudioPlayer.h"
#include "Kavo/Core/Audio/AudioCueIds.h"

namespace Kavo::Bingo::Room {

class BingoRoomAudioPlayer final : public Object, public IBingoRoomAudioPlayer {
public:
    explicit BingoRoomAudioPlayer(Ref<IAudioPlaybackService> playback) : _playback(std::move(playback)) {}

    Task<> PreloadAsync(CancellationToken token) override;
    // The number is passed on unchecked. PreloadAsync() covers 1 to 75; an id that the catalog
    // lacks is reported by the playback service and stays silent.
    void PlayBallNumberSound(int ballNumber) override { _playback->Play(AudioCueIds::GetBallCueId(ballNumber)); }
    void PlayBingoSound() override {
        // Two cues for one event. Play() returns at once, so the second doesn't wait for the first
        // to end. Only the second is among the preloaded cues.
        _playback->Play(AudioCueIds::InRoundBingo);
        _playback->Play(AudioCueIds::Bingo);
    }
    void PlayValidDaubSound() override { _playback->Play(AudioCueIds::ValidDaub); }
    void PlayInvalidDaubSound() override { _playback->Play(AudioCueIds::InvalidDaub); }
    void PlayInRoundBingoBoardExitSound() override { _playback->Play(AudioCueIds::InRoundBingoBoardExit); }
    void PlayInRoundNewBallEnterSound() override { _playback->Play(AudioCueIds::InRoundNewBallEnter); }
    // Places 1 to 3 are preloaded. A higher one is heard only if the catalog has a cue for it.
    void PlayWinnerSound(int place) override { _playback->Play(AudioCueIds::GetPlaceCueId(place)); }
    void PlayBombPowerUpSound() override { _playback->Play(AudioCueIds::BombPowerUp); }
    void PlayInRoundBingoRewardsReachChestSound() override {
        _playback->Play(AudioCueIds::InRoundBingoRewardsReachChest);
    }
    void PlayInRoundGachaRewardToChestSound() override { _playback->Play(AudioCueIds::InRoundGachaRewardToChest); }
    void PlayInRoundFatherCheerfulSound() override { _playback->Play(AudioCueIds::InRoundFatherCheerful); }
    void PlayInRoundChestOpenSound() override { _playback->Play(AudioCueIds::InRoundChestOpen); }
    void PlayInRoundChestCloseSound() override { _playback->Play(AudioCueIds::InRoundChestClose); }
    void PlayInRoundTargetArrivalSound() override { _playback->Play(AudioCueIds::InRoundRoomTargetArrival); }
    void PlayInRoundRoundOverEnterSound() override { _playback->Play(AudioCueIds::InRoundRoundOverIn); }
    void PlayInRoundRoundOverExitSound() override { _playback->Play(AudioCueIds::InRoundRoundOverOut); }
    void PlayInRoundPUChargerSound(int progress) override {
        _playback->Play(AudioCueIds::GetInRoundPUChargerCueId(progress));
    }
    void PlayInRoundPUAwarded() override { _playback->Play(AudioCueIds::InRoundPUReward); }
    void PlayInRoundDaubPowerUpDaubSound() override { _playback->Play(AudioCueIds::InRoundDaubPowerUpDaub); }
    void PlayInRoundFatherThrilledSound() override { _playback->Play(AudioCueIds::InRoundFatherThrilled); }

private:
    Ref<IAudioPlaybackService> _playback;
};

}  // namespace Kavo::Bingo::Room
