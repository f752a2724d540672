/*
 * Measures how long it takes to score the open cells of four cards and to plan a cannon shot on
 * them. Each benchmark builds its round and calculators before the timed loop, so only the scoring
 * or planning call is measured. `FourCards` supplies cards, patterns, modifiers and the classic
 * calculators. The path benchmark replaces the score and bingo calculators with its own and keeps
 * the shared chain calculator.
 */
#include <benchmark/benchmark.h>

#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/LastChanceCannonTargetCalculator.h"
#include "Kavo/Bingo/Modules/Plugins/Path/PathScores.h"
#include "Kavo/Bingo/Testing/TestCards.h"

namespace Kavo::Bingo::LastChanceCannon {
namespace {

// Four cards in the middle of a round, with a bomb and a candy on each that set each other off.
class FourCards {
public:
    // A daub of cell 2 on card 0 shows the chain: its bomb reaches cells 3 and 18 and cell 3 of
    // card 3. The candies on these two cells 3 add cell 4 of card 0 and cells 4 and 18 of card 3,
    // seven cells in all. Targets that lead back are in the chain already, which ends it.
    explicit FourCards(const std::vector<int>& daubed = {0, 6, 8, 12, 14, 20, 23}) {
        for (int id = 0; id < 4; id++) {
            auto on = [&](int index, ModifierType type) {
                // The size is read before the entry is added, so the id equals the entry's index:
                // 0 for the first card's bomb, 1 for its candy. The modifier below takes the same
                // id, by which `GetChainTargets` finds its targets.
                Experience.push_back({.ExperienceId = static_cast<int>(Experience.size()),
                                      .Details = MakeTestDetails({{id, index + 1}, {id, 18}, {3 - id, 3}})});
                return std::make_shared<CellModifierModel>(
                    CellModifierModel{index, type, Experience.back().ExperienceId, CellModState::Active});
            };
            Cards.push_back(MakeTestCard(id, 3, daubed, {on(2, ModifierType::Bomb), on(3, ModifierType::Candy)}));
            Patterns.emplace(id, BingoPatternsProvider().GetPatternsById({BingoPatternDtoType::Classic}));
        }
    }
    ~FourCards() {
        for (const auto& card : Cards) {
            card->Dispose();
        }
        _world->Dispose();
    }

private:
    FrameLoop _loop;
    // Must stay below `_loop`, from which it is made, because members are initialized in the order
    // of their declaration.
    const Ref<Scene> _world = Make<Scene>(_loop);

public:
    BingoCardList Cards;
    PatternsByCard Patterns;
    ExperienceModifiers Experience;
    const Ref<IDaubChainCalculator> Chains = Make<DaubChainCalculator>(std::vector<Ref<IModifierChainTriggerProvider>>{
        Make<BombModifierChainTriggerProvider>(), Make<CandyModifierChainTriggerProvider>()});
    const Ref<IDaubChainBingoCalculator> Bingos =
        Make<DaubChainBingoCalculator>(std::vector<Ref<IModifierBingoContributionProvider>>());
    // Uses `Chains` and `Bingos`, so both must be declared above it.
    const Ref<ICellScoresCalculator> Scores = Make<CellScoresCalculator>(
        Chains, Bingos,
        std::vector<Ref<ICellScoreProvider>>{Make<AddsOneToGoScoreProvider>(), Make<GachaPowerUpScoreProvider>(),
                                             Make<BingoByChainReactionScoreProvider>(Bingos),
                                             Make<BingoBySingleCellOneToGoScoreProvider>()});
};

void ScoreTheCellsOfFourCards(benchmark::State& state) {
    FourCards round;
    auto weights = CellScoresMap::Map({{"INCREASE_1TG", 10}});
    for (auto _ : state) {
        // Keeps the compiler from dropping a call whose result is not used.
        benchmark::DoNotOptimize(
            round.Scores->GetScoredCells(round.Cards, round.Patterns, round.Experience, weights, weights));
    }
}
BENCHMARK(ScoreTheCellsOfFourCards)->Unit(benchmark::kMicrosecond);

// Planning a shot should take less than 5 ms, because it happens while the player's tap is handled.
const Round::CannonShotDataModel Shot{
    .Outcomes = {{.UniqueBingoCount = 3}, {.UniqueBingoCount = 2}, {.UniqueBingoCount = 1}, {}},
    .Experiencies = {.Bingo = {{"INCREASE_1TG", 5}}, .NoBingo = {{"INCREASE_1TG", 10}}}};

void PlanAShotInAClassicRoom(benchmark::State& state) {
    FourCards round;
    LastChanceCannonTargetCalculator calculator(round.Scores, round.Chains, round.Bingos);
    for (auto _ : state) {
        benchmark::DoNotOptimize(calculator.GetTargets(round.Cards, Shot, 0, round.Patterns, round.Experience));
    }
}
// The time is reported in microseconds, so the limit of 5 ms reads as 5000.
BENCHMARK(PlanAShotInAClassicRoom)->Unit(benchmark::kMicrosecond);

// All bombs win the same bingo, so the search for two finds nothing and goes on until it gives up.
void GiveUpOutcomesThatNothingMeets(benchmark::State& state) {
    FourCards round({});
    // From here on, each bomb and candy hits cell 4 of card 3 and nothing else.
    for (auto& modifier : round.Experience) {
        modifier.Details = MakeTestDetails({{3, 4}});
    }
    // With cells 0 to 3 daubed, cell 4 completes a pattern on card 3. Chains that start on
    // different cards meet there, so combining them adds no second bingo.
    for (std::size_t cell = 0; cell < 4; cell++) {
        round.Cards[3]->Cells()[cell]->Daub(DaubSource::Player, true);
    }
    LastChanceCannonTargetCalculator calculator(round.Scores, round.Chains, round.Bingos);
    const Round::CannonShotDataModel shot{.Outcomes = {{.UniqueBingoCount = 2}, {}}};
    for (auto _ : state) {
        benchmark::DoNotOptimize(calculator.GetTargets(round.Cards, shot, 0, round.Patterns, round.Experience));
    }
}
BENCHMARK(GiveUpOutcomesThatNothingMeets)->Unit(benchmark::kMicrosecond);

// Two characters from the top to the bottom, each with two targets.
void PlanAShotInAPathRoom(benchmark::State& state) {
    // The daubed cells include a run from 0 to 17 and one from 4 to 13, in steps of 1 or 5. The
    // targets 20 and 24 are daubed too, which leaves open the target 22 that both characters
    // share.
    FourCards round({0, 5, 6, 11, 12, 17, 4, 9, 14, 13, 20, 24});
    Ref<Room::IBingoRoomEventBus> bus = Make<Room::BingoRoomEventBus>();
    auto config = Make<Path::PathRoundConfigService>(bus);
    Round::StartRoundDataModel data{
        .Path = Round::PathDataModel{.RequiredTargetCount = 1, .Characters = {{0, {20, 22}}, {4, {24, 22}}}}};
    // `config` gets the path data only through this event, so it has to be on the bus before the
    // event is published.
    bus->Publish(Room::RoundDataLoadedEvent{std::make_shared<const Round::StartRoundDataModel>(data)});
    auto info = Make<Path::PathInfoProvider>();
    info->Collect({.Path = Features::RoomProgression::PathDataModel{.MechanicType = Path::PathDtoMechanicType::OneToX}},
                  {});
    auto rules = Make<Path::PathBingoCalculator>(info);
    Ref<IDaubChainBingoCalculator> bingos = Make<Path::PathDaubChainBingoCalculator>(
        std::vector<Ref<IModifierBingoContributionProvider>>(), Make<Path::PathCompletionService>(config, rules));
    // The same `bingos` goes to the score calculator, the chain reaction provider and the target
    // calculator, so that all of them count bingos by the path rules.
    LastChanceCannonTargetCalculator calculator(
        Make<CellScoresCalculator>(
            round.Chains, bingos,
            std::vector<Ref<ICellScoreProvider>>{Make<Path::PathAddsOneToGoScoreProvider>(config, rules),
                                                 Make<Path::PathBingoBySingleCellOneToGoScoreProvider>(config, rules),
                                                 Make<BingoByChainReactionScoreProvider>(bingos)}),
        round.Chains, bingos);
    for (auto _ : state) {
        // The patterns are empty, since the path calculator replaces `DaubChainBingoCalculator`,
        // which looks up the patterns of each card that a chain touches.
        benchmark::DoNotOptimize(calculator.GetTargets(round.Cards, Shot, 0, {}, round.Experience));
    }
}
BENCHMARK(PlanAShotInAPathRoom)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Kavo::Bingo::LastChanceCannon
