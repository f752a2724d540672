/*
 * Tests views, transitions and camera helpers on simulated time. Most tests build an object from a
 * short JSON text through Make, start a task, step the game and look at the object between the
 * steps, which are chosen to fall clearly before or after the end of an animation. The last two
 * load the root scene instead, because they need its cameras. The two test components give the
 * animated view a construction of known length that can be made to fail.
 */
#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Engine/Drawing/Painter.h"
#include "Engine/Testing/TestGame.h"
#include "Engine/UI/Screen.h"

#include "Kavo/Core/UI/BaseView.h"
#include "Kavo/Core/UI/GradientImage.h"
#include "Kavo/Core/UI/SpaceUtils.h"
#include "Kavo/Core/UI/Transitions/MultiLayerTransitionView.h"
#include "Kavo/Core/UI/Transitions/UiConstructionSequenceView.h"

namespace Kavo::Core {

namespace {

// Fails to build itself up when Fails is set.
class TestAnimator : public BaseConstructAnimator {
public:
    bool Fails = false;
    Task<> PlayConstructAsync(CancellationToken token) override {
        co_await Delay(0.2, token);
        if (Fails) {
            throw InvalidOperationError("stuck");
        }
    }
    // Quiet, so a cancelled deconstruction ends normally instead of throwing.
    Task<> PlayDeconstructAsync(CancellationToken token) override { co_await Quietly(Delay(0.2, token)); }

    BOOST_DESCRIBE_CLASS(TestAnimator, (BaseConstructAnimator), (Fails), (), ())
};
COMPONENT(TestAnimator);

// Makes IsAnimationPlaying public, so that the tests can read it.
class TestAnimatedView : public BaseAnimatedView {
public:
    using BaseAnimatedView::IsAnimationPlaying;
    BOOST_DESCRIBE_CLASS(TestAnimatedView, (BaseAnimatedView), (), (), ())
};
COMPONENT(TestAnimatedView);

class ViewTests : public testing::Test {
protected:
    template <class T>
    Handle<T> Make(std::string text) {
        // Every call uses the same asset path, so the template is loaded and instantiated right
        // after its text is added.
        Assets::Add("Test/View", std::move(text));
        return Instantiate(Assets::Load<Template<T>>("Test/View"), nullptr);
    }

