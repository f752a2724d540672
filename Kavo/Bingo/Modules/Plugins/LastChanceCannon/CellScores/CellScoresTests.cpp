/*
 * Checks daub chains, cell scores, one-to-go cells, the character's charge and the debug bridge on
 * small cards built by hand. The first test wires the calculators directly, the second feeds
 * handmade chains to a single provider, and the third lets a container build the services and
 * drives them with bus events. The fakes stand in for the character and the last-chance services;
 * tests set up their cases by changing the fakes' public fields.
 */
#include <gmock/gmock.h>

#include "Kavo/Bingo/Modules/Basis/BingoCards/Patterns/DefaultBingoPatternProvider.h"
#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/CellScores/BingoCardsCellScoreDebugBridge.h"
#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/CellScores/CharacterChargeScoreProvider.h"
#include "Kavo/Bingo/Testing/TestCards.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Bingo::LastChanceCannon {

using testing::ElementsAre;

namespace {

// Starts in cycle 4 and picks the steps to charge by the parity of the cycle. `Cycles[0]`
// therefore applies to the current cycle and `Cycles[1]` to the one after it; a third would use
// `Cycles[0]` again.
class FakeCharacter : public Character::NoCharacterChargeService, public Character::ICharacterInfoProvider {
public:
    bool IsActive() const override { return true; }
    std::string Id() const override { return "character"; }
    Room::ModuleType Type() const override { return Room::ModuleType::Basis; }
    const std::optional<Character::CharacterInfoModel>& InfoModel() const override { return Info; }
    int CurrentStep() const override { return Step; }
    int CurrentCycleIndex() const override { return 4; }
    std::string BingoLetter() const override { return "b"; }
    int GetStepsToCharge(int cycleIndex) const override { return Cycles[static_cast<std::size_t>(cycleIndex) % 2]; }

    std::optional<Character::CharacterInfoModel> Info{{.ShouldCharge = true}};
    int Step = 0;
    std::array<int, 2> Cycles{};
};

// Offers two shots whose weights differ in both kind and size, so that a score tells which shot it
// came from: 10 with a bingo for shot 0, and 7 without a bingo for shot 1.
class FakeLastChance : public Object,
                       public RoundLastChance::ILastChanceConfigurationProvider,
                       public RoundLastChance::ILastChanceCandyTargetsResolver {
public:
    const std::vector<Round::CannonShotDataModel>& Shots() const override { return Prepared; }
    const OrderedMap<int, int>& SelectedOutcomeIndices() const override { return Selected; }
    const OrderedMap<int, bool>& SelectedScoreTypes() const override { return ScoreTypes; }
    Event<>& OutcomeSelected() override { return Chosen; }
    void SetShots(std::vector<Round::CannonShotDataModel> shots) override { Prepared = std::move(shots); }
    void RecordSelectedOutcome(int shotIndex, int outcomeIndex, bool) override { Selected[shotIndex] = outcomeIndex; }
    void ResolveTargets(const BingoCardList&) override {}

    std::vector<Round::CannonShotDataModel> Prepared{{.Experiencies = {.Bingo = {{"INCREASE_1TG", 10}}}},
                                                     {.Experiencies = {.NoBingo = {{"INCREASE_1TG", 7}}}}};
    // Maps the index of a shot to the index of its selected outcome. The bridge test fills it
    // directly to move on to the next shot.
    OrderedMap<int, int> Selected;
    OrderedMap<int, bool> ScoreTypes;
    Event<> Chosen;
};

}  // namespace

