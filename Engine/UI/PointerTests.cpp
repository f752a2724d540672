/*
 * Feeds pointer input to a test canvas and checks who gets which events, from single taps through
 * drags, drawing order, masks, buttons, lists and sliders to sprites in the world. Deliver hands
 * events over at once, while StepFrame runs a whole frame and is needed where a state is refreshed
 * by layout or destroyed objects have to go. Take empties a recorder, so each expectation covers
 * just what came since the one before.
 */
#include <gmock/gmock.h>

#include "Engine/UI/Button.h"
#include "Engine/UI/Camera.h"
#include "Engine/UI/CanvasGroup.h"
#include "Engine/UI/Mask.h"
#include "Engine/UI/Screen.h"
#include "Engine/UI/ScrollView.h"
#include "Engine/UI/Slider.h"
#include "Engine/UI/Testing/TestCanvas.h"

namespace Engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Writes down what it gets.
class Recorder : public Component,
                 public IPointerDown,
                 public IPointerUp,
                 public IPointerClick,
                 public IDraggable,
                 public IScrollable {
public:
    // OnPotentialDrag isn't written down, so it is missing from the expected lists although a
    // press sends it.
    void OnPointerDown(const PointerEvent&) override { Calls.push_back("down"); }
    void OnPointerUp(const PointerEvent&) override { Calls.push_back("up"); }
    void OnPointerClick(const PointerEvent&) override { Calls.push_back("click"); }
    void OnBeginDrag(const PointerEvent&) override { Calls.push_back("begin"); }
    void OnDrag(const PointerEvent&) override { Calls.push_back("drag"); }
    void OnEndDrag(const PointerEvent&) override { Calls.push_back("end"); }
    void OnDrop(const PointerEvent&) override { Calls.push_back("drop"); }
    void OnScroll(const PointerEvent&) override { Calls.push_back("scroll"); }
    std::vector<std::string> Take() { return std::exchange(Calls, {}); }
    std::vector<std::string> Calls;
};

struct PointerTest : testing::Test, TestCanvas {
    Handle<Recorder> PutRecorder(const std::string& name, Engine::Rect rect) {
        // The shape catches the taps, and the recorder on the same object handles them.
        return Put<Shape>(name, rect)->Owner().Add<Recorder>();
    }
    // From the middle of the screen.
    static Vector2 At(float x, float y) { return {540 + x, 960 + y}; }
    std::string TopAt(float x, float y) {
        auto hits = RaycastAll(At(x, y));
        return hits.empty() ? "" : hits[0].Object->Name();
    }
    // Initialised after the TestCanvas base, so that base is set up before the screen is asked
    // for.
    PointerInput& Pointers = Screen::Current().Pointers();
};

TEST_F(PointerTest, ATapIsDownUpClick) {
    auto under = PutRecorder("Under", {0, 0, 400, 400});
    auto picture = Put<Shape>("Picture", {0, 0, 50, 50}, &under->Owner());
    // Tap gives what was hit, the picture, and not the parent that handled the event.
    EXPECT_EQ(Game.Tap("Picture")->Name(), "Picture");
    EXPECT_THAT(under->Take(), ElementsAre("down", "up", "click")) << "The event climbs to the first handler.";

    // Up follows whoever took Down; without a drag, Click needs the pointer over the same handler.
    auto other = PutRecorder("Other", {300, 0, 100, 100});
    Pointers.Press(1, At(0, 0));
    Game.StepFrame();
    // Under reaches to 200 on the right and Other begins at 250, so this release is over a
    // different handler than the press.
    Pointers.Release(1, At(300, 0));
    Game.StepFrame();
    EXPECT_THAT(under->Take(), ElementsAre("down", "up"));
    EXPECT_THAT(other->Take(), IsEmpty());

    // When the window loses the focus, every press ends. A second finger acts on its own.
    Pointers.Press(1, At(0, 0));
    Pointers.Press(2, At(300, 0));
    Pointers.Deliver();
    EXPECT_EQ(Pointers.Pointers().size(), 2u);
    Pointers.Cancel();
    Pointers.Deliver();
    // No click, although neither finger has moved: a cancelled press has no position to click at.
    EXPECT_THAT(under->Take(), ElementsAre("down", "up"));
    EXPECT_THAT(other->Take(), ElementsAre("down", "up"));
}

