#pragma once

#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/CellScores/DaubChains.h"

// How attractive a shot of the cannon at each open cell is.
namespace Kavo::Bingo::LastChanceCannon {

enum class CellScoreKey : std::int32_t {
    AddsOneToGo,
    CharacterChargeBase,
    CharacterChargeOneBefore,
    CharacterChargeComplete,
    GachaModifier,
    BingoByChainReaction,
    BingoByOneToGo,
};

struct CellScoreCount {
    CellScoreKey Key = CellScoreKey::AddsOneToGo;
    int Count = 0;
    bool operator==(const CellScoreCount&) const = default;
};

// The weights of the counts, as the server sends them for each shot. Counts that it doesn't name weigh nothing.
class CellScoresMap {
public:
    static CellScoresMap Map(const std::vector<Round::CannonExperienceSlotDataModel>& serverScores);
    int Get(CellScoreKey key) const {
        auto found = _weights.find(key);
        return found == _weights.end() ? 0 : found->second;
    }

private:
    std::unordered_map<CellScoreKey, int> _weights;
};

struct CellScoreModel {
    int CardId = 0;
    int CellIndex = 0;
    // How many bingos the cell's daub wins on all cards together, but at most as many as its own card can still win.
    int BingoCount = 0;
    int Score = 0;
    int NoBingoScore = 0;
    // How much each provider added to the score, by the provider's name.
    std::map<std::string, int> ScoreSources;
    std::map<std::string, int> NoBingoScoreSources;
};

// The open cells of each card, by card id.
using ScoredCells = OrderedMap<int, std::vector<CellScoreModel>>;

// Counts one kind of thing that a cell's daub and its chain achieve.
class ICellScoreProvider {
public:
    virtual ~ICellScoreProvider() = default;
    virtual const char* Name() const = 0;
    virtual void CollectCounts(const BingoCardList& cards, const ICardCell& cell, const PatternsByCard& patterns,
                               const DaubChain& chain, std::vector<CellScoreCount>& output) const = 0;
};

class ICellScoresCalculator {
public:
    virtual ~ICellScoresCalculator() = default;
    // `patterns` has an entry for each card.
    virtual ScoredCells GetScoredCells(const BingoCardList& cards, const PatternsByCard& patterns,
                                       const ExperienceModifiers& experience, const CellScoresMap& bingoScores,
                                       const CellScoresMap& noBingoScores) = 0;
};

class CellScoresCalculator final : public Object, public ICellScoresCalculator {
public:
    CellScoresCalculator(Ref<IDaubChainCalculator> daubChainCalculator,
                         Ref<IDaubChainBingoCalculator> daubChainBingoCalculator,
                         std::vector<Ref<ICellScoreProvider>> scoreProviders)
        : _daubChainCalculator(std::move(daubChainCalculator)),
          _daubChainBingoCalculator(std::move(daubChainBingoCalculator)),
          _scoreProviders(std::move(scoreProviders)) {}

    ScoredCells GetScoredCells(const BingoCardList& cards, const PatternsByCard& patterns,
                               const ExperienceModifiers& experience, const CellScoresMap& bingoScores,
                               const CellScoresMap& noBingoScores) override;

private:
    Ref<IDaubChainCalculator> _daubChainCalculator;
    Ref<IDaubChainBingoCalculator> _daubChainBingoCalculator;
    std::vector<Ref<ICellScoreProvider>> _scoreProviders;
    std::vector<CellScoreCount> _counts;
};

// Counts how many more patterns lack only one daub after the chain than before it.
class AddsOneToGoScoreProvider final : public Object, public ICellScoreProvider {
public:
    const char* Name() const override { return "AddsOneToGo"; }
    void CollectCounts(const BingoCardList& cards, const ICardCell& cell, const PatternsByCard& patterns,
                       const DaubChain& chain, std::vector<CellScoreCount>& output) const override;
};

// Counts the gachas that the chain opens.
class GachaPowerUpScoreProvider final : public Object, public ICellScoreProvider {
public:
    const char* Name() const override { return "GachaModifier"; }
    void CollectCounts(const BingoCardList& cards, const ICardCell& cell, const PatternsByCard& patterns,
                       const DaubChain& chain, std::vector<CellScoreCount>& output) const override;
};

// Counts the bingos that the chain wins beyond those of the cell alone.
class BingoByChainReactionScoreProvider final : public Object, public ICellScoreProvider {
public:
    explicit BingoByChainReactionScoreProvider(Ref<IDaubChainBingoCalculator> daubChainBingoCalculator)
        : _daubChainBingoCalculator(std::move(daubChainBingoCalculator)) {}
    const char* Name() const override { return "BingoByChainReaction"; }
    void CollectCounts(const BingoCardList& cards, const ICardCell& cell, const PatternsByCard& patterns,
                       const DaubChain& chain, std::vector<CellScoreCount>& output) const override;

private:
    Ref<IDaubChainBingoCalculator> _daubChainBingoCalculator;
};

// Counts the patterns that lack only this cell.
class BingoBySingleCellOneToGoScoreProvider final : public Object, public ICellScoreProvider {
public:
    const char* Name() const override { return "BingoByOneToGo"; }
    void CollectCounts(const BingoCardList& cards, const ICardCell& cell, const PatternsByCard& patterns,
                       const DaubChain& chain, std::vector<CellScoreCount>& output) const override;
};

}  // namespace Kavo::Bingo::LastChanceCannon
