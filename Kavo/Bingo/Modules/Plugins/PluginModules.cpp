/*
 * Builds the list of the game's plug-in modules, from power-ups and last-chance features to intro
 * rounds, settings and paths. Each entry is a module object made on the spot, so every call of
 * PluginModules returns new ones. Being listed doesn't make a module active in a room: the players
 * module, for example, is active only if the room's data has a players section, and the power-up
 * intro only if the room has that tutorial. The modules' own behaviour lives behind the headers
 * included here, and this code only gathers them.
 */
#include "Kavo/Bingo/Modules/ModuleLists.h"
#include "Kavo/Bingo/Modules/Plugins/BingosLeft/BingosLeftModule.h"
#include "Kavo/Bingo/Modules/Plugins/BombPowerUp/BombPowerUpModule.h"
#include "Kavo/Bingo/Modules/Plugins/CandyPowerUp/CandyPowerUpModule.h"
#include "Kavo/Bingo/Modules/Plugins/CannonIntroRound/CannonIntroRoundModule.h"
#include "Kavo/Bingo/Modules/Plugins/CannonReminderRound/CannonReminderRoundModule.h"
#include "Kavo/Bingo/Modules/Plugins/CharacterChargePowerUp/CharacterChargePowerUpModule.h"
#include "Kavo/Bingo/Modules/Plugins/ClusterPowerUp/ClusterPowerUpModule.h"
#include "Kavo/Bingo/Modules/Plugins/DaubAlert/DaubAlertModule.h"
#include "Kavo/Bingo/Modules/Plugins/DaubPointer/DaubPointerModule.h"
#include "Kavo/Bingo/Modules/Plugins/DaubPowerUp/DaubPowerUpModule.h"
#include "Kavo/Bingo/Modules/Plugins/EndLastChance/EndLastChanceModule.h"
#include "Kavo/Bingo/Modules/Plugins/GachaPowerUp/GachaPowerUpModule.h"
#include "Kavo/Bingo/Modules/Plugins/InstantBingoPowerUp/InstantBingoPowerUpModule.h"
#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/LastChanceCannonModule.h"
#include "Kavo/Bingo/Modules/Plugins/LastChanceWildDaubs/LastChanceWildDaubsModule.h"
#include "Kavo/Bingo/Modules/Plugins/Path/PathModule.h"
#include "Kavo/Bingo/Modules/Plugins/PowerUpIntroRound/PowerUpIntroRoundModule.h"
#include "Kavo/Bingo/Modules/Plugins/RewardedDaubs/RewardedDaubsModule.h"
#include "Kavo/Bingo/Modules/Plugins/RoundHighlights/RoundHighlightsModule.h"
#include "Kavo/Bingo/Modules/Plugins/Players/PlayersModule.h"
#include "Kavo/Bingo/Modules/Plugins/RoundConnection/RoundConnectionModule.h"
#include "Kavo/Bingo/Modules/Plugins/RoundStartCountdown/RoundStartCountdownModule.h"
#include "Kavo/Bingo/Modules/Plugins/SearchIt/SearchItModule.h"
#include "Kavo/Bingo/Modules/Plugins/SearchIt/SearchItModule.h"
#include "Kavo/Bingo/Modules/Plugins/Settings/SettingsModule.h"
#include "Kavo/Bingo/Modules/Plugins/SuperChargerPowerUp/SuperChargerPowerUpModule.h"
#include "Kavo/Bingo/Modules/Plugins/WildDaubIntroRound/WildDaubIntroRoundModule.h"
#include "Kavo/Bingo/Modules/Plugins/WelcomeRound/WelcomeRoundModule.h"
#include "Kavo/Bingo/Modules/Plugins/XToGo/XToGoModule.h"

namespace Kavo::Bingo {

// The empty lines avoid merge conflicts.
ModuleList PluginModules() {
    // The entries are created from top to bottom, because a braced list is evaluated in the order
    // in which it is written. A new module needs its header above and an entry here, as the list
    // is written by hand and nothing in this function notices one that was left out. Most features
    // have one entry, but Settings has two: its general module and a separate one for the welcome
    // round. Keep both when changing either.
    return {
        Make<DaubPowerUp::DaubPowerUpModule>(),

        Make<ClusterPowerUp::ClusterPowerUpModule>(),

        Make<InstantBingoPowerUp::InstantBingoPowerUpModule>(),

        Make<CandyPowerUp::CandyPowerUpModule>(),

        Make<BombPowerUp::BombPowerUpModule>(),

        Make<GachaPowerUp::GachaPowerUpModule>(),

        Make<CharacterChargePowerUp::CharacterChargePowerUpModule>(),

        Make<SuperChargerPowerUp::SuperChargerPowerUpModule>(),

        Make<EndLastChance::EndLastChanceModule>(),

        Make<LastChanceWildDaubs::LastChanceWildDaubsModule>(),

        Make<LastChanceCannon::LastChanceCannonModule>(),

        Make<RewardedDaubs::RewardedDaubsModule>(),

        Make<RoundStartCountdown::RoundStartCountdownModule>(),

        Make<RoundHighlights::RoundHighlightsModule>(),

        Make<RoundConnection::RoundConnectionModule>(),

        Make<Players::PlayersModule>(),

        Make<BingosLeft::BingosLeftModule>(),

        Make<WelcomeRound::WelcomeRoundModule>(),

        Make<DaubPointer::DaubPointerModule>(),

        Make<CannonIntroRound::CannonIntroRoundModule>(),

        Make<PowerUpIntroRound::PowerUpIntroRoundModule>(),

        Make<CannonReminderRound::CannonReminderRoundModule>(),

        Make<WildDaubIntroRound::WildDaubIntroRoundModule>(),

        Make<DaubAlert::DaubAlertModule>(),

        Make<XToGo::XToGoModule>(),

        Make<Settings::SettingsModule>(),

        Make<Settings::WelcomeRoundSettingsModule>(),

        Make<SearchIt::SearchItModule>(),

        Make<Path::PathModule>(),
    };
}

}  // namespace Kavo::Bingo
