/*
 * Chooses the rules popup that a room shows, and plays the transition into the round as that popup
 * closes. The provider goes from the room's config through a table to a step key and the path of a
 * definition. It only reads the progress; marking the step is left to whoever uses the key. On
 * closing, the popup's controller runs its handlers one by one, among them the one that starts the
 * transition.
 */
#include "Kavo/Features/Lobby/FtueBingoRules/FtueBingoRules.h"

namespace Kavo::Features::Lobby {

using RoomProgression::FtueDtoTutorial;

namespace {

// One row of the table below. The order of the rows has no effect, as the room's own list decides
// which tutorial comes first.
struct Rules {
    FtueDtoTutorial Tutorial;
    const char* StepKey;
};

// The tutorials that have rules. The definition of each stands in a folder of its name. Other tutorials explain
// themselves in the round.
constexpr Rules DefinitionByTutorial[] = {
    {FtueDtoTutorial::PowerUps, Ftue::FtueStepKey::RoundFtuePowerUpsCompleted},
    {FtueDtoTutorial::Character, Ftue::FtueStepKey::RoundFtueCharacterCompleted},
    {FtueDtoTutorial::FourCards, Ftue::FtueStepKey::RoundFtueFourCardsCompleted},
    {FtueDtoTutorial::MultiBingo, Ftue::FtueStepKey::RoundFtueMultiBingoCompleted},
    {FtueDtoTutorial::PowerUpBomb, Ftue::FtueStepKey::RoundFtuePowerUpBombCompleted},
    {FtueDtoTutorial::PowerUpCandy, Ftue::FtueStepKey::RoundFtuePowerUpCandyCompleted},
    {FtueDtoTutorial::PowerUpCharacterCharge, Ftue::FtueStepKey::RoundFtuePowerUpCharacterChargeCompleted},
    {FtueDtoTutorial::PowerUpInstantBingo, Ftue::FtueStepKey::RoundFtuePowerUpInstantBingoCompleted},
    {FtueDtoTutorial::PowerUpSuperCharger, Ftue::FtueStepKey::RoundFtuePowerUpSuperChargerCompleted},
    {FtueDtoTutorial::PowerUpGacha, Ftue::FtueStepKey::RoundFtuePowerUpGachaCompleted},
    {FtueDtoTutorial::PowerUpCluster, Ftue::FtueStepKey::RoundFtuePowerUpClusterCompleted},
    {FtueDtoTutorial::PatternBlackout, Ftue::FtueStepKey::RoundFtuePatternBlackoutCompleted},
    {FtueDtoTutorial::PatternDiagonal, Ftue::FtueStepKey::RoundFtuePatternDiagonalCompleted},
    {FtueDtoTutorial::PatternSearchIt, Ftue::FtueStepKey::RoundFtuePatternSearchItCompleted},
    {FtueDtoTutorial::PatternFourCorners, Ftue::FtueStepKey::RoundFtuePatternFourCornersCompleted},
};

}  // namespace

// Example: a room lists a tutorial without a row, then PowerUps, then FourCards. The first is
// skipped and PowerUps decides: its rules are returned if its step is open, otherwise nothing.
std::optional<FtueBingoRules> FtueBingoRulesProvider::TryGetRulesToShow(int roomNumber) const {
    const auto config = _rooms->GetConfig(roomNumber);
    if (!config->Modules.Ftue) {
        return std::nullopt;
    }
    for (const auto& tutorial : config->Modules.Ftue->Tutorials) {
        const auto* rules = std::ranges::find(DefinitionByTutorial, tutorial.Type, &Rules::Tutorial);
        if (rules == std::end(DefinitionByTutorial)) {
            continue;
        }
        // Only the first tutorial with rules counts, because a room introduces one thing.
        if (_progress->IsStepCompleted(rules->StepKey)) {
            // Ends the search rather than going on, so a later tutorial stays untold even if its
            // step is still open.
            return std::nullopt;
        }
        // The type becomes part of the path, as in
        // BingoRoom/Prefabs/Ftue/Rules/PowerUps/RulesPopupDefinition. A new row therefore needs an
        // asset in a folder of that name.
        return FtueBingoRules{rules->StepKey,
                              Text::Format("BingoRoom/Prefabs/Ftue/Rules/{0}/RulesPopupDefinition", tutorial.Type)};
    }
    return std::nullopt;
}

Task<> BcsRulesPopupClosingHandler::HandleClosingAsync(CancellationToken token) {
    return _animations->AnimateAsync(
        TransitionShowAnimation{.TransitionType = TransitionType::RoomBingoPattern, .Screen = Core::Screen::Room},
        std::move(token));
}

// Each handler is awaited before the next begins, and one that throws keeps the rest from running.
Task<> BcsRulesPopupController::OnClosedAsync(CancellationToken token) {
    for (const auto& handler : _closingHandlers) {
        // Checked before every handler, so that none starts after a cancellation, even if the one
        // before ignored the token.
        token.ThrowIfCancelled();
        co_await handler->HandleClosingAsync(token);
    }
}

void FtueBingoRulesInstaller::Install(ContainerBuilder& builder) {
    builder.Register<FtueBingoRulesProvider>(Lifetime::Singleton).As<IFtueBingoRulesSelector>();
    builder.Register<BcsRulesPopupController>(Lifetime::Transient);
    // Registered by its interface, since the controller takes a list of these handlers and knows
    // none of them by type.
    builder.Register<BcsRulesPopupClosingHandler>(Lifetime::Singleton).As<IBcsRulesPopupClosingHandler>();
}

}  // namespace Kavo::Features::Lobby