    TestGame game;
};

}  // namespace

TEST_F(ViewTests, AViewIsThereFromItsFirstShowUntilItHasGone) {
    // Whether the template's object is active makes no difference: the view starts hidden both
    // times and then goes through the same steps.
    for (std::string active : {"true", "false"}) {
        auto view =
            Make<TestAnimatedView>(R"({ "TestAnimatedView": {}, "TestAnimator": {}, "active": )" + active + "}");
        auto isThere = [&] { return view->Owner().IsActiveSelf(); };
        EXPECT_FALSE(isThere());
        auto show = view->ShowAsync();
        EXPECT_TRUE(isThere() && view->IsAnimationPlaying);
        game.Step(0.3);
        EXPECT_TRUE(show.IsFinished() && !view->IsAnimationPlaying);

        CancellationSource source;
        auto hide = view->HideAsync(source.Token());
        source.Cancel();
        // A cancelled hide ends at once but leaves the object active; only the next hide, which
        // runs to its end, switches it off.
        EXPECT_TRUE(hide.IsFinished() && isThere());
        hide = view->HideAsync();
        EXPECT_TRUE(isThere());
        game.Step(0.3);
        EXPECT_FALSE(isThere());

        // The hide begins before the show has ended.
        show = view->ShowAsync();
        game.Step(0.1);
        hide = view->HideAsync();
        // The show runs from 0 to 0.2 and the hide from 0.1 to 0.3. At 0.25 the show is over but
        // the hide isn't, so the end of the show must not clear the flag that the hide still
        // needs. At 0.35 both are over.
        game.Step(0.15);
        EXPECT_TRUE(show.IsFinished() && view->IsAnimationPlaying);
        game.Step(0.1);
        EXPECT_TRUE(hide.IsFinished() && !view->IsAnimationPlaying);

        // The error has to reach the task of the caller, and the flag must be cleared all the
        // same, or the view would seem to be animating for good.
        view->Get<TestAnimator>()->Fails = true;
        show = view->ShowAsync();
        game.Step(0.3);
        EXPECT_EQ(show.Status(), TaskStatus::Failed);
        EXPECT_FALSE(view->IsAnimationPlaying);
    }
}

TEST_F(ViewTests, ATransitionPlaysItsClips) {
    auto view = Make<TransitionView>(R"({ "TransitionView": {}, "active": false, "ClipPlayer": { "clips": {
        "Show": { "length": 0.4, "tracks": [{ "member": "alpha", "keys": [[0, 0], [0.4, 1]] }] },
        "Hide": { "length": 0.2, "tracks": [{ "member": "alpha", "keys": [[0, 1], [0.2, 0]] }] } } },
        "CanvasGroup": {} })");
    // The object is inactive from the start, so there is nothing to hide and no clip to wait for.
    EXPECT_TRUE(view->HideAsync({}).IsFinished());
    auto show = view->ShowAsync({});
    // "Show" lasts 0.4 seconds: at 0.3 it still runs, at 0.5 it has ended.
    game.Step(0.3);
    EXPECT_FALSE(show.IsFinished());
    game.Step(0.2);
    EXPECT_TRUE(show.IsFinished());
    view->HideImmediate();
    // The immediate calls leave the object as the last key of their clip has it: 0 for "Hide", 1
    // for "Show".
    EXPECT_EQ(view->Get<CanvasGroup>()->Alpha, 0);
    view->ShowImmediate();
    EXPECT_EQ(view->Get<CanvasGroup>()->Alpha, 1);
    auto hide = view->HideAsync({});
    game.Step(0.3);
    EXPECT_TRUE(hide.IsFinished());
    EXPECT_FALSE(view->Owner().IsActiveSelf());

    // The view is shown again while it is still hiding.
    view->ShowImmediate();
    hide = view->HideAsync({});
    game.Step(0.1);
    // The hide is halfway through its 0.2 seconds. Being overtaken, it has to end without
    // switching the object off, which would take away the view that is now being shown.
    show = view->ShowAsync({});
    game.Step(0.5);
    EXPECT_TRUE(hide.IsFinished() && show.IsFinished());
    EXPECT_TRUE(view->Owner().IsActiveSelf());
    EXPECT_EQ(view->Get<CanvasGroup>()->Alpha, 1);
}

TEST_F(ViewTests, LayersCoverTheScreenEachInItsTime) {
    auto view = Make<MultiLayerTransitionView>(R"({ "MultiLayerTransitionView": { "_duration": 1 }, "children": {
        "Early": { "Shape": {}, "OverlayAnimationLayer": { "start": 0.25, "end": 0.75 } },
        "Never": { "Shape": {}, "OverlayAnimationLayer": { "start": 0.5, "end": 0.5 } } } })");
    auto alpha = [&](const char* layer) { return view->Owner().Find(layer)->Get<Graphic>()->Colour.A; };
    auto show = view->ShowAsync({});
    // With a duration of 1, the time in seconds is also the progress. At 0.2 "Early" hasn't
    // reached its start of 0.25. At 0.5 it stands at (0.5 - 0.25) / (0.75 - 0.25) = 0.5.
    game.Step(0.2);
    EXPECT_EQ(alpha("Early"), 0);
    game.Step(0.3);
    EXPECT_NEAR(alpha("Early"), 0.5f, 0.04f);
    // Hiding begins where the show has got to.
    auto hide = view->HideAsync({});
    game.StepFrame();
    EXPECT_TRUE(show.IsFinished());
    // Only the half that was shown has to be undone, which takes about 0.5 seconds. A hide that
    // began from the full cover would need 1 second and still be running here.
    game.Step(0.55);
    EXPECT_TRUE(hide.IsFinished());
    EXPECT_EQ(alpha("Early"), 0);
    view->ShowImmediate();
    EXPECT_EQ(alpha("Early"), 1);
    // A layer whose start equals its end has no time to appear in, and stays clear even when the
    // transition is fully shown.
    EXPECT_EQ(alpha("Never"), 0);
    view->HideImmediate();
    EXPECT_EQ(alpha("Early"), 0);
}