TEST(CellScoresTests, AHitCountsWhatItsChainWins) {
    TestGame game;
    // The bomb on cell 4 of the first card hits its cell 9 and a cell of the other card. Its further targets are daubed
    // already or don't exist.
    auto bomb = std::make_shared<CellModifierModel>(CellModifierModel{4, ModifierType::Bomb, 7, CellModState::Active});
    // The second argument limits the bingos that a card can win: one for card 1 and three for card
    // 2. Cell 4 completes cells 0 to 4, cell 9 completes 5 to 9, and cell 14 completes 10 to 14 on
    // card 2.
    BingoCardList cards{MakeTestCard(1, 1, {0, 1, 2, 3, 5, 6, 7, 8}, {bomb}), MakeTestCard(2, 3, {10, 11, 12, 13})};
    ExperienceModifiers experience{
        {.ExperienceId = 7, .Details = MakeTestDetails({{1, 9}, {1, 9}, {2, 14}, {2, 99}, {8, 0}, {1, 0}})}};
    BingoPatternsProvider provider;
    auto classic = provider.GetPatternsById({BingoPatternDtoType::Classic});
    PatternsByCard patterns{{1, classic}, {2, classic}};

    DaubChainCalculator chains({Make<BombModifierChainTriggerProvider>(), Make<CandyModifierChainTriggerProvider>()});
    // Six targets leave two cells after the starting one: the repeated cell 9 is listed once, cell
    // 99 and card 8 are not found, and cell 0 is daubed.
    EXPECT_THAT(chains.CalculateDaubedCells(cards, {cards[0]->Cells()[4]}, experience),
                ElementsAre(CardCellData{1, 4}, CardCellData{1, 9}, CardCellData{2, 14}));

    auto bingos = Make<DaubChainBingoCalculator>(std::vector<Ref<IModifierBingoContributionProvider>>());
    CellScoresCalculator scores(Make<DaubChainCalculator>(std::vector<Ref<IModifierChainTriggerProvider>>{
                                    Make<BombModifierChainTriggerProvider>()}),
                                bingos,
                                {Make<AddsOneToGoScoreProvider>(), Make<BingoByChainReactionScoreProvider>(bingos),
                                 Make<BingoBySingleCellOneToGoScoreProvider>()});
    Annalo::CapturedLog log;
    // The name that the map doesn't know must be reported in exactly one log line. The log is
    // captured before the call, or the line would be missed.
    auto weights = CellScoresMap::Map({{"INCREASE_1TG", 10}, {"UNHEARD_OF", 5}});
    EXPECT_EQ(log.Lines().size(), 1u);
    auto scored = scores.GetScoredCells(cards, patterns, experience, weights, CellScoresMap::Map({}));

    // Only open cells are scored: 25 less the 8 daubed ones here, and 25 less 4 on the second card
    // below.
    ASSERT_EQ(scored.at(1).size(), 17u);
    const auto& hit = scored.at(1).front();
    EXPECT_EQ(hit.CellIndex, 4);
    EXPECT_EQ(hit.BingoCount, 1) << "Three bingos, but the card can win only one.";
    // The weights without a bingo are empty, so nothing is added and no provider may appear among
    // the sources, not even with 0.
    EXPECT_EQ(hit.NoBingoScore, 0);
    EXPECT_TRUE(hit.NoBingoScoreSources.empty());
    EXPECT_EQ(scored.at(2).size(), 21u);

    // This check looks at the daubed cells alone and knows nothing of chains, so cells 4 and 9
    // each count the one pattern that they complete themselves.
    EXPECT_THAT(BingoOneToGoOpportunityChecker().CheckBingo(*cards[0], classic),
                ElementsAre(OneToGoCell{4, 1}, OneToGoCell{9, 1}));
    for (const auto& card : cards) {
        card->Dispose();
    }
}

TEST(CellScoresTests, TheChainChargesTheCharacterStepByStep) {
    using enum CellScoreKey;
    // One row of the table: the character's step at the start, the steps that the current and the
    // next cycle need, the chain's cells on card 1, and the keys expected in order.
    struct Case {
        int Step;
        std::array<int, 2> Cycles;
        std::vector<int> Chain;
        std::vector<CellScoreKey> Keys;
    };
    TestGame game;
    BingoCardList cards{MakeTestCard(1, 3, {4})};
    auto character = Make<FakeCharacter>();
    // The fake fills both roles, the charge service and the source of the character's info.
    CharacterChargeScoreProvider provider(character, character);
    auto keysOf = [&](const std::vector<int>& indexes) {
        // The chain is written by hand rather than calculated, so it can hold cells that the
        // provider has to skip, such as the daubed cell 4.
        DaubChain chain;
        for (int index : indexes) {
            chain.push_back({1, index});
        }
        std::vector<CellScoreCount> counts;
        provider.CollectCounts(cards, *cards[0]->Cells()[0], {}, chain, counts);
        std::vector<CellScoreKey> keys;
        for (const auto& count : counts) {
            keys.push_back(count.Key);
        }
        return keys;
    };
    // Cells 0 to 14 have a B; 4 is daubed, and 20 has an I.
    for (const auto& [step, cycles, chain, keys] : {
             // In the first case, cell 0 raises step 3 to 4 of 5, cells 4 and 20 are skipped, cell
             // 1 completes the charge, and cell 2 is step 1 of the next cycle. In the second, cell
             // 0 completes a cycle of one step, and cells 1 and 2 fill the next one of two. In the
             // last two, a cycle of 0 steps stops the counting.
             Case{
                 3, {5, 5}, {0, 4, 20, 1, 2}, {CharacterChargeOneBefore, CharacterChargeComplete, CharacterChargeBase}},
             Case{0, {1, 2}, {0, 1, 2}, {CharacterChargeComplete, CharacterChargeOneBefore, CharacterChargeComplete}},
             Case{0, {1, 0}, {0, 1, 2}, {CharacterChargeComplete}},
             Case{0, {0, 5}, {0}, {}},
         }) {
        character->Step = step;
        character->Cycles = cycles;
        EXPECT_EQ(keysOf(chain), keys);
    }
    // With 5 steps to charge, cell 0 would count, so an empty result can only come from
    // `ShouldCharge`.
    character->Cycles = {5, 5};
    character->Info->ShouldCharge = false;
    EXPECT_TRUE(keysOf({0}).empty());
    cards[0]->Dispose();
}

