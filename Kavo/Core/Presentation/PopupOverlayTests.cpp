/*
 * Steps game time by hand and reads the result from the graphics in the popups container. The
 * expected lists hold alphas from back to front, and an overlay that is switched off is missing
 * from them rather than listed as 0.
 */
#include <gmock/gmock.h>

#include "Kavo/Core/Testing/TestPopups.h"

namespace Kavo::Core {

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class PopupOverlayTests : public testing::Test {
protected:
    // The alphas of the overlays that lie there, from the back to the front.
    std::vector<float> Seen() {
        std::vector<float> alphas;
        for (const auto& overlay : popups.Resolve<UIPlaceholder>()->PopupsContainer->AllInChildren<Graphic>()) {
            EXPECT_TRUE(overlay->RaycastTarget);
            // Rounded to two digits, because a tween rarely lands on the exact value and
            // ElementsAre compares exactly.
            alphas.push_back(std::round(overlay->Colour.A * 100) / 100);
        }
        return alphas;
    }
    std::vector<float> SeenAfter(double seconds) {
        popups.Game.Step(seconds);
        return Seen();
    }

    TestPopups popups;
    Ref<IPopupOverlayManager> overlays = popups.Resolve<IPopupOverlayManager>();
};

}  // namespace

TEST_F(PopupOverlayTests, OnlyTheFirstFadesInAndTheLastFadesOut) {
    auto lower = overlays->PushOverlay(Backdrop::Dim, {});
    // Half of a linear fade to 1 that takes 0.2 seconds.
    EXPECT_THAT(SeenAfter(0.1), ElementsAre(0.5f));
    EXPECT_FALSE(lower->Ready().IsFinished());
    EXPECT_THAT(SeenAfter(0.1), ElementsAre(1));
    EXPECT_TRUE(lower->Ready().IsFinished());

    auto upper = overlays->PushOverlay({0.6f, 0.2f}, {});
    EXPECT_TRUE(upper->Ready().IsFinished());
    EXPECT_THAT(Seen(), ElementsAre(1, 0.6f));  // a darker one stays
    auto top = overlays->PushOverlay({0.8f, 0.2f}, {});
    // The push compares only with the active one directly below: 0.8 switches off 0.6, and the 1
    // further down stays.
    EXPECT_THAT(Seen(), ElementsAre(1, 0.8f));

    Forget(overlays->PopOverlayAsync(top, {}));
    EXPECT_THAT(SeenAfter(0.02), ElementsAre(1, 0.6f));
    Forget(overlays->PopOverlayAsync(lower, {}));
    // The lower one wasn't the topmost, so it is disposed of without a fade.
    EXPECT_THAT(SeenAfter(0.02), ElementsAre(0.6f));
    auto pop = overlays->PopOverlayAsync({});
    // The entry leaves the stack before its fade starts, so the manager reports nothing while the
    // graphic is still at 0.3, half of 0.6.
    EXPECT_FALSE(overlays->IsOverlayVisible());
    EXPECT_THAT(SeenAfter(0.1), ElementsAre(0.3f));
    EXPECT_THAT(SeenAfter(0.12), IsEmpty());
    EXPECT_TRUE(pop.IsFinished());
    // The pop without a handle has already removed this one, so there is nothing to wait for.
    EXPECT_TRUE(overlays->PopOverlayAsync(upper, {}).IsFinished());
}

TEST_F(PopupOverlayTests, ASuspendedOneMakesWayForThoseBelow) {
    auto lower = overlays->PushOverlay({0.4f, 0.2f}, {});
    auto upper = overlays->PushOverlay({0.8f, 0.2f}, {});
    Forget(overlays->SuspendOverlayAsync(upper, {}));
    EXPECT_THAT(SeenAfter(0.3), ElementsAre(0.4f));
    Forget(overlays->SuspendOverlayAsync(lower, {}));
    EXPECT_FALSE(overlays->IsOverlayVisible());
    // The lower overlay is resumed while it still fades out.
    EXPECT_THAT(SeenAfter(0.1), ElementsAre(0.2f));
    Forget(overlays->ResumeOverlayAsync(lower, {}));
    // 0.3 seconds outlast both fades, so the replaced fade-out would have hidden the overlay by
    // now if its end still counted.
    EXPECT_THAT(SeenAfter(0.3), ElementsAre(0.4f));
    Forget(overlays->ResumeOverlayAsync(upper, {}));
    EXPECT_THAT(SeenAfter(0.3), ElementsAre(0.8f));

    CancellationSource source;
    auto suspend = overlays->SuspendOverlayAsync(upper, source.Token());
    source.Cancel();
    // A cancelled fade counts as an end, not as a cancelled task.
    EXPECT_EQ(suspend.Status(), TaskStatus::Completed);
    overlays->Clear();
    EXPECT_THAT(SeenAfter(0.02), IsEmpty());
}

TEST_F(PopupOverlayTests, AFlowHidesItsOwnOverlay) {
    Forget(overlays->ShowOverlay({0.5f, 0.2f}, {}));
    auto popup = overlays->PushOverlay(Backdrop::Dim, {});
    // The popup's backdrop is darker, so the flow's own is switched off beneath it.
    EXPECT_THAT(Seen(), ElementsAre(1));
    overlays->HideOverlay();
    // The flow's entry at the bottom went, not the popup's on top.
    EXPECT_THAT(Seen(), ElementsAre(1));
    Forget(overlays->PopOverlayAsync(popup, {}));
    EXPECT_THAT(SeenAfter(0.3), IsEmpty());
    EXPECT_FALSE(overlays->IsOverlayVisible());

    // If a popup's overlay is there, that one serves the flow, too.
    popup = overlays->PushOverlay({0.5f, 0.2f}, {});
    Forget(overlays->ShowOverlay(Backdrop::Dim, {}));
    // No second overlay is added: the popup's own fades from 0 to the alpha of the flow.
    EXPECT_THAT(SeenAfter(0.3), ElementsAre(1));
    overlays->HideOverlay();
    EXPECT_THAT(Seen(), IsEmpty());
    // Only the graphic is hidden. The entry is still on the stack and not suspended, which is what
    // the manager reports.
    EXPECT_TRUE(overlays->IsOverlayVisible());
}

}  // namespace Kavo::Core
