/*
 * Plays rounds by publishing room events and compares the analytics events that the trackers send
 * as text. The fixture builds a room with two cards, resolves the trackers and starts a round, so
 * each test begins with the start events already recorded. Daub() and Charge() change the state
 * first and then publish the matching event. Take() is called between phases, so that a check sees
 * only what was sent since the last one. The final test looks at the activation notifier instead
 * and collects its events from the bus.
 */
#include <gmock/gmock.h>

#include "Kavo/Bingo/Modules/Core/Round/Analytics/RoundTrackers.h"
#include "Kavo/Bingo/Modules/Core/Round/Rewards/ModifierActivationNotifier.h"
#include "Kavo/Bingo/Testing/TestCards.h"
#include "Kavo/Bingo/Testing/TestRoomScope.h"
#include "Kavo/Core/Testing/TestAnalytics.h"
#include "Kavo/Features/Room/Testing/TestRoomServices.h"

namespace Kavo::Bingo::Round {

using BingoCards::CellModifierModel;
using BingoCards::CellModState;
using BingoCards::DaubSource;
using BingoCards::ModifierType;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// The first two cells of a card win together.
class Data final : public Object, public IRoundDataService {
public:
    const Ref<const StartRoundDataModel>& RoundData() const override { return Round; }
    const std::vector<BingoPattern>& GetBingoPatternsForCard(int) override { return _patterns; }

    // Public so that the fixture can put in the round; while it is null, the trackers send
    // nothing.
    Ref<const StartRoundDataModel> Round;

private:
    std::vector<BingoPattern> _patterns{BingoPattern({0, 1}, 0)};
};

// A character whose step the tests set by hand. The observer reads it whenever it is asked for the
// progress.
class Friend final : public Character::NoCharacterChargeService {
public:
    int CurrentStep() const override { return Step; }
    int Step = 0;
};

}  // namespace

// Members are initialised before the constructor body runs, so the room and the analytics are
// ready when the trackers are resolved there.
class RoundTrackersTests : public testing::Test {
protected:
    RoundTrackersTests() {
        // What a bomb on cell 5 of card 1 hits. Cell 7 is daubed already, and there is no card 9.
        auto details = BingoCards::MakeTestDetails({{1, 6}, {1, 7}, {1, 8}, {9, 8}});
        StartRoundDataModel round{.RoundId = "r", .UserRoundId = "u"};
        round.Experience.emplace().Modifiers = {{.ExperienceId = 3, .Details = details}};
        _room.Resolve<Data>()->Round = std::make_shared<const StartRoundDataModel>(std::move(round));
        // The card section must exist, as the round start isn't reported without it.
        _room.Resolve<Features::Room::TestRoomConfigs>()->Config->Modules.Cards.emplace().MaxBingoOnCard = 2;
        // The trackers hear only what is published after they have been created, so they are
        // resolved before the first event. The observer is created along with them.
        _room.Resolve<RoundAnalyticsTracker>();
        _room.Resolve<RoundExitTracker>();
        _room.Resolve<RoundValidationAnalyticsTracker>();
        _room.Resolve<LastChanceAnalyticsTracker>();
        for (int id : {1, 2}) {
            _cards.push_back(BingoCards::MakeTestCard(id, 2, {7}));
            _cards.back()->Activate();
        }
        // The cards go out before the round start, because the start event reads their number from
        // the observer. The other way round it would report 0 cards instead of 2.
        _room.Bus->Publish(Room::CardsReadyEvent{_cards});
        _room.Bus->Publish(Room::RoundStartedEvent{});
    }

    // Daubs a cell of the first card, whose id is 1. The cell is changed before the event goes
    // out, as the step report looks for bingos while it handles the event.
    void Daub(int index, DaubSource source) {
        const auto& cell = _cards[0]->Cells()[static_cast<std::size_t>(index)];
        cell->Daub(source, true);
        _room.Bus->Publish(Room::CellValidDaubedEvent{cell, source, 1});
    }
    // Pass the new step and, if a cycle was filled, its length. Charge(1, 4) means that a cycle of
    // 4 is complete and the next stands at 1, so 5 steps in all.
    void Charge(int step, int completed = 0) {
        _room.Resolve<Friend>()->Step = step;
        _room.Bus->Publish(Room::CharacterChargedEvent{step, completed > 0, completed});
    }

