#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"
#include "Kavo/Bingo/Modules/Core/Round/Api/StartRoundDataModel.h"

namespace Kavo::Bingo::RoundLastChance {

// Keeps the cannon's shots of the round, in their order, and what was chosen for them.
class ILastChanceConfigurationProvider {
public:
    virtual ~ILastChanceConfigurationProvider() = default;
    virtual const std::vector<Round::CannonShotDataModel>& Shots() const = 0;
    // By the shot's place, from 0. Shots that were not prepared yet are missing.
    virtual const OrderedMap<int, int>& SelectedOutcomeIndices() const = 0;
    // Whether the shot takes the scores of bingos, by the shot's place.
    virtual const OrderedMap<int, bool>& SelectedScoreTypes() const = 0;
    virtual Event<>& OutcomeSelected() = 0;
    // Forgets what was chosen for the earlier shots.
    virtual void SetShots(std::vector<Round::CannonShotDataModel> shots) = 0;
    virtual void RecordSelectedOutcome(int shotIndex, int outcomeIndex, bool usedBingoScores) = 0;
};

class ILastChanceCandyTargetsResolver {
public:
    virtual ~ILastChanceCandyTargetsResolver() = default;
    // Chooses anew, in the round's data, which cells the candies on these cards daub.
    virtual void ResolveTargets(const BingoCards::BingoCardList& cards) = 0;
};

}  // namespace Kavo::Bingo::RoundLastChance