TEST(CellScoresTests, DevelopersSeeTheScoresOfTheLatestShot) {
    TestGame game;
    Ref<Room::IBingoRoomEventBus> bus = Make<Room::BingoRoomEventBus>();
    ContainerBuilder builder;
    builder.RegisterInstance<Room::IBingoRoomEventBus>(bus);
    auto lastChance = Make<FakeLastChance>();
    builder.RegisterInstance(lastChance)
        .As<RoundLastChance::ILastChanceConfigurationProvider, RoundLastChance::ILastChanceCandyTargetsResolver>();
    builder.Register<BingoPatternsProvider>(Lifetime::Singleton).As<IBingoPatternsProvider>();
    builder.Register<BingoCardsInfoProvider>(Lifetime::Singleton).As<IBingoCardsInfoProvider>();
    builder.Register<DefaultBingoPatternProvider>(Lifetime::Singleton).As<IBingoPatternProvider>();
    builder.Register<Round::RoundDataService>(Lifetime::Singleton).As<Round::IRoundDataService>();
    // No trigger or contribution providers are registered, so a chain is just the cell itself and
    // modifiers add no bingos.
    builder.Register<DaubChainCalculator>(Lifetime::Singleton).As<IDaubChainCalculator>();
    builder.Register<DaubChainBingoCalculator>(Lifetime::Singleton).As<IDaubChainBingoCalculator>();
    builder.Register<AddsOneToGoScoreProvider>(Lifetime::Singleton).As<ICellScoreProvider>();
    builder.Register<CellScoresCalculator>(Lifetime::Singleton).As<ICellScoresCalculator>();
    builder.Register<BingoCardsCellScoreDebugBridge>(Lifetime::Singleton);
    auto scope = builder.Build();
    auto bridge = scope->Resolve<BingoCardsCellScoreDebugBridge>();
    EXPECT_EQ(BingoCardsCellScoreDebugBridge::Current(), bridge);
    EXPECT_TRUE(bridge->GetEvaluatedCells().empty());

    // With cells 0 to 2 daubed, cell 3 leaves only cell 4 missing from a pattern. That is one more
    // one-to-go, worth the shot's weight once.
    BingoCardList cards{MakeTestCard(1, 3, {0, 1, 2})};
    (void)scope->Resolve<Round::IRoundDataService>();
    // The round data service is resolved first, so that it exists when the event arrives. The card
    // id here matches that of the test card.
    bus->Publish(Room::RoundDataLoadedEvent{
        std::make_shared<const Round::StartRoundDataModel>(Round::StartRoundDataModel{.Cards = {{.CardId = 1}}})});
    bus->Publish(Room::CardsReadyEvent{cards});
    auto scoresOfCell3 = [&] {
        auto cell = bridge->GetEvaluatedCells().at(1).front();
        EXPECT_EQ(cell.CellIndex, 3);
        return std::pair(cell.Score, cell.NoBingoScore);
    };
    // No outcome is selected yet, so shot 0 counts.
    EXPECT_EQ(scoresOfCell3(), std::pair(10, 0));
    // Shots 0 and 1 both have an outcome now, and the scores come from the later one. `Chosen` is
    // not raised, so the bridge has to notice the change when it is asked.
    lastChance->Selected = {{0, 0}, {1, 0}};
    EXPECT_EQ(scoresOfCell3(), std::pair(0, 7));
    // There is no shot 2, for which the bridge must return nothing rather than fail.
    lastChance->Selected[2] = 0;
    EXPECT_TRUE(bridge->GetEvaluatedCells().empty());
    // Disposing the scope must also clear the static `Current`, or it would outlive the container.
    scope->Dispose();
    EXPECT_FALSE(BingoCardsCellScoreDebugBridge::Current());
    cards[0]->Dispose();
}

}  // namespace Kavo::Bingo::LastChanceCannon
