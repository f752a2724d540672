/*
 * Plays the character module in a test room with real prefabs, a stepped clock and a card whose
 * first column charges the character. Tests publish the events of a round, let time pass and then
 * look at what the room was told and what can be seen. The fixture records charge events and
 * granted rewards from the bus, while dots and animator states are read from the scene.
 */
#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Kavo/Bingo/Modules/Basis/Character/CharacterController.h"
#include "Kavo/Bingo/Modules/Basis/Character/CharacterModule.h"
#include "Kavo/Bingo/Modules/Basis/Character/CharacterProgressBarView.h"
#include "Kavo/Bingo/Modules/Core/Room/Animations/RoomAnimations.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundEndTaskAwaiter.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/RoomLayoutView.h"
#include "Kavo/Bingo/Testing/TestCards.h"
#include "Kavo/Bingo/Testing/TestRoomScope.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Bingo::Character {

using namespace BingoCards;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using Event = std::tuple<int, bool, int>;  // step, whether a cycle is complete, its steps
using Reward = std::pair<int, int>;        // amount, cycle

// A room whose character is charged by column B. Start() takes the steps of each cycle; the n-th cycle pays n * 10
// coins.
class CharacterTests : public testing::Test {
protected:
    // The order matters. The character's data must be collected before the controllers read it,
    // and the layout must stand before they load their views into it. The round's data follows,
    // and the last step leaves time for loading.
    void Start(std::vector<int> cycles, bool shouldCharge = true) {
        _room.Resolve<CharacterInfoProvider>()->Collect(
            {.Character = Features::RoomProgression::CharacterDataModel{"monkey", "Monkey", shouldCharge}}, {});
        _room.Layout->Top = Instantiate(Assets::Load<Template<Room::RoomLayoutView>>(
                                            "BingoRoom/Prefabs/Common/Layout/BingoRoomLayoutView.prefab"),
                                        &_room.Layout->Place->Owner())
                                ->TopPanel();
        _room.Root->Execute<CharacterModuleController>();
        Round::CharacterEvaluationDataModel plan;
        for (int steps : cycles) {
            // The size is read before the cycle is added, so the first cycle pays 10 and the
            // second 20.
            plan.Cycles.push_back(
                {steps, std::vector{SkuExtensions::Create(_paid, 10 * (static_cast<int>(plan.Cycles.size()) + 1))}});
        }
        _room.Bus->Publish(Room::RoundDataLoadedEvent{
            std::make_shared<const Round::StartRoundDataModel>(Round::StartRoundDataModel{.Character = plan})});
        _room.Game.Step(0.2);
    }
    // Numbers are one more than the cell's index; the first 15 are of column B.
    void Daub(std::vector<int> cells) {
        for (int cell : cells) {
            _room.Bus->Publish(
                Room::CellValidDaubedEvent{_card->CellsByIndexes().at(cell), DaubSource::DaubPowerUp, 1});
        }
    }
    template <class T>
    Handle<T> Find() {
        return _room.Layout->Place->Owner().FindInChildren<T>();
    }
    int LitDots() {
        int lit = 0;
        for (const auto& dot : _room.Layout->Place->Owner().AllInChildren<CharacterChargerDotView>()) {
            // Counts a dot from the start of its flash, not from the moment it looks lit.
            lit += dot->IsOn();
        }
        return lit;
    }

    // Declared first, because the members below are initialized from it. The two lists come before
    // the subscriptions that write to them, so they also outlive those.
    TestRoomScope _room{[](ContainerBuilder& builder) {
        builder.Register<Features::PhotoBooth::PhotoBoothProvider>(Lifetime::Singleton)
            .As<Features::PhotoBooth::IPhotoBoothProvider>();
        Make<CharacterModule>()->Load(builder);
        CharacterModule::LoadAtBootstrap(builder);
    }};
    // Read by Start(), so a test that wants another reward must change it before.
    SkuId _paid = SkuId::Coins;
    const Ref<BingoCard> _card = MakeTestCard(1, 3);
    const Ref<ICharacterChargeService> _service = _room.Resolve<ICharacterChargeService>();
    std::vector<Event> _events;
    std::vector<Reward> _rewards;
    const Subscription _charged = _room.Bus->Subscribe<Room::CharacterChargedEvent>(
        [this](const auto& event) { _events.emplace_back(event.CurrentStep, event.Completed, event.StepsToFill); });
    const Subscription _granted = _room.Bus->Subscribe<Room::InRoundRewardGrantedEvent>(
        [this](const auto& event) { _rewards.emplace_back(event.Amount, event.SourceIndex); });
};

}  // namespace

