#pragma once

#include "Base/Random.h"
#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/CellScores/CellScores.h"

namespace Kavo::Bingo::LastChanceCannon {

// Where a shot goes: one cell of each card that has an open one, in the order of the cards.
struct CannonShotResult {
    std::vector<CardCellData> Targets;
    // The index of the outcome that the shot meets; of the last outcome if it meets none.
    int SelectedOutcomeIndex = 0;
    bool UsedBingoScores = false;
};

// Aims the shots. For each shot the server lists outcomes in the order of its preference: how many cards win, and how
// many bingos they win in all. The first outcome that some choice of cells meets exactly is taken, counting all that
// bombs and candies set off. Choices with the highest scores are tried first, and equal ones in random order. The
// random numbers are the same for each visit to a room, so the order in which they are drawn matters.
class LastChanceCannonTargetCalculator final : public Object {
public:
    LastChanceCannonTargetCalculator(Ref<ICellScoresCalculator> scores, Ref<IDaubChainCalculator> chains,
                                     Ref<IDaubChainBingoCalculator> bingos)
        : _scores(std::move(scores)), _chains(std::move(chains)), _bingos(std::move(bingos)) {}

    // The shot's number is only logged.
    CannonShotResult GetTargets(const BingoCardList& cards, const Round::CannonShotDataModel& shot, int shotNumber,
                                const PatternsByCard& patterns, const ExperienceModifiers& experience);

private:
    Ref<ICellScoresCalculator> _scores;
    Ref<IDaubChainCalculator> _chains;
    Ref<IDaubChainBingoCalculator> _bingos;
    Random _random{0};
};

}  // namespace Kavo::Bingo::LastChanceCannon
