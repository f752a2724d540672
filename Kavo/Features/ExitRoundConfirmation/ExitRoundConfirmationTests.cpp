/*
 * Runs the popup in a test game with the real registry, fake analytics and providers of a test
 * page. The tests tap buttons and step the game's time, then check the answer and the order of the
 * pages. They also cover taps during an entrance, another popup on top, and pages that can't be
 * made.
 */
#include <gmock/gmock.h>

#include "Kavo/Core/Testing/TestPopups.h"
#include "Kavo/Core/Testing/TestUiAnalytics.h"
#include "Kavo/Features/ExitRoundConfirmation/ExitRoundConfirmationPopupController.h"
#include "Kavo/Features/UI/GenericErrorPopupController.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Features::ExitRoundConfirmation {

using testing::ElementsAre;

namespace {

class TestContentView : public Component, public IExitRoundConfirmationContentView {
    BOOST_DESCRIBE_CLASS(TestContentView, (Component), (), (), ())
};
COMPONENT(TestContentView);

// A provider that always applies. It notes its priority when its page is filled, so the list tells
// which pages were made and in which order. With a negative priority it throws instead, like a
// page that can't be filled.
class Loss final : public Object, public IExitRoundConfirmationContentProvider {
public:
    Loss(int priority, std::string path, std::vector<int>& shown)
        : _priority(priority), _path(std::move(path)), _shown(shown) {}
    int Priority() const override { return _priority; }
    bool IsApplicable() const override { return true; }
    std::string ContentViewAssetPath() const override { return _path; }
    void SetupContent(Handle<IExitRoundConfirmationContentView>) override {
        if (_priority < 0) {
            throw InvalidOperationError("There is nothing to tell.");
        }
        _shown.push_back(_priority);
    }

private:
    int _priority;
    std::string _path;
    std::vector<int>& _shown;
};

}  // namespace

class ExitRoundConfirmationTests : public testing::Test {
protected:
    ExitRoundConfirmationTests() { Assets::Add("TestContent", R"({ "TestContentView": {} })"); }

    void Offer(std::initializer_list<int> priorities) {
        for (const auto priority : priorities) {
            _offers.push_back(_registry->Register(Make<Loss>(priority, "TestContent", _shown)));
        }
    }
    Task<bool> Ask() {
        auto answer = _popups.Show->ShowAsync<ExitRoundConfirmationPopupController>();
        // Gives the popup time to appear, so that callers tap a page that stands still.
        _popups.Game.Step(1);
        return answer;
    }
    void Tap(const char* path) {
        _popups.Game.Tap(path);
        // Long enough for one page to leave and the next to appear: with the view's default
        // durations that takes 0.35 + 0.3 = 0.65 seconds.
        _popups.Game.Step(1.5);
    }

    // Declared first and so destroyed last, because the providers hold a reference to it.
    std::vector<int> _shown;
    TestPopups _popups{[](ContainerBuilder& builder) {
        builder.Register<TestUiAnalytics>(Lifetime::Singleton).As<IUiAnalyticsTracker>();
        builder.Register<ExitRoundConfirmationContentRegistry>(Lifetime::Singleton)
            .As<IExitRoundConfirmationContentRegistry>();
    }};
    const Ref<IExitRoundConfirmationContentRegistry> _registry =
        _popups.Resolve<IExitRoundConfirmationContentRegistry>();
    std::vector<Subscription> _offers;
};

TEST_F(ExitRoundConfirmationTests, AsksOnceWhenNothingIsLost) {
    for (const bool leaves : {true, false}) {
        const auto answer = Ask();
        EXPECT_FALSE(answer.IsFinished());
        Tap(leaves ? "_confirmButton" : "_cancelButton");
        ASSERT_TRUE(answer.IsFinished());
        EXPECT_EQ(Outcome<bool>(answer.State()).Value(), leaves);
    }
    EXPECT_THAT(_popups.Resolve<TestUiAnalytics>()->Tracked,
                ElementsAre("Exit Round Confirmation/Exit", "Exit Round Confirmation/Close"));
}

