#pragma once

#include "Kavo/Bingo/Modules/Plugins/LastChanceIntro/LastChanceIntro.h"

namespace Kavo::Bingo::CannonIntroRound {

// Teaches the cannon in each round of a room with this tutorial, until the player has fired it.
class CannonIntroRoundModule final
    : public Room::ModuleBase<CannonIntroRoundModule, LastChanceIntro::TutorialRoundInfo<CannonIntroRoundModule>> {
public:
    static constexpr auto Id = "ftueCannon";
    static constexpr auto StepKey = Features::Ftue::FtueStepKey::RoundFtueCannonCompleted;
    static const LastChanceIntro::LastChanceIntroKind Kind;

    static bool IsActiveIn(const Room::RoomModulesDataModel& modules) {
        return modules.Cannon && modules.HasFtueTutorial(Features::RoomProgression::FtueDtoTutorial::Cannon);
    }
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::CannonIntroRound
