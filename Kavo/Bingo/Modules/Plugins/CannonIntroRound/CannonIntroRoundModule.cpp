/*
 * Describes the cannon's tutorial as data and hands the work to the shared intro for last chances.
 * The module supplies the texts, prefabs and step, and the loader is given the cannon's service as
 * a type.
 */
#include "Kavo/Bingo/Modules/Plugins/CannonIntroRound/CannonIntroRoundModule.h"

#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/LastChanceCannonModule.h"

namespace Kavo::Bingo::CannonIntroRound {

// With constinit the compiler rejects values that need code at startup, so this is ready before
// any dynamic initialisation.
constinit const LastChanceIntro::LastChanceIntroKind CannonIntroRoundModule::Kind{
    .Activity = LastChanceCannon::LastChanceCannonController::Kind,
    .StepKey = StepKey,
    .Tooltip = "BingoRoom/Prefabs/Ftue/CannonIntroTooltip",
    .Rules = "BingoRoom/Prefabs/Ftue/Rules/Cannon/RulesPopupDefinition",
    .Errors = {.NoPanel = {Errors::Bingo::Ftue::CannonIntroPanelViewNotFoundWarning,
                           "Last chance panel view not found; spotlight skipped."},
               .NoButton = {Errors::Bingo::Ftue::CannonIntroSlotTransformInvalidWarning,
                            "The last chance has no cannon; spotlight skipped."}}};

void CannonIntroRoundModule::LoadAtBootstrap(ContainerBuilder& builder) {
    LastChanceIntro::LoadLastChanceIntro<CannonIntroRoundModule, LastChanceCannon::ILastChanceCannonService>(builder);
}

}  // namespace Kavo::Bingo::CannonIntroRound