TEST_F(PointerTest, ADragBeginsAfterTenPixels) {
    auto dragged = PutRecorder("Dragged", {0, 0, 100, 100});
    auto target = PutRecorder("Target", {300, 0, 100, 100});
    Pointers.Press(1, At(0, 0));
    // One pixel short of the threshold, so the move is swallowed.
    Pointers.Move(1, At(9, 0));
    Pointers.Deliver();
    EXPECT_THAT(dragged->Take(), ElementsAre("down"));
    Pointers.Move(1, At(10, 0));
    Pointers.Move(1, At(300, 0));
    Pointers.Release(1, At(300, 0));
    Pointers.Deliver();
    // The move to 10 gives both begin and drag, the move to 300 the second drag. Dragged is the
    // pressed object as well, so it isn't let go at the start and gets its Up at the release,
    // before the end.
    EXPECT_THAT(dragged->Take(), ElementsAre("begin", "drag", "drag", "up", "end"));
    EXPECT_THAT(target->Take(), ElementsAre("drop"));
}

TEST_F(PointerTest, HitsFollowTheDrawingOrder) {
    auto low = Put<Shape>("Low", {0, 0, 400, 400});
    auto high = Put<Shape>("High", {0, 0, 400, 400});
    auto group = high->Owner().Add<CanvasGroup>();
    EXPECT_EQ(TopAt(0, 0), "High");

    // Painting skips a graphic with zero alpha, but the hit test doesn't look at alpha.
    group->Alpha = 0;
    EXPECT_EQ(TopAt(0, 0), "High") << "What can't be seen still catches taps.";
    group->BlocksRaycasts = false;
    EXPECT_EQ(TopAt(0, 0), "Low");
    group->BlocksRaycasts = true;
    high->RaycastTarget = false;
    EXPECT_EQ(TopAt(0, 0), "Low");
    // What is drawn last is hit first, so Low now covers High.
    low->Owner().MoveToTop();
    high->RaycastTarget = true;
    EXPECT_EQ(TopAt(0, 0), "Low");

    // A canvas inside another leaves its place, and takes its own raycaster or follows the one above.
    auto lifted = high->Owner().Add<Canvas>();
    // An order alone changes nothing; it counts once OverrideSorting is on.
    lifted->SortingOrder = 5;
    EXPECT_EQ(TopAt(0, 0), "Low");
    lifted->OverrideSorting = true;
    EXPECT_EQ(TopAt(0, 0), "High");
    // High's canvas has no raycaster of its own yet, so switching off the one above silences both
    // shapes.
    Root->Get<CanvasRaycaster>()->SetEnabled(false);
    EXPECT_EQ(TopAt(0, 0), "");
    high->Owner().Add<CanvasRaycaster>();
    EXPECT_EQ(TopAt(0, 0), "High");

    high->OwnTransform().SetLocalScale(0);
    EXPECT_EQ(TopAt(0, 0), "") << "Nothing is left to tap.";
    // A flat scale is fine, as only width and height matter for a tap. At 300 the point is past
    // the shape's edge at 200.
    high->OwnTransform().SetLocalScale({1, 1, 0});
    EXPECT_EQ(TopAt(0, 0), "High");
    EXPECT_EQ(TopAt(300, 0), "");

    Destroy(&high->Owner());
    EXPECT_EQ(TopAt(0, 0), "") << "Destroyed things take no taps, though their handles are still good.";
    EXPECT_TRUE(high);
}

TEST_F(PointerTest, MasksCutTaps) {
    auto mask = Put<Mask>("Mask", {0, 0, 200, 200});
    Put<Shape>("Inner", {0, 0, 400, 400}, &mask->Owner());
    // The mask reaches 100 to each side and Inner 200, so 105 is still on Inner but already cut
    // off.
    EXPECT_EQ(TopAt(95, 95), "Inner");
    EXPECT_EQ(TopAt(105, 0), "");
    // A radius this large makes the square mask a circle of radius 100. The point (95, 95) is
    // about 134 from its middle, while (95, 0) is 95 from it.
    mask->Radius = 1000;
    EXPECT_EQ(TopAt(95, 95), "") << "Outside of the circle.";
    EXPECT_EQ(TopAt(95, 0), "Inner");
    // The right edge moves in from 100 to 80, which leaves 85 outside.
    mask->Right = 20;
    EXPECT_EQ(TopAt(85, 0), "");
}

