/*
 * Runs an island's view in a simulated game and checks what the player would see. The fixture
 * builds an island from JSON, hangs it in the saga's container and lets the main camera follow it.
 * The tests then call the view, step the game's clock and compare the names of the active
 * children, or the camera's pose written as text, with what they expect. Looking around, fog and
 * shadows are tried on the same island, whereas the last test checks plain arithmetic and needs no
 * scene.
 */
#include <gmock/gmock.h>

#include "Engine/Host/Window.h"
#include "Kavo/Core/Testing/TestScene.h"
#include "Kavo/Core/UI/CameraProvider.h"
#include "Kavo/Core/UI/Cameras/TransformFollower.h"
#include "Kavo/Core/UI/ContainerProvider.h"
#include "Kavo/Features/Saga/Cameras/CameraLookAroundController.h"
#include "Kavo/Features/Saga/Cameras/CameraLookAroundOverlay.h"
#include "Kavo/Features/Saga/LocalFog/LocalFogVolume.h"
#include "Kavo/Features/Saga/Views/SagaSceneShadowSettings.h"
#include "Kavo/Features/Saga/Views/SagaSceneView.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Features::Saga {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

// Shows an island made for these tests, in front of the game's camera.
class SagaSceneTests : public testing::Test {
protected:
    SagaSceneTests() {
        // The names matter: children in lower case are what Seen() lists, while "Confetti",
        // "TowerCamera" and "_cameraTransform" stay out of it. The tasks differ on purpose. The
        // hut replaces the planks and brings smoke, the boat's buoy stays hidden until the boat is
        // unlocked, the tower has its own camera, and the castle has nothing but its id. "gone"
        // has no child, so the hut's task also covers a missing item.
        Assets::Add("Island", R"({
            "SagaSceneView": { "_completionAnimation": "Confetti", "_taskAnimations": [
                { "Id": "hut", "Animations": [{ "Item": "planks", "Action": "Hide", "Wait": true }, { "Item": "hut" }, { "Item": "gone" }], "Extras": ["smoke"] },
                { "Id": "boat", "IsVisibleOnStart": false, "Animations": [{ "Item": "buoy", "Action": "Hide" }, { "Item": "boat" }] },
                { "Id": "tower", "Camera": "TowerCamera" },
                { "Id": "castle" },
                { "Id": "kite", "ZoomFactor": 0.8, "WaitForCameraMotionComplete": false, "PostDelay": 0 }
            ] },
            "children": {
                "_cameraTransform": { "at": [0, 0, -20] }, "Confetti": { "active": false },
                "planks": { "use": "Thing" }, "hut": { "use": "Thing" }, "smoke": {},
                "buoy": { "use": "Thing", "at": [3, 0, 0] }, "boat": { "use": "Thing", "at": [3, 0, 0] },
                "tower": { "use": "Thing", "at": [-3, 0, 0] }, "castle": { "use": "Thing", "at": [-2, 1, 0] },
                "kite": { "use": "Thing", "at": [0, 1, 0], "scale": 0.2 },
                "TowerCamera": { "Camera": { "enabled": false, "orthographic": false, "fieldOfView": 30 }, "at": [-3, 2, -10], "rotation": [5, 0, 0] }
            } })");
        Assets::Add(
            "Thing",
            R"({ "SpriteRenderer": { "sprite": "Pictures/Palm", "pivot": [0.5, 0] }, "SagaItemAnimation": {} })");
        _view = Instantiate(Assets::Load<Template<SagaSceneView>>("Island"),
                            _scene.Resolve<IContainerProvider>()->Saga().Get());
        // Puts the game's camera where the island wants it, at 0 0 -20. Without this and the step
        // after it, the poses that the tests take as "rest" wouldn't be the island's.
        _scene.Resolve<ITransformFollower>()->SyncTransform(_view->CameraTransform());
        _scene.Game.Step(0.1);
    }
    void Init(const std::vector<std::string>& purchased, const std::vector<std::string>& unlocked) {
        _view->Init(purchased, unlocked, _scene.Resolve<ICameraBoundingBoxFitter>());
    }
    std::vector<std::string> Seen() const {
        std::vector<std::string> seen;
        for (const auto& child : _view->Owner().Children()) {
            // Asks for the child's own flag, so the answer doesn't depend on whether its parents
            // are active. The names come in the order of the children, which the expectations rely
            // on.
            if (child->IsActiveSelf() && std::islower(child->Name()[0])) {
                seen.push_back(child->Name());
            }
        }
        return seen;
    }
    // The camera's place, direction and field of view.
    std::string Camera() const {
        const auto camera = _scene.Resolve<ICameraProvider>()->Main();
        const auto at = camera->OwnTransform().Position();
        const auto turn = camera->OwnTransform().Rotation().Euler();
        // Rounding lets two poses be compared as text although an animation may end a tiny bit
        // off. Roll isn't part of the text, so a camera that tilts sideways would go unnoticed
        // here.
        return Text::Format("{0} {1} {2}, {3} {4}, {5}", Text::AtMost(at.X, 2), Text::AtMost(at.Y, 2),
                            Text::AtMost(at.Z, 2), Text::AtMost(turn.X, 1), Text::AtMost(turn.Y, 1),
                            Text::AtMost(camera->FieldOfView, 1));
    }

    // Mutable because Camera() is const and still resolves services from it. It's declared before
    // the view's handle, so it is destroyed after it.
    mutable TestScene _scene;
    Handle<SagaSceneView> _view;
};

