/*
 * Runs the small popups that several features share through the real popup command, with test
 * doubles for analytics and support. Each test shows a popup, steps the game's time so that it can
 * load and move, taps a button by its name and then looks at the popup's task. A finished task
 * means that the popup has closed; the results, the tracked actions and the areas asked for show
 * what the tap did.
 */
#include <gmock/gmock.h>

#include "Engine/UI/Label.h"

#include "Kavo/Core/Testing/TestPopups.h"
#include "Kavo/Core/Testing/TestUiAnalytics.h"
#include "Kavo/Features/Saga/NeedStarsPopupController.h"
#include "Kavo/Features/UI/DeletedAccountPopupController.h"
#include "Kavo/Features/UI/DisconnectPopupController.h"
#include "Kavo/Features/UI/GenericErrorPopupController.h"

namespace Kavo::Features::UI {

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Notes each contact area and finishes at once, so that a test can count the taps that got
// through.
class Support final : public Object, public Settings::ISupportService {
public:
    Task<> OpenAsync(Settings::SupportContactArea contactArea, CancellationToken) override {
        Asked.push_back(contactArea);
        return ReadyTask();
    }
    std::vector<Settings::SupportContactArea> Asked;
};

// Leaves IsDismissible at its default, true, so this popup has a button.
const GenericErrorPopupArguments NoMoreRooms{
    {"Common", "common.stay-tuned"}, {"Common", "common.all-levels-completed"}, {"Common", "common.got-it"}};

}  // namespace

class SharedPopupsTests : public testing::Test {
protected:
    std::string TextOf(const char* path) { return _popups.Game.World->Find(path)->FindInChildren<Label>(true)->Text; }
    // Steps after the tap, because a popup needs time to hide before its task is finished.
    void Tap(const char* path) {
        _popups.Game.Tap(path);
        _popups.Game.Step(1);
    }

    TestPopups _popups{[](ContainerBuilder& builder) {
        builder.Register<TestUiAnalytics>(Lifetime::Singleton).As<IUiAnalyticsTracker>();
        builder.Register<Support>(Lifetime::Singleton).As<Settings::ISupportService>();
    }};
    const Ref<TestUiAnalytics> _analytics = _popups.Resolve<TestUiAnalytics>();
};

TEST_F(SharedPopupsTests, AnErrorStaysUntilItIsReadOrGone) {
    auto error = NoMoreRooms;
    auto popup = _popups.Show->ShowAsync<GenericErrorPopupController>(error, {}, ShowingBehaviour::OnTop());
    _popups.Game.Step(1);
    EXPECT_EQ(TextOf("_titleText"), "Stay tuned!");
    EXPECT_EQ(TextOf("_messageText"), "You have finished every room.\nNew ones are on their way!");
    EXPECT_EQ(TextOf("_actionText"), "Got it");
    EXPECT_THAT(_analytics->Tracked, IsEmpty());
    Tap("_actionButton");
    EXPECT_TRUE(popup.IsFinished());
    EXPECT_THAT(_analytics->Tracked, ElementsAre("Error Popup/Close"));

    // The same texts again, but without a button: now just the token can end the popup.
    error.IsDismissible = false;
    CancellationSource source;
    popup = _popups.Show->ShowAsync<GenericErrorPopupController>(error, source.Token());
    _popups.Game.Step(1);
    EXPECT_FALSE(_popups.Game.World->Find("_actionButton")->IsActiveSelf());
    EXPECT_FALSE(popup.IsFinished());
    source.Cancel();
    EXPECT_EQ(popup.Status(), TaskStatus::Cancelled);
    // Still the one entry from the first popup; the cancelled one adds none.
    EXPECT_EQ(_analytics->Tracked.size(), 1u);
}

TEST_F(SharedPopupsTests, ATapCountsWhileThePopupComesUp) {
    // Steps only 0.05 before the tap, where the other tests step 1, so the popup is still on its
    // way in. A controller that began to wait after the popup had appeared would miss this tap,
    // and its task wouldn't finish.
    const auto tapEarly = [this](const char* button, const auto& popup) {
        _popups.Game.Step(0.05);
        Tap(button);
        EXPECT_TRUE(popup.IsFinished()) << button;
    };
    // The popups come one after another: each has to be finished before the next one is shown.
    tapEarly("_actionButton", _popups.Show->ShowAsync<GenericErrorPopupController>(NoMoreRooms));
    tapEarly("_gotItButton", _popups.Show->ShowAsync<DisconnectPopupController>());
    auto stars = _popups.Show->ShowAsync<Saga::NeedStarsPopupController>();
    tapEarly("_playButton", stars);
    // Two buttons can end this popup, so the result has to tell which one was tapped, even for an
    // early tap.
    EXPECT_EQ(stars.State()->Value, Saga::NeedStarsPopupResult::PlayClicked);
    stars = _popups.Show->ShowAsync<Saga::NeedStarsPopupController>();
    tapEarly("_closeButton", stars);
    EXPECT_EQ(stars.State()->Value, Saga::NeedStarsPopupResult::CloseClicked);
}

TEST_F(SharedPopupsTests, ADeletedAccountLeadsOnlyToTheSupport) {
    auto popup = _popups.Show->ShowAsync<DeletedAccountPopupController>();
    _popups.Game.Step(1);
    Tap("_contactSupportButton");
    // The second tap shows that the button goes on working after the first.
    Tap("_contactSupportButton");
    EXPECT_THAT(_popups.Resolve<Support>()->Asked,
                ElementsAre(Settings::SupportContactArea::Settings, Settings::SupportContactArea::Settings));
    // Neither tap has closed the popup.
    EXPECT_FALSE(popup.IsFinished());
}

TEST_F(SharedPopupsTests, ALostConnectionIsToldOnce) {
    auto popup = _popups.Show->ShowAsync<DisconnectPopupController>();
    _popups.Game.Step(1);
    Tap("_gotItButton");
    EXPECT_TRUE(popup.IsFinished());
    // The popup has also left the command's list, so nothing of it remains active.
    EXPECT_FALSE(_popups.Show->HasActivePopup());
}

}  // namespace Kavo::Features::UI
