/*
 * Tests the way from a daub to the claim with the real detector, checker, completion and bingo
 * service. Only the show, the rewards, the room progress and the round modes are replaced by
 * fakes. Begin deals the cards and publishes the round's events, Daub plays a cell, and the claims
 * and the fake show record what came out. A show stays open until a test completes it, which makes
 * the hold on the end of the round visible.
 */
#include <gmock/gmock.h>

#include "Kavo/Bingo/Modules/Basis/BingoCards/Bingo/BingoDetector.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Patterns/DefaultBingoPatternProvider.h"
#include "Kavo/Bingo/Testing/TestCards.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Features/Room/Events/GlobalRoundEvents.h"
#include "Kavo/Features/Room/Testing/TestRoomServices.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Bingo::BingoCards {

using testing::ElementsAre;

namespace {

// Copied from the show data at the moment of the call, so a test can check it after the data is
// gone.
struct ShownBingo {
    int CardId;
    int BingoCount;
    bool IsLast;
    int Coins;
};

class FakeShow : public Object, public IShowBingoService {
public:
    Task<> ShowAsync(Ref<IBingoCard> card, BingoShowData data, CancellationToken) override {
        // Coins is 0 when the rewards are empty, which is how the tests notice that a lookup
        // failed.
        Shown.push_back({card->Id(), data.BingoCount, data.IsLastBingo,
                         data.Rewards.empty() ? 0 : SkuExtensions::GetAmount(data.Rewards.front())});
        // Every show returns the task of the same source, so one TryComplete ends them all.
        return Showing.Task();
    }
    std::vector<ShownBingo> Shown;
    CompletionSource<> Showing;
};

class BingoTests : public testing::Test {
protected:
    BingoTests() {
        ContainerBuilder builder;
        builder.RegisterInstance<IEventBus>(app);
        progress->RoomNumber = 5;
        modes->Mode->RewardsMultipliers[SkuId::Coins] = 2;
        builder.RegisterInstance(rewards).As<Features::Room::IBingoRewardsService>();
        builder.RegisterInstance(progress).As<Features::Room::IRoomProgressService>();
        builder.RegisterInstance(modes).As<Features::RoundModes::IRoundModesService>();
        builder.RegisterInstance(show).As<IShowBingoService>();
        builder.Register<Room::BingoRoomEventBus>(Lifetime::Singleton).As<Room::IBingoRoomEventBus>();
        // The decorator wraps the bus that is resolved below. The global events that a test
        // expects on the app's bus need a link between the two, which no test sets up itself.
        builder.Decorate<Room::IBingoRoomEventBus, Room::BingoRoomEventBusDecorator>();
        builder.Register<Room::RoundEndTaskAwaiter>(Lifetime::Singleton).As<Room::IRoundEndTaskAwaiter>();
        builder.Register<BingoCardsInfoProvider>(Lifetime::Singleton).As<IBingoCardsInfoProvider>();
        builder.Register<BingoPatternsProvider>(Lifetime::Singleton).As<IBingoPatternsProvider>();
        builder.Register<DefaultBingoPatternProvider>(Lifetime::Singleton).As<IBingoPatternProvider>();
        builder.Register<Round::RoundDataService>(Lifetime::Singleton).As<Round::IRoundDataService>();
        builder.Register<BingoChecker>(Lifetime::Singleton).As<IBingoChecker>();
        builder.Register<BingoCompletionService>(Lifetime::Singleton).As<IBingoCompletionService>();
        builder.Register<BingoService>(Lifetime::Singleton).As<IBingoService>();
        builder.Register<DefaultBingoDetector>(Lifetime::Singleton).As<IBingoDetector>();
        scope = builder.Build();
        // After the bus, the round data service is resolved at once: created on first use, it
        // would miss the RoundDataLoadedEvent that Begin publishes.
        bus = scope->Resolve<Room::IBingoRoomEventBus>();
        (void)scope->Resolve<Round::IRoundDataService>();
        // Must run before Begin, or the detector would miss the cards.
        scope->Resolve<IBingoDetector>()->Start(lifetime.Token());
        requested = bus->Subscribe<Room::BingoRequestedEvent>(
            [this](const auto& event) { claims.push_back(event.BingoCount); });
    }
    ~BingoTests() override {
        // Lets the coroutines that still wait for a show finish before the scope that owns their
        // services is disposed.
        show->Showing.TryComplete();
        for (const auto& card : cards) {
            card->Dispose();
        }
        // Released while the bus still exists, since the bus belongs to the scope.
        requested.Reset();
        scope->Dispose();
    }

