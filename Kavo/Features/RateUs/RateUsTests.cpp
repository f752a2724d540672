/*
 * Plays the rating prompt through its real service and popup, with test doubles for rooms and
 * analytics. The fixture sets up a scene of one item, already bought, so that a test needs just a
 * change of room to become eligible. Ask() then requests the prompt, taps its way through the
 * popup and returns whether it was shown. Time passes by moving the stored dismissal back, and the
 * events taken from the analytics show which answers were reported.
 */
#include <gmock/gmock.h>

#include "Engine/UI/Button.h"
#include "Engine/UI/Screen.h"

#include "Kavo/Core/Testing/TestAnalytics.h"
#include "Kavo/Core/Testing/TestPopups.h"
#include "Kavo/Core/Testing/TestUiAnalytics.h"
#include "Kavo/Features/RateUs/RateUsInstaller.h"
#include "Kavo/Features/Room/Testing/TestRoomServices.h"
#include "Kavo/Features/Saga/Models/SagaModel.h"
#include "Kavo/Features/Saga/Models/SagaProgressionModel.h"

namespace Kavo::Features::RateUs {

using testing::ElementsAre;

class RateUsTests : public testing::Test {
protected:
    RateUsTests() {
        _popups.Resolve<RateUsFeatureConfiguration>()->ApplyLocal({});
        // Starts without a saved state, so the service creates an empty one when it first needs
        // it.
        _popups.Resolve<RateUsFeatureState>()->Restore(nullptr);
        _saga->Init({std::make_shared<const Saga::SagaSceneData>(
            Saga::SagaSceneData{.Id = "beach", .Items = {{.Id = "palm"}}})});
        _progression->Init({.CurrentSceneId = "beach"});
        // The scene's single item is bought, which completes the first scene; SetBuilt({}) undoes
        // that.
        SetBuilt({"palm"});
    }
    void SetBuilt(std::vector<std::string> items) {
        _progression->GetOrAddSceneProgression("beach").PurchasedItems = std::move(items);
    }
    // Whether the player is asked. If he is, taps these buttons: "Stars/3" is the third star.
    bool Ask(std::initializer_list<const char*> taps = {"_closeButton"}) {
        auto shown = _rateUs->TryShowAsync({});
        _popups.Game.Step(1);
        // A refused request has finished by now, and then no button is tapped, because there is no
        // popup to find it in.
        if (!shown.IsFinished()) {
            for (const auto* button : taps) {
                _popups.Game.Tap(button);
                _popups.Game.Step(1);
            }
        }
        // The last tap has to close the popup. A list of taps that stops halfway fails here.
        EXPECT_TRUE(shown.IsFinished());
        return Outcome<bool>(shown.State()).Value();
    }
    // Moves the last dismissal back instead of the clock forward. It needs an earlier dismissal,
    // since the stored time is read without a check.
    void Wait(double days) {
        const auto state = _popups.Resolve<RateUsFeatureState>()->Data();
        state->LastDismissUtc = *state->LastDismissUtc - Seconds(days * 24 * 60 * 60);
    }

