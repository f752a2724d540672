#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"
#include "Kavo/Bingo/Modules/Core/Round/Api/StartRoundDataModel.h"

namespace Kavo::Bingo::RoundLastChance {

// Keeps the cannon's shots of the round, in their order, and which of its outcomes each shot was aimed at.
class ILastChanceConfigurationProvider {
public:
    virtual ~ILastChanceConfigurationProvider() = default;
    virtual const std::vector<Round::CannonShotDataModel>& Shots() const = 0;
    // The index of the chosen outcome, by the shot's place from 0. Shots that haven't been aimed yet are missing.
    virtual const OrderedMap<int, int>& SelectedOutcomeIndices() const = 0;
    // Whether the shot takes the scores of bingos, by the shot's place.
    virtual const OrderedMap<int, bool>& SelectedScoreTypes() const = 0;
    virtual Event<>& OutcomeSelected() = 0;
    // Replaces all shots, and forgets the outcomes that were chosen for the earlier ones.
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