    void Begin(std::vector<Ref<IBingoCard>> dealt) {
        cards = std::move(dealt);
        Round::StartRoundDataModel round;
        for (const auto& card : cards) {
            round.Cards.push_back({.CardId = card->Id()});
            card->Activate();
        }
        // The round data goes out before the cards, so the patterns of a card can be looked up as
        // soon as the detector knows it.
        bus->Publish(Room::RoundDataLoadedEvent{std::make_shared<const Round::StartRoundDataModel>(std::move(round))});
        bus->Publish(Room::CardsReadyEvent{cards});
    }
    // `card` is a position in `cards`, not an id: in the test with two cards, position 1 is the
    // card with id 2.
    void Daub(int index, std::size_t card = 0) {
        auto cell = cards[card]->Cells()[static_cast<std::size_t>(index)];
        // The cell is daubed before the event goes out, because the detector checks the card while
        // the event is handled.
        cell->Daub(DaubSource::Player, true);
        bus->Publish(Room::CellValidDaubedEvent{cell, DaubSource::Player, cards[card]->Id()});
    }

    // Declared first, so it is created before the other members and destroyed after them.
    TestGame game;
    Ref<EventBus> app = Make<EventBus>();
    Ref<Features::Room::TestBingoRewards> rewards = Make<Features::Room::TestBingoRewards>();
    Ref<Features::Room::TestRoomProgress> progress = Make<Features::Room::TestRoomProgress>();
    Ref<Features::Room::TestRoundModes> modes = Make<Features::Room::TestRoundModes>();
    Ref<FakeShow> show = Make<FakeShow>();
    Ref<Resolver> scope;
    Ref<Room::IBingoRoomEventBus> bus;
    CancellationSource lifetime;
    std::vector<Ref<IBingoCard>> cards;
    // One entry for each BingoRequestedEvent, holding the bingos it adds and not the total of the
    // card.
    std::vector<int> claims;
    Subscription requested;
};

}  // namespace

TEST_F(BingoTests, AClassicCardClaimsEachBingoWithTheDaubThatWinsIt) {
    Begin({MakeTestCard(1, 12)});
    for (int i = 0; i < 25; i++) {
        Daub(i);
    }
    // Cells 4, 9, 14 and 19 each end a run of five. Cell 20 ends two lines, 0-5-10-15-20 and
    // 4-8-12-16-20. Cells 21 to 23 end one each, and cell 24 ends three: 20 to 24, 4-9-14-19-24
    // and 0-6-12-18-24. Together that is 12, the card's maximum.
    EXPECT_THAT(claims, ElementsAre(1, 1, 1, 1, 2, 1, 1, 1, 3));
    EXPECT_TRUE(show->Shown.back().IsLast);
}

TEST_F(BingoTests, TheRoundWaitsForABingoAndTheAppHearsOfIt) {
    int global = 0;
    auto bingos = app->Subscribe<Features::Room::GlobalBingoEvent>([&](const auto&) { global++; });
    std::string source;
    auto daubs = app->Subscribe<Features::Room::GlobalDaubEvent>([&](const auto& event) { source = event.Source; });
    Begin({MakeTestCard(1, 2), MakeTestCard(2, 2)});
    auto end = scope->Resolve<Room::IRoundEndTaskAwaiter>();
    for (int i = 0; i < 5; i++) {
        // Checked before each daub, so also with four of the five cells daubed: only a bingo holds
        // the round.
        EXPECT_FALSE(end->HasTasks());
        Daub(i, 1);
    }
    EXPECT_TRUE(end->HasTasks());
    EXPECT_EQ(global, 1);
    EXPECT_EQ(source, "Player");
    ASSERT_EQ(show->Shown.size(), 1u);
    EXPECT_EQ(show->Shown[0].CardId, 2);
    // The fixture's multiplier of 2 is included, so the reward before it is 50.
    EXPECT_EQ(show->Shown[0].Coins, 100);
    show->Showing.TryComplete();
    EXPECT_FALSE(end->HasTasks());
}

