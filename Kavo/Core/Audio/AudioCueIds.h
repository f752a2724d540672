/*
 * Gives code fixed names for the cues it plays, so that a caller passes a constant instead of
 * spelling out a string. The catalogue finds a cue by an exact match, so each name here must equal
 * the id there letter by letter. Three families of cues are numbered, and their ids are put
 * together at run time from a prefix and a number. Nothing here checks that a cue exists: an
 * unknown id shows only when the catalogue is asked for it and FindCue gives null.
 */
#pragma once

namespace Kavo::Core {

// The cues that code plays. The catalogue tells what each sounds like and which service plays it.
namespace AudioCueIds {

// Music, which IBackgroundMusicService plays.
inline constexpr auto LobbyMusic = "LobbyMusic";
inline constexpr auto SummaryMusic = "SummaryMusic";
inline constexpr auto RoomMusic = "RoomMusic";
inline constexpr auto WelcomeRoundMusic = "WelcomeRoundMusic";

// What players do in a round.
inline constexpr auto Bingo = "Bingo";
inline constexpr auto ValidDaub = "ValidDaub";
inline constexpr auto InvalidDaub = "InvalidDaub";
inline constexpr auto BombPowerUp = "BombPowerUp";
inline constexpr auto DaubCoin = "DaubCoin";

// The welcome round.
inline constexpr auto FtueCheetahRoar = "FtueCheetahRoar";
inline constexpr auto FtueRoundEnd = "FtueRoundEnd";
inline constexpr auto FtueTapToContinue = "FtueTapToContinue";
inline constexpr auto FtueStartWaves = "FtueStartWaves";
inline constexpr auto FtueRoomTargetTooltipEnter = "FtueRoomTargetTooltipEnter";
inline constexpr auto FtueRoomTargetTooltipExit = "FtueRoomTargetTooltipExit";
inline constexpr auto FtuePopupOpen = "FtuePopupOpen";
inline constexpr auto FtueSeagullClose = "FtueSeagullClose";
inline constexpr auto FtueSeagullDistant = "FtueSeagullDistant";
inline constexpr auto FtueRoomTargetEnter = "FtueRoomTargetEnter";
inline constexpr auto FtueTransitionToIsland = "FtueTransitionToIsland";
inline constexpr auto FtueTransitionToRound = "FtueTransitionToRound";
inline constexpr auto FtueBingoBoardEnter = "FtueBingoBoardEnter";

// What else happens in a round.
inline constexpr auto InRoundBingoRewardsReachChest = "InRoundBingoRewardsReachChest";
inline constexpr auto InRoundBingoBoardExit = "InRoundBingoBoardExit";
inline constexpr auto InRoundNewBallEnter = "InRoundNewBallEnter";
// Another id than Bingo above, so the catalogue can give the two different sounds.
inline constexpr auto InRoundBingo = "InRoundBingo";
inline constexpr auto InRoundCharacterBarCharge = "InRoundCharacterBarCharge";
inline constexpr auto InRoundCharacterBarFull = "InRoundCharacterBarFull";
inline constexpr auto InRoundGachaRewardToChest = "InRoundGachaRewardToChest";
inline constexpr auto InRoundFatherCheerful = "InRoundFatherCheerful";
inline constexpr auto InRoundChestOpen = "InRoundChestOpen";
inline constexpr auto InRoundChestClose = "InRoundChestClose";
inline constexpr auto InRoundRoomTargetArrival = "InRoundRoomTargetArrival";
inline constexpr auto InRoundRoundOverIn = "InRoundRoundOverIn";
inline constexpr auto InRoundRoundOverOut = "InRoundRoundOverOut";
inline constexpr auto InRoundPUReward = "InRoundPUReward";
inline constexpr auto InRoundDaubPowerUpDaub = "InRoundDaubPowerUpDaub";
inline constexpr auto InRoundFatherThrilled = "InRoundFatherThrilled";

// Prefixes of numbered cues, such as Ball7.
inline constexpr auto BallPrefix = "Ball";
inline constexpr auto PlacePrefix = "Place";
inline constexpr auto InRoundPUChargerPrefix = "InRoundPUCharger";
// Writes the number in decimal without padding or separator, so 7 gives "Ball7" and not "Ball07".
// The range isn't checked.
inline std::string GetBallCueId(int number) {
    // to_string comes first in importance: a C string plus the bare number would move the pointer
    // instead of joining text.
    return BallPrefix + std::to_string(number);
}
inline std::string GetPlaceCueId(int number) {
    // For example, 3 gives "Place3".
    return PlacePrefix + std::to_string(number);
}
inline std::string GetInRoundPUChargerCueId(int number) {
    // For example, 3 gives "InRoundPUCharger3".
    return InRoundPUChargerPrefix + std::to_string(number);
}

}  // namespace AudioCueIds

}  // namespace Kavo::Core