TEST_F(ExitRoundConfirmationTests, TellsThreeLossesTheWorstFirst) {
    Offer({0, 10, 1, 5});
    auto answer = Ask();
    // Four are offered but only three fit: sorted they are 10, 5, 1, 0, and the page for 0 is
    // never made.
    EXPECT_THAT(_shown, ElementsAre(10, 5, 1));
    Tap("_confirmButton");
    Tap("_confirmButton");
    EXPECT_FALSE(answer.IsFinished());
    Tap("_confirmButton");
    EXPECT_TRUE(Outcome<bool>(answer.State()).Value());

    // The second time, cancelling on page two ends the question without the third page.
    answer = Ask();
    Tap("_confirmButton");
    Tap("_cancelButton");
    EXPECT_FALSE(Outcome<bool>(answer.State()).Value());
}

// The later pages ask only once they stand still, or a double tap on the first one would answer two.
TEST_F(ExitRoundConfirmationTests, OnlyTheFirstPageTakesATapWhileItAppears) {
    for (const char* button : {"_confirmButton", "_cancelButton"}) {
        const auto answer = _popups.Show->ShowAsync<ExitRoundConfirmationPopupController>();
        // Only 0.05 seconds in, the content is still on its way when the tap comes.
        _popups.Game.Step(0.05);
        Tap(button);
        EXPECT_TRUE(answer.IsFinished()) << button;
    }

    Offer({1, 2});
    const auto answer = _popups.Show->ShowAsync<ExitRoundConfirmationPopupController>();
    _popups.Game.Step(0.05);
    // The taps fall at 0.05, 0.15 and so on up to 0.85 seconds. The first answers page one, which
    // by the default durations stands at 0.3 and is gone at 0.65, so page two stands at 0.95 at
    // the earliest. The other eight taps must not count.
    for (int tap = 0; tap < 9; tap++) {
        _popups.Game.Tap("_confirmButton");
        _popups.Game.Step(0.1);
    }
    _popups.Game.Step(1);
    ASSERT_FALSE(answer.IsFinished());
    Tap("_confirmButton");
    EXPECT_TRUE(answer.IsFinished());
}

TEST_F(ExitRoundConfirmationTests, CoveredAtAnyTimeItCanStillBeAnswered) {
    for (const bool hasPages : {false, true}) {
        if (hasPages) {
            Offer({1, 2});
        }
        // The other popup comes at 0, 0.2, 0.4, 0.6 and 0.8 seconds, to hit the entrance at
        // different points as well as the time after it.
        for (double seconds = 0; seconds < 1; seconds += 0.2) {
            SCOPED_TRACE(seconds);
            const auto answer = _popups.Show->ShowAsync<ExitRoundConfirmationPopupController>();
            _popups.Game.Step(seconds);
            const auto cover = _popups.Show->ShowAsync<UI::GenericErrorPopupController>(
                {{"Common", "common.error"}, {"Common", "common.error"}, {"Common", "common.ok"}});
            _popups.Game.Step(2);
            Tap("_actionButton");
            EXPECT_TRUE(cover.IsFinished());
            // The default content takes one confirmation, two pages take two. The answer has to be
            // open before each of them.
            for (int page = 0; page < (hasPages ? 2 : 1); page++) {
                ASSERT_FALSE(answer.IsFinished());
                Tap("_confirmButton");
            }
            _popups.Game.Step(1);
            ASSERT_TRUE(answer.IsFinished());
            EXPECT_TRUE(Outcome<bool>(answer.State()).Value());
        }
    }
}

TEST_F(ExitRoundConfirmationTests, WhatCannotBeShownLeavesAWayOut) {
    const Annalo::CapturedLog log;
    // This provider throws while its page is filled, and the next one names an asset that the
    // fixture never added. Both pages are left out, so the default content asks and one tap is
    // enough.
    Offer({-1});
    _offers.push_back(_registry->Register(Make<Loss>(1, "Missing", _shown)));
    const auto answer = Ask();
    Tap("_confirmButton");
    EXPECT_TRUE(Outcome<bool>(answer.State()).Value());
}

}  // namespace Kavo::Features::ExitRoundConfirmation
