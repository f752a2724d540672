/*
 * Runs the gate with its real popup and input block, but with a consent service that just counts.
 * Each test starts with the transition's block in place, enters the gate and looks at three
 * things: whether taps are blocked, how often consent was granted and how the gate's task ended.
 */
#include <gtest/gtest.h>

#include "Kavo/Core/Navigation/TransitionScreenController.h"
#include "Kavo/Core/Testing/TestPopups.h"
#include "Kavo/Features/TermsConsentGate/TermsConsentGateController.h"
#include "Kavo/Features/TermsConsentGate/TermsConsentGatePopupView.h"

namespace Kavo::Features::TermsConsentGate {

namespace {

// Counts the grants instead of storing a flag, so that a second grant would show.
class Consent final : public Object, public ITermsConsentGateService {
public:
    bool DidConsent() const override { return Granted > 0; }
    void GrantConsent() override { Granted++; }
    int Granted = 0;
};

}  // namespace

class TermsConsentGateTests : public testing::Test {
protected:
    // Locks as the transition does, since the gate lifts and restores a block that is already
    // there.
    TermsConsentGateTests() { _popups.Resolve<IInputBlockOverlay>()->Lock(Transition); }
    Task<> Enter() {
        auto passed = _popups.Root->ExecuteAndWaitResultAsync<TermsConsentGateController>(_start.Token());
        // Gives the popup time to load and appear before the test goes on.
        _popups.Game.Step(1);
        return passed;
    }
    // Whether the transition keeps taps away from everything.
    bool IsBlocked() { return _popups.Resolve<UIPlaceholder>()->ScreenOverlayView->Owner().IsActiveSelf(); }

    static constexpr auto Transition = TransitionScreenController::InputBlockSource;
    TestPopups _popups{[](ContainerBuilder& builder) {
        builder.Register<Consent>(Lifetime::Singleton).As<ITermsConsentGateService>();
        builder.Register<InputBlockOverlay>(Lifetime::Singleton).As<IInputBlockOverlay>();
        builder.RegisterInstance(Make<ServerConfig>("http://server/")).As<IServerConfig>();
        builder.Register<WebPages>(Lifetime::Singleton);
    }};
    // Must come after _popups, from which it is resolved; members are initialised in the order of
    // their declaration.
    const Ref<Consent> _consent = _popups.Resolve<Consent>();
    CancellationSource _start;
};

TEST_F(TermsConsentGateTests, OpensToWhoAcceptsTheTerms) {
    auto passed = Enter();
    EXPECT_FALSE(IsBlocked());
    const auto message = _popups.Game.World->Find("_message")->Get<RichTextLinkHandler>();
    // The empty address opens nothing, so the list below holds just the page of the second link.
    message->LinkClicked.Raise("");
    message->LinkClicked.Raise(WebPages::Terms);
    EXPECT_EQ(_popups.Game.Data.Device->OpenedUrls, std::vector<std::string>{"http://server/terms-service/"});
    // Reading a linked page is no consent; the gate still waits.
    EXPECT_FALSE(passed.IsFinished());

    _popups.Game.Tap("_acceptButton");
    _popups.Game.Step(1);
    EXPECT_EQ(passed.Status(), TaskStatus::Completed);
    EXPECT_EQ(_consent->Granted, 1);
    EXPECT_TRUE(IsBlocked());

    // The second time the gate completes without a tap, and the count stays at 1, because
    // DidConsent() is now true.
    passed = Enter();
    EXPECT_EQ(passed.Status(), TaskStatus::Completed);
    EXPECT_EQ(_consent->Granted, 1);
}

TEST_F(TermsConsentGateTests, ARestartIsNoConsent) {
    const auto passed = Enter();
    // The popup is taken away, though the gate's own token isn't cancelled.
    _popups.Host->Dispose();
    EXPECT_EQ(_consent->Granted, 0);
    // The block is back although the popup ended by cancellation and not by a tap.
    EXPECT_TRUE(IsBlocked());
    EXPECT_NE(passed.Status(), TaskStatus::Completed);
}

}  // namespace Kavo::Features::TermsConsentGate