TEST_F(PointerTest, ButtonsClickOnlyWhileTheyMay) {
    auto below = PutRecorder("Below", {0, 0, 400, 400});
    auto panel = Put("Panel", {0, 0, 300, 300});
    auto button = Put<Shape>("_okButton", {0, 0, 100, 100}, panel)->Owner().Add<Button>();
    int clicks = 0;
    auto clicked = button->Clicked.Subscribe([&] { ++clicks; });
    auto next = button->NextClick();
    Game.Tap("Panel/_okButton");
    EXPECT_EQ(clicks, 1);
    EXPECT_TRUE(next.IsFinished());

    button->Interactable = false;
    // State is refreshed in the layout stage, so a frame has to pass before it is read.
    Game.StepFrame();
    EXPECT_EQ(button->State(), ButtonState::Disabled);
    Game.Tap("_okButton");
    // Each way of switching the button off is undone before the next is tried, so each has to stop
    // the click by itself.
    button->Interactable = true;
    panel->Add<CanvasGroup>()->Interactable = false;
    Game.Tap("_okButton");
    panel->Get<CanvasGroup>()->Interactable = true;
    button->SetEnabled(false);
    Game.Tap("_okButton");
    EXPECT_EQ(clicks, 1);
    EXPECT_THAT(below->Take(), IsEmpty()) << "It takes the tap all the same.";

    button->SetEnabled(true);
    Game.Tap("_okButton");
    EXPECT_EQ(clicks, 2);
}

TEST_F(PointerTest, AViewMayBeDestroyedInItsOwnClick) {
    auto popup = Put("Popup", {0, 0, 300, 300});
    auto button = Put<Shape>("_closeButton", {0, 0, 100, 100}, popup)->Owner().Add<Button>();
    auto closing = button->Clicked.Subscribe([&] { Destroy(popup); });
    // The second subscriber still runs after the first has destroyed the popup, and finds the
    // handle good until the frame ends.
    auto later = button->Clicked.Subscribe([&] { EXPECT_TRUE(button); });
    Game.Tap("_closeButton");
    EXPECT_EQ(Game.TapPicture(540, 960), nullptr);
    // Asked of a button that is already on its way out, so the wait ends as cancelled when the
    // object goes.
    auto next = button->NextClick();
    Game.StepFrame();
    EXPECT_FALSE(button);
    EXPECT_EQ(next.Status(), TaskStatus::Cancelled);

    // The object is destroyed between Down and Up.
    auto second = PutRecorder("Second", {0, 0, 300, 300});
    Pointers.Press(1, At(0, 0));
    Game.StepFrame();
    Destroy(&second->Owner());
    Game.StepFrame();
    // The held press still refers to the object that is gone. There is nothing to expect here but
    // that the release gets through.
    Pointers.Release(1, At(0, 0));
    Game.StepFrame();
}

TEST_F(PointerTest, ListsScrollAndLetGoOfTheirButtons) {
    auto list = Put<Shape>("List", {0, 0, 400, 400});
    // The content is 1000 high in a list of 400, which leaves 600 to scroll. Centred at -300 its
    // top is at 200, level with the top of the list, and the row at 300 inside it lies in the
    // middle of the screen.
    auto content = Put("Content", {0, -300, 400, 1000}, &list->Owner());
    auto button = Put<Shape>("Row", {0, 300, 400, 100}, content)->Owner().Add<Button>();
    auto scroll = list->Owner().Add<ScrollView>();
    Game.StepFrame();
    EXPECT_EQ(scroll->NormalizedPosition(), Vector2(0, 1));

    int clicks = 0;
    int changes = 0;
    auto clicked = button->Clicked.Subscribe([&] { ++clicks; });
    auto changed = scroll->Changed.Subscribe([&](Vector2) { ++changes; });
    Pointers.Press(1, At(0, 0));
    Game.StepFrame();
    EXPECT_EQ(button->State(), ButtonState::Pressed);
    // The move to 20 passes the threshold and starts the drag there, so up to 120 the list follows
    // for 100 of its 600 pixels and stands at about 0.833.
    for (int y = 20; y <= 120; y += 20) {
        Pointers.Move(1, At(0, static_cast<float>(y)));
        Game.StepFrame();
    }
    EXPECT_EQ(button->State(), ButtonState::Normal);
    EXPECT_NEAR(scroll->NormalizedPosition().Y, 1 - 100 / 600.0f, 0.001f) << "It follows from where the drag began.";
    Pointers.Release(1, At(0, 120));
    Game.StepFrame();
    EXPECT_EQ(clicks, 0);
    EXPECT_GT(scroll->Velocity.Y, 100);
    // Time enough for the glide after the release to die out.
    Game.Step(5);
    EXPECT_EQ(scroll->Velocity, Vector2());
    EXPECT_GT(changes, 6);

    // A second finger doesn't move the list.
    scroll->SetNormalizedPosition({0, 0.5f});
    Pointers.Press(1, At(0, 0));
    Pointers.Press(2, At(0, -100));
    // Finger 1 moves first and so takes the list; finger 2 travels 120 pixels without any effect.
    for (int finger : {1, 2}) {
        Pointers.Move(finger, At(0, 20));
    }
    // Read while the input is still queued, so this is the place before either finger acted. The
    // drag starts at 20 and ends at 25, a shift of 5.
    float before = content->OwnTransform().AnchoredPosition().Y;
    Pointers.Release(2, At(0, 20));
    Pointers.Move(1, At(0, 25));
    Pointers.Deliver();
    EXPECT_NEAR(content->OwnTransform().AnchoredPosition().Y, before + 25 - 20, 0.01f);
    Pointers.Release(1, At(0, 25));
    Game.Step(5);

    // Pulled past its end it gives way less and less, and springs back.
    scroll->SetNormalizedPosition({0, 0});
    Pointers.Press(1, At(0, -150));
    Pointers.Move(1, At(0, -130));
    // The drag starts at -130, so the finger pulls for 280 pixels, of which the list gives way by
    // less than 200.
    Pointers.Move(1, At(0, 150));
    Pointers.Deliver();
    float pulled = content->OwnTransform().AnchoredPosition().Y - 300;
    EXPECT_GT(pulled, 50);
    EXPECT_LT(pulled, 200);
    Pointers.Release(1, At(0, 150));
    Game.Step(1);
    EXPECT_NEAR(scroll->NormalizedPosition().Y, 0, 0.001f);

    // Far more notches than the way to the top takes, so the list has to stop at its end.
    Pointers.Scroll(At(0, 0), {0, 100});
    Game.StepFrame();
    EXPECT_NEAR(scroll->NormalizedPosition().Y, 1, 0.001f);
}

