/*
 * Rates the cells on demand for debugging. Created makes the object reachable through a weak
 * static and subscribes to the event that delivers the cards. GetEvaluatedCells then chooses a
 * shot and passes the cards, their patterns and the shot's weights to the calculator.
 */
#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/CellScores/BingoCardsCellScoreDebugBridge.h"

namespace Kavo::Bingo::LastChanceCannon {

// Weak, so that the static doesn't keep a bridge alive after its scope has released it. Current()
// returns null from then on.
static Weak<BingoCardsCellScoreDebugBridge> current;

Ref<BingoCardsCellScoreDebugBridge> BingoCardsCellScoreDebugBridge::Current() {
    return current.lock();
}

void BingoCardsCellScoreDebugBridge::Created() {
    Object::Created();
    current = Self(this);
    _cardsReady = _roomEventBus->Subscribe<Room::CardsReadyEvent>(this, &BingoCardsCellScoreDebugBridge::OnCardsReady);
}

void BingoCardsCellScoreDebugBridge::Dispose() {
    _cardsReady.Reset();
    _cards.clear();
    // The bridge of the next round may have taken its place already.
    if (current.lock().get() == this) {
        current.reset();
    }
}

ScoredCells BingoCardsCellScoreDebugBridge::GetEvaluatedCells() {
    const auto& shots = _configurationProvider->Shots();
    auto resolved = _configurationProvider->SelectedOutcomeIndices().size();
    // With two outcomes selected this is shot 1. None selected is handled apart, since subtracting
    // 1 from an unsigned 0 would wrap around.
    auto shot = resolved == 0 ? 0 : resolved - 1;
    if (_cards.empty() || shot >= shots.size()) {
        return {};
    }
    PatternsByCard patterns;
    for (const auto& card : _cards) {
        patterns.emplace(card->Id(), _roundDataService->GetBingoPatternsForCard(card->Id()));
    }
    _candyTargetsResolver->ResolveTargets(_cards);
    const auto& round = _roundDataService->RoundData();
    const auto& scores = shots[shot].Experiencies;
    // Round data, its experience and the modifiers may each be absent, and the cells are then
    // rated with an empty list.
    return _cellScoresCalculator->GetScoredCells(_cards, patterns,
                                                 round && round->Experience
                                                     ? round->Experience->Modifiers.value_or(ExperienceModifiers())
                                                     : ExperienceModifiers(),
                                                 CellScoresMap::Map(scores.Bingo), CellScoresMap::Map(scores.NoBingo));
}

}  // namespace Kavo::Bingo::LastChanceCannon