TEST_F(CharacterTests, DaubsOfItsColumnFillOneCycleAfterTheOther) {
    Start({3, 5});
    struct Case {
        std::vector<int> Cells;
        int Charges;  // by power-ups
        std::vector<Event> Events;
    };
    // Each row goes on from the one before and expects one event per completed cycle, or a single
    // one if charges were counted without completing any. In the third row, four daubs at step 2
    // of 3 complete the cycle and leave 3. In the sixth, nine charges at step 4 of 5 make 13: 5
    // complete a cycle and leave 8, the next 3 leave 5, and another 5 leave 0. After the last
    // cycle the steps begin again with the first.
    const Case cases[] = {
        {{15, 24}, 0, {}},
        {{0, 14}, 0, {{2, false, 3}}},
        {{1, 2, 3, 4}, 0, {{3, true, 3}}},
        {{5}, 0, {{4, false, 5}}},
        {{}, 0, {}},
        {{}, 9, {{8, true, 5}, {5, true, 3}, {0, true, 5}}},
        {{}, 1, {{1, false, 3}}},
    };
    for (const auto& [cells, charges, events] : cases) {
        _events.clear();
        Daub(cells);
        _service->Charge(charges);
        _room.Game.StepFrame();
        EXPECT_THAT(_events, testing::ElementsAreArray(events));
    }
    // Cycles are counted on and don't wrap: one was completed in the third row and three in the
    // sixth.
    EXPECT_EQ(_service->CurrentCycleIndex(), 4);
}

TEST_F(CharacterTests, TheBarFollowsWhenTheMarksLand) {
    Start({3, 4});
    EXPECT_EQ(LitDots(), 0);
    Daub({0, 1});
    _room.Game.Step(0.1);
    // The daubs are counted by now, but their marks are still flying. The open task shows that the
    // round's end would wait for them.
    EXPECT_EQ(LitDots(), 0);
    EXPECT_TRUE(_room.Resolve<Room::IRoundEndTaskAwaiter>()->HasTasks());
    _room.Game.Step(1);
    EXPECT_EQ(LitDots(), 2);
    EXPECT_THAT(_rewards, IsEmpty());
    // Two cycles in one frame: each pays its own reward.
    Daub({2, 3, 4, 5, 6, 7});
    _room.Game.Step(4);
    EXPECT_EQ(LitDots(), 1);
    EXPECT_THAT(_rewards, ElementsAre(Reward{10, 0}, Reward{20, 1}));
    EXPECT_EQ(_room.Vibration->Pulses, 2);
    EXPECT_FALSE(_room.Resolve<Room::IRoundEndTaskAwaiter>()->HasTasks());
}

TEST_F(CharacterTests, APowerUpChargesOnceItHasFlownThere) {
    Start({2});
    auto animation =
        _room.Resolve<Room::IBingoRoomAnimationMediator>()->AnimateAsync(CharacterChargeFromPowerUpAnimation{});
    _room.Game.Step(3);
    // Three seconds are more than the flight needs, so only the missing release can hold the
    // animation back.
    EXPECT_FALSE(animation.IsFinished()) << "The charger still holds it.";
    _room.Bus->Publish(Room::PowerUpReleasedFromChargerEvent{Round::PowerUpType::CharacterCharge});
    _room.Game.Step(1.5);
    EXPECT_TRUE(animation.IsFinished());
    // The power-up also brings what the daub has charged, though the daub's mark is still flying.
    Daub({0});
    // Gives the service time to count the daub, so that its charge is already waiting when the
    // power-up's charge arrives.
    _room.Game.StepFrame();
    _room.Game.StepFrame();
    _service->Charge(1);
    _room.Game.Step(0.01);
    // Far too early for the mark of the daub to have landed. Both dots count as lit because the
    // power-up brings all waiting changes with it.
    EXPECT_EQ(LitDots(), 2);
    _room.Game.Step(2);
    // The cycle of 2 steps is complete with nothing left over, so the bar empties after it was
    // full.
    EXPECT_EQ(LitDots(), 0);
    EXPECT_THAT(_rewards, ElementsAre(Reward{10, 0}));
}