TEST_F(ViewTests, ASequenceShowsItsViewsInTurn) {
    auto sequence =
        Make<UiConstructionSequenceView>(R"({ "UiConstructionSequenceView": { "startDelay": 0.1 }, "children": {
        "First": { "AlphaTransitionView": {}, "TransitionItem": { "delaySeconds": 0.2 }, "active": false },
        "Second": { "AlphaTransitionView": {}, "TransitionItem": { "shouldWaitForComplete": true }, "active": false },
        "Third": { "AlphaTransitionView": {}, "TransitionItem": {}, "active": false } } })");
    auto isShown = [&](const char* view) { return sequence->Owner().Find(view)->IsActiveSelf(); };
    auto construction = sequence->ConstructAsync({});
    // "First" starts at 0.1, after the start delay, and "Second" at 0.1 + 0.2 = 0.3. "Third" waits
    // for the 0.1 second fade of "Second" and starts at about 0.4. The checks at 0.2, 0.35 and
    // 0.55 fall between these moments.
    game.Step(0.2);
    EXPECT_TRUE(isShown("First") && !isShown("Second"));
    game.Step(0.15);
    EXPECT_TRUE(isShown("Second") && !isShown("Third"));
    game.Step(0.2);
    EXPECT_TRUE(isShown("Third") && construction.IsFinished());

    CancellationSource source;
    construction = sequence->ConstructAsync(source.Token());
    source.Cancel();
    // Completed, not Cancelled: the sequence swallows the cancellation that hits its start delay.
    EXPECT_EQ(construction.Status(), TaskStatus::Completed);
}

TEST_F(ViewTests, AGradientIsOneMesh) {
    auto canvas = SceneObject::Create("Canvas");
    canvas->Add<Canvas>();
    auto gradient = canvas->Add<GradientImage>();
    // Counts the triangles of the first batch only, so a gradient split over several batches would
    // come out too small.
    auto triangles = [&] {
        Painter painter;
        Engine::Screen::Current().Paint(painter);
        return painter.Batches()[0].Indices.size() / 3;
    };
    EXPECT_EQ(triangles(), 2u);
    // Three colours make two strips between neighbours, each of two triangles: 2 * 2 = 4.
    gradient->SetColours({{1, 0, 0}, {0, 1, 0}, {0, 0, 1}});
    EXPECT_EQ(triangles(), 4u);
    gradient->SetColours({});
    // An empty list leaves the mesh as it was, while a single colour below still gives one plain
    // strip.
    EXPECT_EQ(triangles(), 4u);
    gradient->SetColours({{1, 0, 0}});
    EXPECT_EQ(triangles(), 2u);
}

TEST_F(ViewTests, AFadeGivesWayToTheNextOne) {
    auto view = Make<AlphaTransitionView>(R"({ "AlphaTransitionView": {} })");
    auto alpha = [&] { return view->Get<CanvasGroup>()->Alpha; };
    auto show = view->ShowAsync({});
    game.Step(0.05);
    auto hide = view->HideAsync({});
    // The new fade ends the task of the old one at once, without a step. The alpha goes on from
    // where the show had got to, about halfway through its 0.1 seconds, and doesn't jump to an
    // end.
    EXPECT_TRUE(show.IsFinished());
    EXPECT_GT(alpha(), 0.3f);
    view->ShowImmediate();
    // Long enough for the hide to have finished, had it not been stopped; it would then have
    // switched the object off.
    game.Step(0.2);
    EXPECT_TRUE(hide.IsFinished());
    EXPECT_TRUE(view->Owner().IsActiveSelf());
    hide = view->HideAsync({});
    game.Step(0.2);
    EXPECT_EQ(alpha(), 0);
    EXPECT_FALSE(view->Owner().IsActiveSelf());
}