TEST_F(SagaSceneTests, ShowsWhatIsBuiltAndWhatMakesWay) {
    // Nothing is bought or unlocked: the planks stand where the hut will be, but the buoy doesn't
    // show yet, as the boat's task has IsVisibleOnStart off.
    Init({}, {});
    EXPECT_THAT(Seen(), ElementsAre("planks"));
    Init({}, {"boat"});
    EXPECT_THAT(Seen(), ElementsAre("planks", "buoy"));
    // Init starts over each time. Buying the hut and the boat removes the planks and the buoy, and
    // the smoke comes as the hut's extra. The unlocked tower has nothing that makes way for it, so
    // it adds nothing.
    Init({"hut", "boat"}, {"tower"});
    EXPECT_THAT(Seen(), ElementsAre("hut", "smoke", "boat"));
}

TEST_F(SagaSceneTests, WhatIsBoughtAppearsAndTheCameraComesBack) {
    const auto rest = Camera();
    const struct {
        std::vector<std::string> Items;
        std::vector<std::string> Seen;
    } cases[] = {
        {{"hut"}, {"hut", "smoke", "buoy"}},
        {{"tower"}, {"planks", "buoy", "tower"}},
        // The island doesn't know the balloon.
        {{"hut", "balloon", "boat"}, {"hut", "smoke", "boat"}},
        {{"tower", "castle"}, {"planks", "buoy", "tower", "castle"}},
        // The kite is there before the camera is.
        {{"kite"}, {"planks", "buoy", "kite"}},
    };
    for (const auto& [items, seen] : cases) {
        SCOPED_TRACE(items.back());
        // Begins before Init, so that lines logged by Init count too.
        const Annalo::CapturedLog log;
        Init({}, {"hut"});
        std::vector<ItemPurchasedAnimation> bought;
        for (const auto& item : items) {
            bought.push_back({{.Id = item}, {}});
        }
        // The last purchase unlocks the boat, which is why the buoy turns up in the cases that
        // don't buy the boat. In the case that does, the buoy has to be gone again at the end.
        bought.back().UnlockedItems = {"boat"};
        const auto show = _view->ShowItemsAsync(bought, {});
        // After 0.4 seconds the camera must be on its way, and 12 more are enough for the longest
        // case. As the cases share one view, each has to bring the camera back for the next.
        _scene.Game.Step(0.4);
        EXPECT_NE(Camera(), rest);
        _scene.Game.Step(12);
        EXPECT_TRUE(show.IsFinished());
        EXPECT_EQ(Seen(), seen);
        EXPECT_EQ(Camera(), rest);
        // The case with three items is the one with the balloon, and it logs one line. The others
        // log none, not even for the hut's missing "gone".
        EXPECT_EQ(log.Lines().size(), items.size() == 3 ? 1u : 0u);
    }
}