    // Declared before _analytics, whose initialiser already resolves from it.
    TestRoomScope _room{[](ContainerBuilder& builder) {
        builder.Register<Data>(Lifetime::Singleton).As<IRoundDataService>();
        builder.Register<BingoCards::BingoChecker>(Lifetime::Singleton).As<BingoCards::IBingoChecker>();
        builder.Register<BingoCards::XToGoChecker>(Lifetime::Singleton).As<BingoCards::IXToGoChecker>();
        builder.Register<Friend>(Lifetime::Singleton).As<Character::ICharacterChargeService>();
        // One object stands for both senders, so an event sent to both is recorded twice and all
        // events form a single list.
        builder.Register<TestAnalytics>(Lifetime::Singleton).As<IAnalyticsSender, ITechAnalyticsSender>();
        builder.Register<Features::Room::TestRoomProgress>(Lifetime::Singleton)
            .As<Features::Room::IRoomProgressService>();
        builder.Register<Features::Room::TestRoomConfigs>(Lifetime::Singleton)
            .As<Features::Room::IRoomConfigsService>();
        builder.Register<RoundObserver>(Lifetime::Singleton);
        builder.Register<RoundAnalyticsTracker>(Lifetime::Singleton);
        builder.Register<RoundExitTracker>(Lifetime::Singleton);
        builder.Register<RoundValidationAnalyticsTracker>(Lifetime::Singleton);
        builder.Register<LastChanceAnalyticsTracker>(Lifetime::Singleton);
        builder.Register<ModifierActivationNotifier>(Lifetime::Singleton);
    }};
    const Ref<TestAnalytics> _analytics = _room.Resolve<TestAnalytics>();
    BingoCards::BingoCardList _cards;
};

TEST_F(RoundTrackersTests, TheMainRoundIsReportedWithoutTheLastChance) {
    const auto start = HasSubstr(R"(ROUND_START {"RoundId":"r","UserRoundId":"u","RoomNumber":1,"CardsAmount":2)");
    EXPECT_THAT(_analytics->Take(), ElementsAre(start, start)) << "Both of the players' and of the technical events.";
    Charge(2);
    // Completes one cycle of 4 and leaves the step at 1. The progress of the main round is
    // therefore 1 completion and 4 + 1 = 5 steps, and the earlier step of 2 isn't added.
    Charge(1, 4);
    _room.Bus->Publish(Room::PowerUpUsedEvent{PowerUpType::Cluster, {}});
    _cards[0]->CompleteBingoPatterns({BingoPattern({0, 1}, 0)});
    // The main round is frozen here with one bingo on card 1, one cluster and 5 steps. The
    // cluster, the bingo on card 2 and the charge that follow must not change these.
    _room.Bus->Publish(Room::LastChanceStartedEvent{});
    _room.Bus->Publish(Room::PowerUpUsedEvent{PowerUpType::Cluster, {}});
    _cards[1]->CompleteBingoPatterns({BingoPattern({0, 1}, 0)});
    Charge(3);
    (void)_analytics->Take();
    _room.Bus->Publish(Room::RoundEndedEvent{});
    // The total of 2 includes the bingo of the last chance, while card 2 shows 0 for the main
    // round. Card 3 is null because the round has two cards. The exit follows from the same
    // RoundEndedEvent.
    EXPECT_THAT(
        _analytics->Take(),
        ElementsAre(
            AllOf(HasSubstr(R"("BingosAmount":2,"Card1BingosRound":1,"Card2BingosRound":0,"Card3BingosRound":null)"),
                  HasSubstr(R"("ClusterUsed":1)"),
                  HasSubstr(R"("CharacterCompletionsAmountRound":1,"CharacterProgressionRound":5)")),
            HasSubstr(
                R"(ROUND_EXIT {"RoundId":"r","UserRoundId":"u","RoomNumber":1,"RoundsPlayedInRoomCount":0,"ExitReason":"Finished"})")));
    // Comes over the other bus and with another reason, but the exit of this round has been
    // reported already.
    _room.Resolve<IEventBus>()->Publish(Features::Room::GlobalRoundCompletedEvent{Room::RoundExitReason::Manual});
    EXPECT_THAT(_analytics->Take(), IsEmpty()) << "The first reason counts.";
}

TEST_F(RoundTrackersTests, EachStepOfTheMainRoundIsReportedOnce) {
    (void)_analytics->Take();
    _room.Bus->Publish(Room::BallCalledEvent{.BallNumber = 12});
    Daub(0, DaubSource::Player);
    // Not made by the player, so it isn't a step of its own; the cluster event that follows gets
    // number 2.
    Daub(8, DaubSource::ClusterPowerUp);
    _room.Bus->Publish(
        Room::PowerUpUsedEvent{PowerUpType::Cluster, BingoCards::MakeTestDetails({{1, 8}, {1, 9}, {2, 3}})});
    // The bomb has a target in its details, but it is deferred, so the step expects no activation
    // and 0 daubs.
    _room.Bus->Publish(Room::PowerUpUsedEvent{PowerUpType::Bomb, BingoCards::MakeTestDetails({{1, 5}})});
    // The bomb goes off: 2 daubs, chained, and not triggered a second time.
    _room.Bus->Publish(Room::ModifierActivatedEvent{ModifierType::Bomb, 1, 2, true});
    // After cell 0 is daubed, card 1 lacks only cell 1 for its pattern, so one cell would win.
    // Card 2 still lacks both cells and has 0.
    EXPECT_THAT(
        _analytics->Take(),
        ElementsAre(
            HasSubstr(R"("EventNumber":0,"IsBall":true,"BallNumber":12)"),
            AllOf(HasSubstr(R"("EventNumber":1,)"), HasSubstr(R"("ManualDaubCellIndex":0,"ManualDaubCardId":1)"),
                  HasSubstr(R"("BingoCard1":0,"BingoCard2":0,"BingoCard3":null)"),
                  HasSubstr(R"("OneToGoCard1":1,"OneToGoCard2":0)")),
            HasSubstr(
                R"("EventNumber":2,"IsBall":false,"BallNumber":null,"IsManualDaub":false,"ManualDaubCellIndex":null,"ManualDaubCardId":null,"IsPuTriggered":true,"PuTriggeredType":"CLUSTER","IsPuActivated":true,"PuDaubs":3)"),
            HasSubstr(R"("PuTriggeredType":"BOMB","IsPuActivated":false,"PuDaubs":0)"),
            HasSubstr(
                R"("IsPuTriggered":false,"PuTriggeredType":"BOMB","IsPuActivated":true,"PuDaubs":2,"IsPuActivationChained":true)")));
    // Ends the step reports, so the ball after it must leave no event.
    _room.Bus->Publish(Room::LastChanceStartedEvent{});
    _room.Bus->Publish(Room::BallCalledEvent{.BallNumber = 13});
    EXPECT_THAT(_analytics->Take(), IsEmpty());
}