TEST_F(BingoTests, ABingoIsClaimedAlsoWhenItsRewardsAreUnknown) {
    Annalo::CapturedLog log;
    // Without a mode RewardsOf throws, which must cost the rewards but not the claim.
    modes->Mode = std::nullopt;
    Begin({MakeTestCard(1, 2)});
    bus->Publish(Room::InstantBingoEvent{cards[0]->Cells()[7]});
    EXPECT_THAT(claims, ElementsAre(1));
    EXPECT_EQ(show->Shown.front().Coins, 0);
    // Counted before the next bingos, which add lines of their own.
    EXPECT_EQ(log.Lines().size(), 1u);

    bus->Publish(Room::InstantBingoEvent{cards[0]->Cells()[8]});
    bus->Publish(Room::InstantBingoEvent{cards[0]->Cells()[9]});
    // Cell 8 wins the second bingo; cell 9 is turned away by CanRequestBingo, so no third claim
    // follows.
    EXPECT_THAT(claims, ElementsAre(1, 1)) << "The card has only two bingos.";
}

TEST_F(BingoTests, AListenerThatFailsCostsNobodyElseTheDaubOrTheBingo) {
    auto failing = bus->Subscribe<Room::BingoReceivedEvent>([](const auto&) { throw InvalidOperationError("quest"); });
    auto another = bus->Subscribe<Room::CellValidDaubedEvent>([](const auto&) { throw InvalidOperationError("mark"); });
    int heard = 0;
    auto bingos = bus->Subscribe<Room::BingoReceivedEvent>([&](const auto&) { heard++; });
    auto daubs = bus->Subscribe<Room::CellValidDaubedEvent>([&](const auto&) { heard++; });
    Begin({MakeTestCard(1, 2, {1, 2, 3, 4})});
    Daub(0);
    // One for the bingo and one for the daub.
    EXPECT_EQ(heard, 2);
    EXPECT_THAT(claims, ElementsAre(1));
    EXPECT_EQ(show->Shown.size(), 1u);
    // "quest" comes first because the detector subscribed in the fixture's constructor and
    // completes the bingo while the daub event is still being handled.
    EXPECT_THAT(TestGame::TakeErrors(),
                ElementsAre("InvalidOperationException : quest", "InvalidOperationException : mark"));
}

TEST_F(BingoTests, RewardsBeyondAllMeasureDoNotWrapRound) {
    const Annalo::CapturedLog log;
    modes->Mode->RewardsMultipliers.clear();
    rewards->ExtraCoins = std::numeric_limits<int>::max();
    // Cell 0 is the only gap in two lines, 0 to 4 and 0-5-10-15-20, so one daub wins both bingos
    // and their rewards are summed.
    Begin({MakeTestCard(1, 2, {1, 2, 3, 4, 5, 10, 15, 20})});
    Daub(0);
    EXPECT_THAT(claims, ElementsAre(2));
    // The sum doesn't fit an int, so the rewards are dropped as a whole, while the claim of 2
    // above stands.
    EXPECT_EQ(show->Shown.front().Coins, 0);
}

TEST_F(BingoTests, CellsThatLackOneDaubAreKnown) {
    Begin({MakeTestCard(1, 12, {0, 1, 2, 3, 9, 14, 19})});
    XToGoChecker checker({});
    const auto& patterns = scope->Resolve<Round::IRoundDataService>()->GetBingoPatternsForCard(1);
    // The value is the number of daubs that are missing: cell 4 alone completes 0 to 4.
    EXPECT_THAT(checker.Check(cards[0], patterns, 1), testing::UnorderedElementsAre(testing::Pair(4, 1)));
    // With two daubs allowed, 4-9-14-19-24 counts as well, as it lacks 4 and 24. Cell 4 keeps its
    // smaller number, 1.
    EXPECT_THAT(checker.Check(cards[0], patterns, 2),
                testing::UnorderedElementsAre(testing::Pair(4, 1), testing::Pair(24, 2)));
    // No card with id 9 was dealt, and an unknown card is an error rather than an empty list.
    EXPECT_THROW(scope->Resolve<Round::IRoundDataService>()->GetBingoPatternsForCard(9), ArgumentError);
}

}  // namespace Kavo::Bingo::BingoCards
