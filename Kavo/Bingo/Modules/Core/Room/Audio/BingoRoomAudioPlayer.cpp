/*
 * Lists the cues to load ahead and hands them to the playback service in one call: the bingo cue,
 * 75 balls, four single cues and 3 places, 83 in all.
 */
#include "Kavo/Bingo/Modules/Core/Room/Audio/BingoRoomAudioPlayer.h"

namespace Kavo::Bingo::Room {

static constexpr int MaxBallNumber = 75;
static constexpr int MaxPlace = 3;

Task<> BingoRoomAudioPlayer::PreloadAsync(CancellationToken token) {
    std::vector<std::string> cueIds{AudioCueIds::Bingo};
    // Balls and places count from 1, so both loops include their upper bound.
    for (int number = 1; number <= MaxBallNumber; number++) {
        cueIds.push_back(AudioCueIds::GetBallCueId(number));
    }
    for (const auto* cueId : {AudioCueIds::ValidDaub, AudioCueIds::InvalidDaub, AudioCueIds::BombPowerUp,
                              AudioCueIds::InRoundFatherCheerful}) {
        cueIds.emplace_back(cueId);
    }
    for (int place = 1; place <= MaxPlace; place++) {
        cueIds.push_back(AudioCueIds::GetPlaceCueId(place));
    }
    return _playback->PreloadAsync(std::move(cueIds), std::move(token));
}

}  // namespace Kavo::Bingo::Room