    // Both models stand before _popups because its setup passes them to the completion checker,
    // and members are initialized in the order of their declaration.
    const Ref<Saga::ISagaModel> _saga = Make<Saga::SagaModel>();
    const Ref<Saga::ISagaProgressionModel> _progression = Make<Saga::SagaProgressionModel>(nullptr, nullptr, nullptr);
    TestPopups _popups{[this](ContainerBuilder& builder) {
        builder.RegisterInstance(FrameLoop::Current().Clock()).As<IClock>();
        builder.Install<RateUsInstaller>();
        builder.Register<TestUiAnalytics>(Lifetime::Singleton).As<IUiAnalyticsTracker>();
        builder.Register<TestAnalytics>(Lifetime::Singleton).As<IAnalyticsSender>();
        builder.Register<Room::TestRoomProgress>(Lifetime::Singleton).As<Room::IRoomProgressService>();
        builder.RegisterInstance(Make<Saga::SagaSceneCompletionChecker>(_saga, _progression));
    }};
    const Ref<Room::IRoomProgressService> _rooms = _popups.Resolve<Room::IRoomProgressService>();
    const Ref<IRateUsService> _rateUs = _popups.Resolve<IRateUsService>();
    const Ref<TestAnalytics> _analytics = _popups.Resolve<TestAnalytics>();
};

// By default the prompt is due in room 10 and, when dismissed, in rooms 30 and 50. Room and
// cooldown must both allow it: room 30 fails until a week has passed, and room 49 fails although
// it has.
TEST_F(RateUsTests, WhoDismissesItIsAskedAgainLater) {
    _rooms->ChangeRoom(9);
    EXPECT_FALSE(Ask());
    _rooms->ChangeRoom(10);
    SetBuilt({});
    EXPECT_FALSE(Ask()) << "His island isn't finished.";
    SetBuilt({"palm"});
    EXPECT_TRUE(Ask());
    _rooms->ChangeRoom(30);
    EXPECT_FALSE(Ask()) << "It is too early.";
    Wait(7);
    EXPECT_TRUE(Ask());
    Wait(7);
    _rooms->ChangeRoom(49);
    EXPECT_FALSE(Ask());
    _rooms->ChangeRoom(50);
    {
        // Makes the save throw while this subscription lives. The error is reported once and the
        // prompt still counts as shown.
        const auto full = _popups.Resolve<RateUsFeatureState>()->OnSaveTriggered().Subscribe(
            [](const std::string&) { throw IoError("The disk is full."); });
        EXPECT_TRUE(Ask());
        EXPECT_THAT(TestGame::TakeErrors(), testing::SizeIs(1));
    }
    // The dismissal is kept in memory although it couldn't be saved.
    EXPECT_FALSE(Ask());
    EXPECT_THAT(_analytics->Take(), testing::IsEmpty());
}

TEST_F(RateUsTests, FewStarsLeadToAQuestionAndManyToTheStore) {
    _rooms->ChangeRoom(20);
    EXPECT_FALSE(_popups.Game.World->Find("_submitRatingButton"));
    // The first tap on the submit button does nothing, as no star is picked yet. Then 3 replaces
    // 5, so one rating of 3 is sent, and declining the question sends no text.
    EXPECT_TRUE(Ask({"_submitRatingButton", "Stars/5", "Stars/3", "_submitRatingButton", "_feedbackDeclineButton"}));
    EXPECT_THAT(_analytics->Take(), ElementsAre(R"(RATE_US_RATING {"Stars":3})"));
    EXPECT_FALSE(Ask()) << "Who has answered is never asked again.";

    // The reset also forgets that the room has changed, so room 20 isn't enough until the player
    // moves on to 21.
    _rateUs->ResetStateForDebug();
    EXPECT_FALSE(Ask()) << "Only after another room.";
    _rooms->ChangeRoom(21);
    EXPECT_TRUE(Ask({"Stars/4", "_submitRatingButton", "_thankYouCloseButton"}));
    EXPECT_THAT(_analytics->Take(), ElementsAre(R"(RATE_US_RATING {"Stars":4})"));

    // The player has just rated, which would rule out a regular prompt; a forced one appears all
    // the same.
    const auto forced = _rateUs->ShowForcedAsync({});
    _popups.Game.Step(1);
    for (const auto* button : {"Stars/1", "_submitRatingButton", "_feedbackInput"}) {
        _popups.Game.Tap(button);
        _popups.Game.Step(1);
    }
    Screen::Current().Pointers().Type("More parrots");
    _popups.Game.Step(0.1);
    _popups.Game.Tap("_feedbackSubmitButton");
    _popups.Game.Step(1);
    EXPECT_TRUE(forced.IsFinished());
    EXPECT_THAT(_analytics->Take(),
                ElementsAre(R"(RATE_US_RATING {"Stars":1})", R"(RATE_US_FEEDBACK {"FeedbackText":"More parrots"})"));
    EXPECT_THAT(_popups.Resolve<TestUiAnalytics>()->Tracked.back(), "Rate Us Popup/Submit");
}

}  // namespace Kavo::Features::RateUs
