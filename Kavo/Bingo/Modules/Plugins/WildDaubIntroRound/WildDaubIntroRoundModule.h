#pragma once

#include "Kavo/Bingo/Modules/Plugins/LastChanceIntro/LastChanceIntro.h"

namespace Kavo::Bingo::WildDaubIntroRound {

// Teaches wild daubs in each round of a room with this tutorial, until the player has used one.
class WildDaubIntroRoundModule final
    : public Room::ModuleBase<WildDaubIntroRoundModule, LastChanceIntro::TutorialRoundInfo<WildDaubIntroRoundModule>> {
public:
    static constexpr auto Id = "ftueWildDaub";
    static constexpr auto StepKey = Features::Ftue::FtueStepKey::RoundFtueWildDaubCompleted;
    static const LastChanceIntro::LastChanceIntroKind Kind;

    static bool IsActiveIn(const Room::RoomModulesDataModel& modules) {
        return modules.WildDaub && modules.HasFtueTutorial(Features::RoomProgression::FtueDtoTutorial::WildDaub);
    }
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::WildDaubIntroRound
