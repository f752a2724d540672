#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"

namespace Kavo::Bingo::RoundChest {

// The chest beside the cards, into which the round's rewards fly.
class RoundChestModule final : public Room::ModuleBase<RoundChestModule> {
public:
    static constexpr auto Id = "roundChest";
    static constexpr auto Type = Room::ModuleType::Basis;
    static bool IsActiveIn(const Room::RoomModulesDataModel& modules) {
        return !modules.HasFtueTutorial(Features::RoomProgression::FtueDtoTutorial::Welcome);
    }
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

// Takes the place of RoundChestModule in the welcome round.
class WelcomeRoundChestModule final : public Room::ModuleBase<WelcomeRoundChestModule> {
public:
    static constexpr auto Id = "roundChestWelcomeRound";
    static constexpr auto Type = Room::ModuleType::Basis;
    static bool IsActiveIn(const Room::RoomModulesDataModel& modules) { return !RoundChestModule::IsActiveIn(modules); }
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::RoundChest