TEST_F(PointerTest, ADragGoesToTheListThatMovesThatWay) {
    const auto [outer, inner] = PutNestedLists();
    // Both drags start at the same point; the longer side of the movement decides, 50 across for
    // the inner list and 50 down for the outer one.
    for (auto [way, list, other] : {std::tuple(Vector2(50, 20), inner, outer), {Vector2(20, -50), outer, inner}}) {
        Pointers.Press(1, At(0, 0));
        Pointers.Move(1, At(way.X, way.Y));
        Pointers.Deliver();
        EXPECT_TRUE(list->IsDragging());
        EXPECT_FALSE(other->IsDragging());
        Pointers.Release(1, At(way.X, way.Y));
        Pointers.Deliver();
    }
}

TEST_F(PointerTest, SlidersFollowTheFinger) {
    auto slider = Put<Shape>("Slider", {0, 0, 200, 40})->Owner().Add<Slider>();
    std::vector<float> values;
    auto changed = slider->Changed.Subscribe([&](float value) { values.push_back(value); });
    // The slider spans -100 to 100, so a press at 50 is (50 + 100) / 200 = 0.75, before any drag.
    Pointers.Press(1, At(50, 0));
    Pointers.Move(1, At(500, 0));
    // Both moves are past the end and give 1, which is reported once.
    Pointers.Move(1, At(600, 0));
    Pointers.Release(1, At(600, 0));
    Pointers.Deliver();
    slider->SetWithoutNotify(0);
    EXPECT_THAT(values, ElementsAre(0.75f, 1));
}

TEST_F(PointerTest, CellsInTheWorldAreTapped) {
    auto camera = SceneObject::Create("Camera")->Add<Camera>();
    camera->OwnTransform().SetPosition({10, 0, -5});
    // Layers has one bit for each layer, so 1 means layer 0 alone.
    camera->Owner().Add<WorldRaycaster>()->Layers = 1;
    std::vector<std::string> clicked;
    std::vector<Subscription> subscriptions;
    // Front is the farthest from the camera but has the higher order, which goes before depth.
    // Near and Back share an order, so the closer one wins.
    for (auto [name, order, z] : {std::tuple("Back", 0, 0.0f), {"Front", 1, 1.0f}, {"Near", 0, -1.0f}}) {
        auto cell = SceneObject::Create(name);
        cell->OwnTransform().SetPosition({11, 0, z});
        auto sprite = cell->Add<SpriteRenderer>();
        sprite->Size = {1, 1};
        sprite->SortingOrder = order;
        subscriptions.push_back(
            cell->Add<SpriteButton>()->Clicked.Subscribe([&clicked, name] { clicked.push_back(name); }));
    }
    // A world unit is 100 pixels, as the reference screen is 19.2 units high.
    auto tap = [&] { Screen::Current().Tap(At(100 + 45, 0)); };
    tap();
    Game.World->Find("Front")->SetActive(false);
    tap();
    // Layer 3 isn't among the raycaster's layers, so the tap goes through to Back.
    Game.World->Find("Near")->SetLayer(3);
    tap();
    Game.World->Find("Back")->Get<SpriteButton>()->SetEnabled(false);
    tap();
    EXPECT_THAT(clicked, ElementsAre("Front", "Near", "Back"));
}

}  // namespace
}  // namespace Engine
