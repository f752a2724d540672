/*
 * Plays short rounds on a stepped clock, to check which cells pulse and where the finger points.
 * Start() launches the modules whose settings are given, Call() and Daub() stand for the ball
 * caller and the player, and stepping the game lets the waits run out. Start() has to come first,
 * because its event tells the pointer controller about the cards.
 */
#include <gmock/gmock.h>

#include "Kavo/Bingo/Modules/Core/Round/Timer/ApplicationPauseTracker.h"
#include "Kavo/Bingo/Modules/Plugins/DaubAlert/DaubAlertModule.h"
#include "Kavo/Bingo/Modules/Plugins/DaubPointer/DaubPointerModule.h"
#include "Kavo/Bingo/Testing/TestCards.h"
#include "Kavo/Bingo/Testing/TestPauses.h"
#include "Kavo/Bingo/Testing/TestRoomScope.h"

namespace Kavo::Bingo::DaubPointer {

using namespace BingoCards;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class Finger final : public Object, public IPointingFinger {
public:
    void Show(const Handle<Component>& target) override { Target = target; }
    // Finishes at once, so in these tests only the hang time decides how long the finger stays.
    Task<> ShowAsync(Handle<Component> target, CancellationToken) override {
        Show(target);
        Shows++;
        return ReadyTask();
    }
    void Hide() override { Target = nullptr; }
    Task<> HideAsync(CancellationToken) override {
        Hide();
        return ReadyTask();
    }

    Handle<Component> Target;
    int Shows = 0;
};

// Two cards, each with the numbers 1 to 25.
class OverlookedDaubsTests : public testing::Test {
protected:
    void Start(const Room::RoomModulesDataModel& modules) {
        // A controller is started only if its settings were collected, so a test can leave out
        // either module.
        if (_room.Resolve<DaubAlert::DaubAlertInfoProvider>()->Collect(modules, {}).Collected) {
            _room.Root->Execute<DaubAlert::DaubAlertController>();
        }
        if (_room.Resolve<DaubPointerInfoProvider>()->Collect(modules, {}).Collected) {
            _room.Root->Execute<DaubPointerModuleController>();
        }
        for (const auto& card : Cards) {
            card->Activate();
        }
        // Published after the controllers have started, since they would miss the event otherwise.
        _room.Bus->Publish(Room::CardsReadyEvent{{Cards.begin(), Cards.end()}});
    }
    ~OverlookedDaubsTests() override {
        for (const auto& card : Cards) {
            card->Dispose();
        }
    }
    void Call(int number, float lateSeconds = 0) {
        _room.Bus->Publish(Room::BallCalledEvent{.BallNumber = number, .ElapsedSinceCallSeconds = lateSeconds});
        for (const auto& card : Cards) {
            card->CallCell(number);
        }
    }
    // The card is an index into Cards, while AlertingAfter() reports ids: index 0 is card "1".
    // Daubs from other sources change the cell without an event here.
    void Daub(std::size_t card, int number, DaubSource source = DaubSource::Player) {
        const auto cell = Cell(card, number);
        cell->Daub(source, true);
        if (source == DaubSource::Player) {
            _room.Bus->Publish(Room::CellValidDaubedEvent{cell, source, cell->CardId()});
        }
    }
    Ref<ICardCell> Cell(std::size_t card, int number) const { return Cards[card]->CellsByNumbers().at(number); }
    // Lets so many seconds pass, and returns the cells that pulse then, as "card:number".
    std::vector<std::string> AlertingAfter(double seconds) {
        _room.Game.Step(seconds);
        std::vector<std::string> alerting;
        for (const auto& card : Cards) {
            for (const auto& cell : card->Cells()) {
                if (dynamic_cast<const TestCellView&>(*cell->View()).IsAlerting) {
                    alerting.push_back(std::to_string(card->Id()) + ":" + std::to_string(cell->Number()));
                }
            }
        }
        return alerting;
    }
    // Compares addresses, because both cards have the same numbers and only the transform tells
    // their cells apart.
    bool IsPointedAt(std::size_t card, int number) const {
        return _finger->Target && &*_finger->Target == &*Cell(card, number)->View()->CellTransform();
    }

