/*
 * Describes the wild daub tutorial as data and leaves its course to the shared last chance intro.
 * Kind names the activity to teach, the step to complete, the prefabs to show and the warnings for
 * a missing panel or button; LoadAtBootstrap() ties the shared code to this module and to the wild
 * daubs' service.
 */
#include "Kavo/Bingo/Modules/Plugins/WildDaubIntroRound/WildDaubIntroRoundModule.h"

#include "Kavo/Bingo/Modules/Plugins/LastChanceWildDaubs/LastChanceWildDaubsModule.h"

namespace Kavo::Bingo::WildDaubIntroRound {

// With constinit the value is there before any code runs, so other static objects can use it
// whatever the order in which they are set up.
constinit const LastChanceIntro::LastChanceIntroKind WildDaubIntroRoundModule::Kind{
    .Activity = LastChanceWildDaubs::LastChanceWildDaubsController::Kind,
    .StepKey = StepKey,
    .Tooltip = "BingoRoom/Prefabs/Ftue/WildDaubIntroTooltip",
    .Rules = "BingoRoom/Prefabs/Ftue/Rules/WildDaub/RulesPopupDefinition",
    .Errors = {.NoPanel = {Errors::Bingo::Ftue::WildDaubIntroPanelViewNotFoundWarning,
                           "Last chance panel view not found; spotlight skipped."},
               .NoButton = {Errors::Bingo::Ftue::WildDaubIntroSlotTransformMissingWarning,
                            "The last chance has no wild daubs; spotlight skipped."}},
    .AreOnlyWinningCellsLit = true};

void WildDaubIntroRoundModule::LoadAtBootstrap(ContainerBuilder& builder) {
    LastChanceIntro::LoadLastChanceIntro<WildDaubIntroRoundModule, LastChanceWildDaubs::ILastChanceWildDaubsService>(
        builder);
}

}  // namespace Kavo::Bingo::WildDaubIntroRound
