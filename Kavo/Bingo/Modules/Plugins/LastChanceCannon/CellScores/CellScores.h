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

// The weights of the counts, as the server sends them for each shot; what it doesn't name weighs nothing.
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
    // Over all cards, but at most what the scored card can still win.
    int BingoCount = 0;
    int Score = 0;
    int NoBingoScore = 0;
    // What each provider gave of it.
    std::map<std::string, int> ScoreSources;
    std::map<std::string, int> NoBingoScoreSources;
};

// The open cells of each card, by card id.
using ScoredCells = OrderedMap<int, std::vector<CellScoreModel>>;

// One kind of thing that a daub and its chain achieve.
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
    // Each card has its patterns.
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

// Patterns that would lack one daub afterwards, beyond those that do now.
class AddsOneToGoScoreProvider final : public Object, public ICellScoreProvider {
public:
    const char* Name() const override { return "AddsOneToGo"; }
    void CollectCounts(const BingoCardList& cards, const ICardCell& cell, const PatternsByCard& patterns,
                       const DaubChain& chain, std::vector<CellScoreCount>& output) const override;
};

// Gachas that the chain opens.
class GachaPowerUpScoreProvider final : public Object, public ICellScoreProvider {
public:
    const char* Name() const override { return "GachaModifier"; }
    void CollectCounts(const BingoCardList& cards, const ICardCell& cell, const PatternsByCard& patterns,
                       const DaubChain& chain, std::vector<CellScoreCount>& output) const override;
};

// Bingos that the chain wins beyond those of the cell alone.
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

// Patterns that lack only this cell.
class BingoBySingleCellOneToGoScoreProvider final : public Object, public ICellScoreProvider {
public:
    const char* Name() const override { return "BingoByOneToGo"; }
    void CollectCounts(const BingoCardList& cards, const ICardCell& cell, const PatternsByCard& patterns,
                       const DaubChain& chain, std::vector<CellScoreCount>& output) const override;
};

}  // namespace Kavo::Bingo::LastChanceCannon