    TestRoomScope _room{[](ContainerBuilder& builder) {
        Make<DaubAlert::DaubAlertModule>()->Load(builder);
        Make<DaubPointerModule>()->Load(builder);
        // A singleton, so that the finger the tests look at is the one that the controller moves.
        builder.Register<Finger>(Lifetime::Singleton).As<IPointingFinger>();
        builder.Register<Round::TestPauses>(Lifetime::Singleton).As<Round::IApplicationPauseTracker>();
        builder.Register<Round::AppPauseAwareDelay>(Lifetime::Singleton).As<Round::IAppPauseAwareDelay>();
        builder.RegisterFactory<IClock>([](Resolver&) { return FrameLoop::Current().Clock(); });
    }};
    const Ref<Finger> _finger = _room.Resolve<Finger>();
    const std::vector<Ref<BingoCard>> Cards{MakeTestCard(1, 1), MakeTestCard(2, 1)};
};

}  // namespace

TEST_F(OverlookedDaubsTests, WhatStaysUndaubedPulses) {
    Start({.DaubAlert = {{.DelayMs = 3000}}});
    Call(7);
    EXPECT_THAT(AlertingAfter(2.8), IsEmpty());
    // Reported 4 s late with a delay of 3 s, so no waiting time is left.
    Call(9, 4);
    EXPECT_THAT(AlertingAfter(0.1), ElementsAre("1:9", "2:9")) << "That ball was due long ago.";
    Daub(0, 7);
    // By now 2.8 + 0.1 + 0.2 = 3.1 s have passed since the call of 7, so it pulses on the second
    // card. The first card's 7 was daubed in time.
    EXPECT_THAT(AlertingAfter(0.2), ElementsAre("1:9", "2:7", "2:9"));
    Daub(1, 7);
    // This daub comes without an event, and the cell must stop pulsing all the same.
    Daub(1, 9, DaubSource::DaubPowerUp);
    EXPECT_THAT(AlertingAfter(0.1), ElementsAre("1:9"));
    Cards[0]->Deactivate();
    EXPECT_THAT(AlertingAfter(0.1), IsEmpty());
    Call(11);
    EXPECT_THAT(AlertingAfter(4), ElementsAre("2:11")) << "The first card is done.";
}

TEST_F(OverlookedDaubsTests, TheFingerPointsAtWhatStillPulses) {
    Start({.DaubAlert = {{.DelayMs = 3000}},
           .DaubPointer = {{.ExtraDelayAfterDaubAlertMs = 2000, .HangDurationMs = 1500, .MaxShowCount = 3}}});
    Call(7);
    Daub(1, 7);
    // The finger is due 3 + 2 = 5 s after the call, so it is still hidden at 4.8 s and visible at
    // 5.2 s.
    _room.Game.Step(4.8);
    EXPECT_FALSE(_finger->Target);
    _room.Game.Step(0.4);
    EXPECT_TRUE(IsPointedAt(0, 7));
    // The pointing began at 5 s and hangs for 1.5 s, so it is over at 6.5 s. The clock now shows
    // 6.7 s.
    _room.Game.Step(1.5);
    EXPECT_FALSE(_finger->Target);

    // A ball that is reported late has less time left until its alert. Both cards have the number, and the finger ends
    // up at the second one.
    Call(9, 1.5f);
    // The wait is 3 - 1.5 + 2 = 3.5 s.
    _room.Game.Step(3.7);
    EXPECT_TRUE(IsPointedAt(1, 9));
    Daub(0, 9);
    EXPECT_TRUE(IsPointedAt(1, 9));
    Daub(1, 9);
    EXPECT_FALSE(_finger->Target);
    // The 7 took one show and the 9 took two, one for each card, so the limit of 3 is reached.
    Call(11);
    _room.Game.Step(10);
    EXPECT_EQ(_finger->Shows, 3) << "That's enough for a round.";
}

TEST_F(OverlookedDaubsTests, TheFingerNeedsNoAlertAndGoesWithTheRound) {
    // The finger would hang for 60 s, so its disappearance below can only come from the round's
    // end.
    Start({.DaubPointer = {{.ExtraDelayAfterDaubAlertMs = 2000, .HangDurationMs = 60000, .MaxShowCount = 9}}});
    Call(7);
    Call(9);
    // Without this, the finger would end up at the second card's 9.
    Cards[1]->Deactivate();
    // With no alert, both calls wait just the extra 2 s. The finger goes to 7 first, and 9 takes
    // it over.
    _room.Game.Step(2.1);
    EXPECT_TRUE(IsPointedAt(0, 9));
    _room.Bus->Publish(Room::RoundEndedEvent{});
    EXPECT_FALSE(_finger->Target);
}

}  // namespace Kavo::Bingo::DaubPointer