TEST_F(RoundTrackersTests, EachLastChanceTellsWhatHappenedSinceTheOneBefore) {
    // The step is at 2 before the last chance begins, which makes 2 the baseline of the first
    // report.
    Charge(2);
    _room.Bus->Publish(Room::LastChanceStartedEvent{});
    (void)_analytics->Take();
    Daub(0, DaubSource::LastChanceCannon);
    // Cells 0 and 1 complete the pattern. Nobody marks it as won, yet the event expects one bingo
    // on card 1, because the checker finds complete patterns too.
    Daub(1, DaubSource::BombPowerUp);
    // From the baseline of 2 to 3 is 1 step, without a completed cycle.
    Charge(3);
    _room.Bus->Publish(Room::LastChanceActivatedEvent{Room::LastChanceActivationType::Cannon, true, 1});
    // Only this daub falls between the two activations, so the second event has 1 wild daub, no
    // others and no character progress.
    Daub(2, DaubSource::LastChanceWildDaubs);
    _room.Bus->Publish(Room::LastChanceActivatedEvent{Room::LastChanceActivationType::Wild, false, 2});
    EXPECT_THAT(
        _analytics->Take(),
        ElementsAre(
            AllOf(
                HasSubstr(
                    R"("ActivationNumber":1,"ActivationType":"Cannon","IsActivationFree":true,"CannonDaubs":1,"WildDaubs":0,"PuDaubs":1,"Card1Bingos":1,"Card2Bingos":0)"),
                HasSubstr(R"("CharacterCompletionAmount":0,"CharacterProgression":1)")),
            AllOf(HasSubstr(
                      R"("ActivationType":"Wild","IsActivationFree":false,"CannonDaubs":0,"WildDaubs":1,"PuDaubs":0)"),
                  HasSubstr(R"("CharacterProgression":0)"))));
}

// Each row gives a modifier, its state, the source of the daub and the texts expected. The bomb
// reaches 2 cells, 6 and 8, since 7 is daubed already and card 9 doesn't exist. A daub by a
// power-up makes the activation chained, and a collected modifier sets off nothing.
TEST_F(RoundTrackersTests, ADaubTellsWhatItSetsOff) {
    struct {
        ModifierType Type;
        CellModState State;
        DaubSource Source;
        std::vector<std::string> Told;
    } cases[]{
        {ModifierType::Bomb, CellModState::Active, DaubSource::Player, {"Bomb 2"}},
        {ModifierType::Bomb, CellModState::Active, DaubSource::ClusterPowerUp, {"Bomb 2 chained"}},
        {ModifierType::Candy, CellModState::Active, DaubSource::Player, {"Candy 4"}},
        {ModifierType::Candy, CellModState::Collected, DaubSource::Player, {}},
    };
    // The fixture doesn't resolve the notifier, so only this test has it listening.
    _room.Resolve<ModifierActivationNotifier>();
    std::vector<std::string> told;
    // The subscription is kept in a variable for the whole test, as the trackers keep theirs in a
    // member.
    auto activated = _room.Bus->Subscribe<Room::ModifierActivatedEvent>([&](const Room::ModifierActivatedEvent& event) {
        told.push_back(Text::Format("{0} {1}{2}", event.Type, event.DaubsApplied, event.IsChained ? " chained" : ""));
    });
    for (const auto& [type, state, source, expected] : cases) {
        auto card = BingoCards::MakeTestCard(1, 2, {7}, {std::make_shared<CellModifierModel>(5, type, 3, state)});
        card->Activate();
        _room.Bus->Publish(Room::CardsReadyEvent{{card}});
        // Set again after the activation of the card and the cards event, so that the daub meets
        // the state named in the row.
        card->Mods().front()->State = state;
        _room.Bus->Publish(Room::CellValidDaubedEvent{card->Cells()[5], source, 1});
        // The exchange empties the list, so each row is compared with its own activations only.
        EXPECT_EQ(std::exchange(told, {}), expected);
    }
}

}  // namespace Kavo::Bingo::Round