TEST_F(CharacterTests, ARewardWithoutAPictureIsPaidAllTheSame) {
    const Annalo::CapturedLog log;
    _paid = SkuId(15439999);  // newer than this game
    Start({1});
    Daub({0});
    _room.Game.Step(3);
    // The bar hides a reward whose picture it doesn't know, but the payment doesn't depend on the
    // picture.
    EXPECT_THAT(_rewards, ElementsAre(Reward{10, 0}));
}

TEST_F(CharacterTests, OneThatDoesNotChargeIsOnlyThere) {
    Start({1}, false);
    Daub({0});
    _service->Charge(1);
    _room.Game.Step(1);
    EXPECT_THAT(_events, IsEmpty());
    // The charger's controller isn't started at all, so its view is never loaded, while the
    // character's own view is there with a picture.
    EXPECT_FALSE(Find<CharacterProgressBarView>());
    EXPECT_TRUE(Find<CharacterView>()->Picture()->Stage);
}

TEST_F(CharacterTests, ItShowsWhatItFeels) {
    Start({3});
    auto figure = Find<CharacterView>()->Picture()->Stage->FindInChildren<StateAnimator>();
    // Two frames let the animator take up the trigger or value. The state is read before the three
    // seconds pass, which then let a short feeling play out before the next event.
    auto stateAfter = [&](auto event) {
        _room.Bus->Publish(event);
        _room.Game.StepFrame();
        _room.Game.StepFrame();
        auto state = figure->State();
        _room.Game.Step(3);
        return state;
    };
    // The events build on each other, so their order can't be changed. The same event gives three
    // results: nothing before a last chance, Disappointed after one without a bingo, and Satisfied
    // once there was a bingo.
    EXPECT_EQ(stateAfter(Room::LastChanceEndedEvent{}), "Idle") << "There was no last chance.";
    EXPECT_EQ(stateAfter(Room::LastChanceStartedEvent{}), "Optimistic");
    EXPECT_EQ(stateAfter(Room::LastChanceActivityStartedEvent{}), "Excited");
    EXPECT_EQ(stateAfter(Room::LastChanceActivityEndedEvent{}), "Optimistic");
    EXPECT_EQ(stateAfter(Room::LastChanceEndedEvent{}), "Disappointed");
    EXPECT_EQ(stateAfter(Room::BingoReceivedEvent{}), "Thrilled");
    EXPECT_EQ(stateAfter(Room::LastChanceEndedEvent{}), "Satisfied");
}

TEST_F(CharacterTests, ItNeverDoesTheSameTwiceInARow) {
    Start({3}, false);
    auto figure = Find<CharacterView>()->Picture()->Stage->FindInChildren<StateAnimator>();
    std::vector<std::string> pastimes;
    auto entered = figure->StateEntered.Subscribe([&](const std::string& state) {
        if (state != "Idle") {
            pastimes.push_back(state);
        }
    });
    for (int second = 0; second < 200; second++) {
        _room.Game.Step(1);
    }
    // Makes sure that there is enough to compare, as the next check would also pass with an empty
    // list. More than 15 in 200 seconds means one about every 13 seconds or sooner, against a
    // default wait of 4 to 8 seconds.
    EXPECT_GT(pastimes.size(), 15u);
    EXPECT_EQ(std::ranges::adjacent_find(pastimes), pastimes.end());
}

}  // namespace Kavo::Bingo::Character