TEST_F(SagaSceneTests, TheCameraComesNearerAtFirstAndDrawsBackAtTheEnd) {
    Init({}, {});
    const auto rest = Camera();
    const auto intro = _view->ShowIntroAnimAsync({});
    _scene.Game.StepFrame();
    // The intro starts at least one unit farther back than the rest at -20. Comparing the
    // beginning of the text leaves the fraction, the angles and the field of view open.
    EXPECT_THAT(Camera(), StartsWith("0 0 -21"));
    _scene.Game.Step(2.1);
    EXPECT_TRUE(intro.IsFinished());
    EXPECT_EQ(Camera(), rest);
    const auto end = _view->ShowCompletedAnimAsync({});
    // Checked before the clock moves, so the confetti has to be switched on within the call
    // itself.
    EXPECT_TRUE(_view->Owner().Find("Confetti")->IsActiveSelf());
    _scene.Game.Step(2.1);
    EXPECT_TRUE(end.IsFinished());
    EXPECT_THAT(Camera(), StartsWith("0 0 -21"));
}

TEST_F(SagaSceneTests, ThingsComeAndGoAndStandAsTheyWerePut) {
    for (const auto* type : {"StretchAndSquash", "JumpAndSpin", "UseAnimatedContainer"}) {
        SCOPED_TRACE(type);
        // The place and the rotation differ from zero, so an animation that ends at the origin or
        // upright instead of at the thing's own pose is noticed.
        Assets::Add(type, std::string(R"({ "use": "Thing", "SagaItemAnimation": { "animatedConteiner":
            "Art/SagaScenes/Common/BySea", "animationType": ")") +
                              type + R"(" }, "at": [1, 2, 0], "rotation": 30 })");
        const auto thing = Instantiate(Assets::Load<Template<SagaItemAnimation>>(type), &_view->Owner());
        const auto pose = [&] {
            const auto& transform = thing->OwnTransform();
            const auto at = transform.LocalPosition();
            return Text::Format("{0} {1}, {2}, {3}", Text::AtMost(at.X, 2), Text::AtMost(at.Y, 2),
                                Text::AtMost(transform.LocalRotation().Euler().Z, 1),
                                Text::AtMost(transform.LocalScale().X, 2));
        };
        const auto rest = pose();
        // The animation is an argument, so it is called before the clock steps. The result tells
        // whether it finished within that time: 3 seconds are enough for each type, 0.1 are not.
        const auto play = [&](Task<> animation, double seconds) {
            _scene.Game.Step(seconds);
            return animation.IsFinished();
        };
        EXPECT_TRUE(play(thing->ShowAsync({}), 3));
        EXPECT_TRUE(thing->Owner().IsActiveInHierarchy());
        EXPECT_EQ(pose(), rest);
        EXPECT_TRUE(play(thing->HideAsync({}), 3));
        EXPECT_FALSE(thing->Owner().IsActiveInHierarchy());
        // The next animation cuts this one short.
        EXPECT_FALSE(play(thing->HideAsync({}), 0.1));
        // Showing starts here in the middle of hiding. It must still end at the pose from before
        // the first animation, not at the one where the hiding was cut short.
        EXPECT_TRUE(play(thing->ShowAsync({}), 3));
        EXPECT_TRUE(thing->Owner().IsActiveInHierarchy());
        EXPECT_EQ(pose(), rest);
        EXPECT_FALSE(play(thing->ShowAsync({}), 0.1));
        // No step follows, so the reset has to stop the half-done showing and restore the pose at
        // once.
        thing->ResetToDefault(true);
        EXPECT_EQ(pose(), rest);
    }
}

