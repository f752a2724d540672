/*
 * Runs the finger in a test scene and checks where it taps, how the hand turns near the edges, and
 * which of two overlapping calls wins. Time moves only by Game.Step(), so the steps are chosen to
 * fall on the ends of the tweens in FingerPointerView, or in the middle of a fade.
 */
#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Engine/UI/Canvas.h"

#include "Kavo/Core/PointingFinger/FingerPointerService.h"
#include "Kavo/Core/Testing/TestScene.h"

namespace Kavo::Core {

// The order of the members matters: the controller has to run before _view is looked up, because
// its start creates the view.
class FingerTests : public testing::Test {
protected:
    // Makes a button below the screen's containers, which the UI camera sees. The finger's own canvas lies over all
    // cameras.
    Handle<Component> MakeButton(Vector2 place) {
        auto button = SceneObject::Create("button", _tree.Resolve<UIPlaceholder>()->ScreensContainer.Get());
        auto& transform = button->OwnTransform();
        // Anchored at the middle, so that a button's place can be compared directly with the
        // finger's.
        transform.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        transform.SetAnchoredPosition(place);
        return &transform;
    }
    Vector2 Place() const { return _view->OwnTransform().AnchoredPosition(); }
    float Alpha() const { return _view->Get<CanvasGroup>()->Alpha; }
    bool IsThere() const { return _view->Owner().IsActiveSelf(); }

    TestScene _tree{[](ContainerBuilder& builder) { builder.Install<PointingFingerInstaller>(); }};
    const Ref<IPointingFinger> _finger = _tree.Resolve<IPointingFinger>();
    const Ref<FingerPointerFeatureRootController> _root = _tree.Root->Execute<FingerPointerFeatureRootController>();
    const Handle<FingerPointerView> _view =
        _tree.Resolve<UIPlaceholder>()->FingerContainer->FindInChildren<FingerPointerView>(true);
};

TEST_F(FingerTests, TapsAtItsTarget) {
    EXPECT_FALSE(IsThere());
    auto button = MakeButton({100, -200});
    _finger->Show(button);
    EXPECT_TRUE(IsThere());
    EXPECT_LT((Place() - Vector2(100, -200)).Length(), 0.1f);
    for (int cycle = 0; cycle < 2; cycle++) {
        _tree.Game.Step(0.18);
        // The draw back is 10 units along the diagonal, 7.07 on either axis. The strike of 32 then
        // leads to 100 - 22.63 = 77.37 and -200 + 22.63 = -177.37.
        EXPECT_LT((Place() - Vector2(107.07f, -207.07f)).Length(), 0.1f);
        _tree.Game.Step(0.12);
        EXPECT_LT((Place() - Vector2(77.37f, -177.37f)).Length(), 0.1f);
        // The way back takes 0.7 seconds and the rest 1, so the second cycle begins at the target
        // again.
        _tree.Game.Step(1.7);
        EXPECT_LT((Place() - Vector2(100, -200)).Length(), 0.1f);
    }

    // In the world, 1.92 units are a tenth of the screen's height.
    auto cell = SceneObject::Create("cell");
    // The cell has no canvas, so this goes through the orthographic camera.
    cell->OwnTransform().SetPosition({0, 1.92f, 0});
    _finger->Show(&cell->OwnTransform());
    EXPECT_LT((Place() - Vector2(0, 192)).Length(), 0.1f);

    _root->Stop();
    _tree.Game.StepFrame();
    EXPECT_FALSE(_view);
    // The service still has its handle, which is empty now, so neither call may touch the view.
    _finger->Show(button);
    EXPECT_TRUE(_finger->HideAsync({}).IsFinished());
}

TEST_F(FingerTests, TheHandStaysOnTheScreen) {
    const auto hand = _view->Owner().Find("Hand");
    // Only at 450 would the hand reach over the right edge, so only there it is mirrored.
    for (const auto& [place, side] : {std::pair(450.0f, -1.0f), {300.0f, 1.0f}, {-450.0f, 1.0f}}) {
        SCOPED_TRACE(place);
        _finger->Show(MakeButton({place, 0}));
        const auto& transform = _view->OwnTransform();
        // The point 100 below the hand's origin shows which way the hand stretches from the
        // fingertip: right for side 1, left for -1.
        EXPECT_GT((hand->OwnTransform().ToWorld({0, -100, 0}).X - transform.Position().X) * side, 0);
        _tree.Game.Step(0.18);
        EXPECT_LT((Place() - Vector2(place + side * 7.07f, -7.07f)).Length(), 0.1f) << "It draws back to strike.";
    }
    // So low that the hand would leave the screen at the bottom, once unmirrored and once
    // mirrored. Lying level, its far point is about as high as the fingertip.
    for (const float place : {-300.0f, 450.0f}) {
        _finger->Show(MakeButton({place, -900}));
        EXPECT_NEAR(hand->OwnTransform().ToWorld({0, -100, 0}).Y, _view->OwnTransform().Position().Y, 5);
    }
}

TEST_F(FingerTests, TheNewestCallWins) {
    auto button = MakeButton({});
    auto hide = _finger->HideAsync({});
    // The fade out takes 0.15 seconds, so it is still running when the next call replaces it.
    _tree.Game.Step(0.1);
    auto show = _finger->ShowAsync(button, {});
    EXPECT_TRUE(hide.IsFinished());
    _tree.Game.Step(0.1);
    // The replaced HideAsync() has gone on by now, but must not have switched the hand off.
    EXPECT_TRUE(IsThere());
    EXPECT_GT(Alpha(), 0);
    hide = _finger->HideAsync({});
    // The replaced ShowAsync() ends too, and neither starts to tap nor hides the hand, which is
    // still fading out.
    EXPECT_TRUE(show.IsFinished());
    EXPECT_TRUE(IsThere());
    _tree.Game.Step(0.2);
    EXPECT_TRUE(hide.IsFinished());
    EXPECT_FALSE(IsThere());
    EXPECT_EQ(Place(), Vector2()) << "it taps no more";

    CancellationSource source;
    show = _finger->ShowAsync(button, source.Token());
    _tree.Game.Step(0.1);
    source.Cancel();
    EXPECT_EQ(show.Status(), TaskStatus::Cancelled);
    // A cancelled fade in hides the hand, while the cancelled fade out below leaves it there.
    EXPECT_FALSE(IsThere());

    _finger->Show(button);
    source = CancellationSource();
    hide = _finger->HideAsync(source.Token());
    _tree.Game.Step(0.1);
    source.Cancel();
    EXPECT_EQ(hide.Status(), TaskStatus::Cancelled);
    EXPECT_TRUE(IsThere());
}

}  // namespace Kavo::Core
