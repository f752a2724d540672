/*
 * Defines the keys of the tutorial steps and the interface through which features ask for,
 * complete and reset them. The service takes plain strings, so a feature can also use keys of its
 * own, which it names through IFtueStepKeyProvider. Whoever shows a tutorial asks IsStepCompleted
 * first and calls CompleteStep at its end, and ProgressUpdated tells the others to ask again.
 */
#pragma once

namespace Kavo::Features::Ftue {

// The tutorial steps of a player's first time. Their keys are stored, so they must never change.
namespace FtueStepKey {
inline constexpr auto RoundFtueWelcomeCompleted = "round_ftue_welcome_completed";
// The only key here that doesn't end in "_completed". It has to stay so, since players' stores
// hold it in this form.
inline constexpr auto LobbyFtueFirstItemPurchase = "lobby_ftue_first_item_purchase";
inline constexpr auto LobbyFtueSceneCompleted = "lobby_ftue_scene_completed";
// Written "powerups" here, but "pu" in the keys of the single power-ups below. Making them alike
// would lose the progress stored under the old key, and the tutorial would count as not completed.
inline constexpr auto RoundFtuePowerUpsCompleted = "round_ftue_powerups_completed";
inline constexpr auto RoundFtueCharacterCompleted = "round_ftue_character_completed";
inline constexpr auto RoundFtueCannonCompleted = "round_ftue_cannon_completed";
inline constexpr auto RoundFtueFourCardsCompleted = "round_ftue_four_cards_completed";
inline constexpr auto RoundFtueCannonReminderCompleted = "round_ftue_cannon_reminder_completed";
inline constexpr auto RoundFtueWildDaubCompleted = "round_ftue_wild_daub_completed";
inline constexpr auto RoundFtueMultiBingoCompleted = "round_ftue_multi_bingo_completed";
inline constexpr auto RoundFtuePowerUpBombCompleted = "round_ftue_pu_bomb_completed";
inline constexpr auto RoundFtuePowerUpCandyCompleted = "round_ftue_pu_candy_completed";
inline constexpr auto RoundFtuePowerUpCharacterChargeCompleted = "round_ftue_pu_character_charge_completed";
inline constexpr auto RoundFtuePowerUpClusterCompleted = "round_ftue_pu_cluster_completed";
inline constexpr auto RoundFtuePowerUpGachaCompleted = "round_ftue_pu_gacha_completed";
inline constexpr auto RoundFtuePowerUpInstantBingoCompleted = "round_ftue_pu_instant_bingo_completed";
inline constexpr auto RoundFtuePowerUpSuperChargerCompleted = "round_ftue_pu_super_charger_completed";
inline constexpr auto RoundFtuePatternBlackoutCompleted = "round_ftue_pattern_blackout_completed";
inline constexpr auto RoundFtuePatternDiagonalCompleted = "round_ftue_pattern_diagonal_completed";
inline constexpr auto RoundFtuePatternSearchItCompleted = "round_ftue_pattern_search_it_completed";
inline constexpr auto RoundFtuePatternFourCornersCompleted = "round_ftue_pattern_four_corners_completed";

// Type and size are deduced from the entries, so the compiler doesn't notice a key that is missing
// here. Whoever adds a constant above has to add it to this list too.
inline constexpr std::array All{
    RoundFtueWelcomeCompleted,
    LobbyFtueFirstItemPurchase,
    LobbyFtueSceneCompleted,
    RoundFtuePowerUpsCompleted,
    RoundFtueCharacterCompleted,
    RoundFtueCannonCompleted,
    RoundFtueFourCardsCompleted,
    RoundFtueCannonReminderCompleted,
    RoundFtueWildDaubCompleted,
    RoundFtueMultiBingoCompleted,
    RoundFtuePowerUpBombCompleted,
    RoundFtuePowerUpCandyCompleted,
    RoundFtuePowerUpCharacterChargeCompleted,
    RoundFtuePowerUpClusterCompleted,
    RoundFtuePowerUpGachaCompleted,
    RoundFtuePowerUpInstantBingoCompleted,
    RoundFtuePowerUpSuperChargerCompleted,
    RoundFtuePatternBlackoutCompleted,
    RoundFtuePatternDiagonalCompleted,
    RoundFtuePatternSearchItCompleted,
    RoundFtuePatternFourCornersCompleted,
};
}  // namespace FtueStepKey

// Names the steps that a feature adds, so that developers can complete them with all others.
class IFtueStepKeyProvider {
public:
    virtual ~IFtueStepKeyProvider() = default;
    // Returned by value, so a provider can put its keys together at the time of the call.
    virtual std::vector<std::string> Keys() const = 0;
};

// Which tutorials the player has behind him.
class IFtueProgressService {
public:
    virtual ~IFtueProgressService() = default;

    virtual Event<>& ProgressUpdated() = 0;
    // A key that was never completed gives false, and so does an unknown one: a misspelt key looks
    // like a tutorial that is still to come.
    virtual bool IsStepCompleted(std::string_view stepKey) const = 0;
    virtual void CompleteStep(const std::string& stepKey) = 0;
    virtual void ResetStep(const std::string& stepKey) = 0;
    virtual void ResetAll() = 0;
};

}  // namespace Kavo::Features::Ftue