// After holding and dragging, the camera glides back to where it was.
TEST_F(SagaSceneTests, WhoHoldsAndDragsLooksAround) {
    const auto rest = Camera();
    const auto overlay = Make<CameraLookAroundOverlay>(_scene.Resolve<UIPlaceholder>());
    const auto layer = _scene.Game.World->Find("CameraLookAroundOverlay");
    overlay->SetCamera(_scene.Resolve<ICameraProvider>()->Main());
    overlay->SetActive(true);
    std::string told;
    const auto began = overlay->OnLookAroundBegan().Subscribe([&] { told += "began "; });
    const auto ended = overlay->OnLookAroundEnded().Subscribe([&] { told += "ended "; });
    const auto press = [&](int finger, Vector2 at) {
        // Pointer events go straight to the overlay's object, so the test decides which finger
        // does what, and when.
        Send<&IPointerDown::OnPointerDown>(layer, {.Pointer = finger, .Position = at});
    };
    const auto drag = [&](int finger, Vector2 at, Vector2 by) {
        Send<&IDraggable::OnDrag>(layer, {.Pointer = finger, .Position = at, .Delta = by});
    };
    const auto release = [&](int finger) { Send<&IPointerUp::OnPointerUp>(layer, {.Pointer = finger}); };

    // Held for 0.2 seconds, the finger counts as a tap: no event is raised and the camera stays.
    // Held for a whole second, as below, it begins the looking around.
    press(0, {100, 100});
    _scene.Game.Step(0.2);
    release(0);
    _scene.Game.Step(1);
    EXPECT_EQ(told, "");
    EXPECT_EQ(Camera(), rest);

    press(0, {100, 100});
    _scene.Game.Step(1);
    drag(0, {600, 200}, {500, 100});
    // The drag turns the camera but doesn't move it. An angle of 357 is 3 degrees below zero.
    EXPECT_EQ(Camera(), "0 0 -20, 357 10, 62");
    press(1, {700, 200});
    // The fingers were 100 apart, at 600 and 700, and are now 300 apart. The field of view narrows
    // from 62 to 52 while the direction stays, so the second finger's drag doesn't turn the
    // camera.
    drag(1, {900, 200}, {200, 0});
    EXPECT_EQ(Camera(), "0 0 -20, 357 10, 52") << "Two fingers that part look closer.";
    release(0);
    // One finger is still down, so the end isn't told yet.
    EXPECT_EQ(told, "began ");
    release(1);
    _scene.Game.Step(0.1);
    // The player holds again while the camera glides back.
    press(0, {100, 100});
    _scene.Game.Step(1);
    EXPECT_EQ(told, "began ended began ");
    // Losing the focus ends the holding without a release, and the camera goes back to rest, even
    // though this second hold began in the middle of a glide.
    Window::Current().Focus(false);
    _scene.Game.Step(1);
    EXPECT_EQ(Camera(), rest);
    // The first finger was lifted while the window had no focus.
    press(1, {100, 100});
    _scene.Game.Step(1);
    EXPECT_EQ(told, "began ended began ended began ");
    overlay->SetActive(false);
    EXPECT_EQ(Camera(), rest);

    // After a mere tap, another island moves the camera, which stays there.
    overlay->SetActive(true);
    press(0, {100, 100});
    release(0);
    // Stands for the other island. Switching the overlay off must not put back the pose from
    // before the tap.
    _scene.Resolve<ICameraProvider>()->Main()->OwnTransform().SetLocalEuler({5, 0, 0});
    const auto other = Camera();
    overlay->SetActive(false);
    EXPECT_EQ(Camera(), other);
    overlay->Dispose();
}

