/*
 * Fills a cheats tab with a button that plays the Tambo Time hint on demand.
 */
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/Cheats/TamboTimeCheatsTabHandler.h"

#include "Kavo/Bingo/Modules/Basis/RoundLastChance/RoundLastChanceModule.h"

namespace Kavo::Bingo::RoundLastChance {

static const ClassLogger Log("TamboTimeCheatsTabHandler");

void TamboTimeCheatsTabHandler::BuildContent() {
    AddSectionHeader("Tambo Time");
    // Nobody waits for the hint, so Forget gets the log.
    AddButton("Show Tambo Time hint", [this] { Forget(_animator->ShowAsync(TamboTimeHintViewPath, {}), Log, {}); });
}

}  // namespace Kavo::Bingo::RoundLastChance