TEST_F(ViewTests, WhatOneCameraSeesIsFoundUnderAnother) {
    auto scene = Instantiate(Assets::Load<Template<>>("Scenes/Root"), nullptr);
    const ICameraProvider& cameras = *scene->Get<CameraProvider>();
    EXPECT_EQ(SpaceUtils::OrthographicToUiScale(cameras), 1);

    auto ui = cameras.UI();
    Vector3 corner(3, -2, 5);
    auto rayStart = ui->ViewportRay(ui->WorldToViewport(corner).Xy()).Origin;
    // Going from a camera to itself, at the point's own distance along its ray, must give the same
    // point back.
    auto back = SpaceUtils::FromCameraToOtherCameraSpace(corner, *ui, *ui, (corner - rayStart).Length());
    EXPECT_LT((back - corner).Length(), 0.001f);

    auto& container = scene->Find("ScreensContainer")->OwnTransform();
    // There and back again: the point goes to a flat position in the container and returns to the
    // world. The flat position has lost the depth, so the way back needs it from the main camera.
    auto local = SpaceUtils::WorldToUILocalPosition(corner, container, cameras.Main(), ui);
    auto world = SpaceUtils::UILocalToWorldPosition(local.Xy(), container, *ui, *cameras.Main(),
                                                    cameras.Main()->DepthOf(corner));
    EXPECT_EQ(local.Z, 0);
    EXPECT_LT((world - corner).Length(), 0.001f);

    // Without a camera, the position is the point of the screen itself.
    auto onScreen = cameras.Main()->WorldToScreen(corner);
    EXPECT_LT((SpaceUtils::WorldToUILocalPosition(onScreen, container, nullptr, ui) - local).Length(), 0.001f);
}

TEST_F(ViewTests, PrewarmedObjectsStandBeforeTheCameraForAFrame) {
    auto scene = Instantiate(Assets::Load<Template<>>("Scenes/Root"), nullptr);
    auto prewarmer = scene->Get<CameraProvider>()->Prewarmer();
    auto camera = scene->Get<CameraProvider>()->Main();
    auto chest = SceneObject::Create("Chest", scene.Get(), false);
    chest->SetSiblingIndex(2);
    chest->OwnTransform().SetLocalPosition({7, 8, 9});
    auto gone = SceneObject::Create("Gone");
    // The chest is added twice and "Gone" is destroyed before the prewarming starts; neither may
    // disturb it.
    for (const auto& object : {chest, gone, chest}) {
        prewarmer->Add(object);
    }
    Destroy(gone);
    game.StepFrame();

    CancellationSource source;
    auto warming = prewarmer->PrewarmAsync(camera, source.Token());
    EXPECT_TRUE(chest->IsActiveInHierarchy());
    EXPECT_LT((camera->WorldToViewport(chest->OwnTransform().Position()) - Vector3(0.5f, 0.5f, 10)).Length(), 0.01f);
    // Even a cancelled prewarming has to put the object back: inactive, at its old index among its
    // siblings and at its old local position.
    source.Cancel();
    EXPECT_EQ(warming.Status(), TaskStatus::Cancelled);
    EXPECT_FALSE(chest->IsActiveSelf());
    EXPECT_EQ(chest->SiblingIndex(), 2u);
    EXPECT_EQ(chest->OwnTransform().LocalPosition(), Vector3(7, 8, 9));
    // The objects were used up by the run before, so there is nothing to wait for.
    EXPECT_TRUE(prewarmer->PrewarmAsync(camera, {}).IsFinished());

    // Neighbours return to their places, whatever the order in which they were added.
    auto room = SceneObject::Create("Room");
    const std::array row{SceneObject::Create("A", room.Get()), SceneObject::Create("B", room.Get()),
                         SceneObject::Create("C", room.Get())};
    // If A leaves the row first, B moves to index 0 and C to 1, so an index noted then is right
    // only if the objects return in the matching order. Forwards, mixed and backwards are tried.
    for (const auto& order : {std::array{0, 1, 2}, std::array{1, 0, 2}, std::array{2, 1, 0}}) {
        for (int index : order) {
            prewarmer->Add(row.at(static_cast<std::size_t>(index)));
        }
        Forget(prewarmer->PrewarmAsync(camera, {}));
        game.StepFrame();
        for (std::size_t i = 0; i < row.size(); i++) {
            EXPECT_EQ(row.at(i)->SiblingIndex(), i);
        }
    }
}

}  // namespace Kavo::Core