TEST_F(SagaSceneTests, FogLiesInItsBoxAndTheLastOneCounts) {
    const auto camera = _scene.Resolve<ICameraProvider>()->Main();
    camera->Owner().Add<LocalFogRenderFeature>();
    const auto add = [&](Colour colour) {
        // Created inactive, so that colour and distance are set before the fog becomes active.
        const auto object = SceneObject::Create("Fog", &_view->Owner(), false);
        const auto fog = object->Add<LocalFogVolume>();
        fog->Colour = colour;
        fog->EndDistance = 40;
        object->SetActive(true);
        return fog;
    };
    const auto red = add({1, 0, 0, 1});
    // The camera is 20 away from the origin, half of the EndDistance of 40, hence 0.5. The point 4
    // higher is still in the box, the one 11 to the side is outside and gets nothing.
    EXPECT_EQ(red->AmountAt({0, 0, 0}, camera->OwnTransform().Position()), 0.5f);
    EXPECT_EQ(red->AmountAt({0, 4, 0}, camera->OwnTransform().Position()) > 0, true);
    EXPECT_EQ(red->AmountAt({11, 0, 0}, camera->OwnTransform().Position()), 0);
    Init({"hut"}, {});
    const auto tint = [&] {
        _scene.Game.Step(0.1);
        // The hut stands at the origin, so its tint has the fog's colour and an alpha of 0.5,
        // which is 80 in hex. The fallback is clear black, so a tint that was never set reads the
        // same as one that was taken back.
        return _view->Owner().Find("hut")->Get<SpriteRenderer>()->Look.Get("_TintColor", Colour{0, 0, 0, 0}).Text();
    };
    EXPECT_EQ(tint(), "#FF000080");
    const auto blue = add({0, 0, 1, 1});
    // The newer fog replaces the older one instead of mixing with it, and the older one returns
    // once the newer is disabled.
    EXPECT_EQ(tint(), "#0000FF80");
    blue->SetEnabled(false);
    EXPECT_EQ(tint(), "#FF000080");
    red->SetEnabled(false);
    EXPECT_EQ(tint(), "#00000000");
}

TEST_F(SagaSceneTests, AnIslandsShadowsGoWithIt) {
    // A copy, to which the whole settings are compared at the end, not just the distance changed
    // here.
    const auto before = ShadowSettings::Active();
    const auto object = SceneObject::Create("Shadows", &_view->Owner(), false);
    object->Add<SagaSceneShadowSettings>()->Settings.MaxDistance = 20;
    object->SetActive(true);
    EXPECT_EQ(ShadowSettings::Active().MaxDistance, 20);
    object->SetActive(false);
    EXPECT_EQ(ShadowSettings::Active(), before);
}

TEST(SagaTaskAnimationTests, TheCameraLooksAtTheMiddleOrAtWhatIsNear) {
    const std::vector<Bounds> boxes{{{-1, -1, -1}, {1, 1, 1}}, {{-1, -1, 9}, {1, 1, 11}}};
    const Vector3 camera{0, 0, -10};
    // The boxes' centres lie at 0 and 10, and the camera at -10 is nearer to the first. A weight
    // of 1 gives the near centre, 0 the far one and 0.5 the point halfway, 5. A single box gives
    // its own centre even at 0, and no boxes give the zero vector.
    EXPECT_EQ(CalculateBoundsPivot(boxes, camera, 1).Z, 0);
    EXPECT_EQ(CalculateBoundsPivot(boxes, camera, 0.5f).Z, 5);
    EXPECT_EQ(CalculateBoundsPivot(boxes, camera, 0).Z, 10);
    EXPECT_EQ(CalculateBoundsPivot({boxes[1]}, camera, 0).Z, 10);
    EXPECT_EQ(CalculateBoundsPivot({}, camera, 0), Vector3());
}

}  // namespace Kavo::Features::Saga
