/*
 * Runs the spotlight in a test scene with the real presentation installer. A lobby of four buttons
 * is lifted and put back, and the tests look at what the player would notice: which buttons take a
 * tap, in which order they lie, on which layer and under which camera they are. Names are joined
 * into strings, so that "abownc" stands for all four buttons in their usual order. The last test
 * steps the time to let fades overlap.
 */
#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Engine/Scene/Layers.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/Screen.h"

#include "Kavo/Core/Presentation/InputBlockOverlay.h"
#include "Kavo/Core/Presentation/PresentationInstaller.h"
#include "Kavo/Core/Presentation/SpotlightSystem/SpotlightManager.h"
#include "Kavo/Core/Testing/TestScene.h"
#include "Kavo/Core/UI/UIPlaceholder.h"

namespace Kavo::Core {

using testing::ElementsAre;

// Four buttons side by side; "own" has a raycaster and a canvas of its own.
class SpotlightTests : public testing::Test {
protected:
    SpotlightTests() {
        Assets::Add("Test/Lobby", R"({ "children": {
            "a": { "Button": {}, "Shape": {}, "rect": { "left": 0, "width": 100, "height": 100 } },
            "b": { "Button": {}, "Shape": {}, "rect": { "left": 200, "width": 100, "height": 100 } },
            "own": { "Button": {}, "Shape": {}, "CanvasRaycaster": {}, "Canvas": { "overrideSorting": true, "sortingOrder": 1 },
                     "rect": { "left": 400, "width": 100, "height": 100 } },
            "c": { "Button": {}, "Shape": {}, "rect": { "left": 600, "width": 100, "height": 100 },
                   "children": { "icon": { "Shape": { "raycastTarget": false } } } } } })");
        _lobby =
            Instantiate(Assets::Load<Template<>>("Test/Lobby"), _tree.Resolve<UIPlaceholder>()->ScreensContainer.Get());
        for (const auto& button : _lobby->AllInChildren<Button>()) {
            // Each click adds the button's name, so the string tells both which buttons were hit
            // and in which order.
            _clicks.push_back(button->Clicked.Subscribe([this, name = button->Owner().Name()] { _clicked += name; }));
        }
    }

    // Searches the lobby only. A target moved to the spotlight's root is not found here, and the
    // tests then look in the whole world.
    SceneObject& Get(const char* name) const { return *_lobby->Find(name); }
    Handle<Component> Target(const char* name) const { return &Get(name).OwnTransform(); }
    // Buttons that were moved out of the lobby are missing from the result, which is how the tests
    // see that they left and came back to their old index.
    std::string Order() const {
        std::string names;
        for (const auto& child : _lobby->Children()) {
            names += child->Name();
        }
        return names;
    }
    // Which of the four buttons take a tap where they stand.
    std::string Tappable() {
        _clicked.clear();
        // The middles of the buttons: the lefts 0, 200, 400 and 600 plus half the width of 100.
        for (float x : {50, 250, 450, 650}) {
            Engine::Screen::Current().Tap({x, 960});
        }
        return std::exchange(_clicked, {});
    }
    Handle<SceneObject> Overlay() { return _tree.Game.World->Find("_spotlightWidgetView"); }

    // Has to stay above the members below it, which are resolved from it while the fixture is
    // constructed in this order.
    TestScene _tree{[](ContainerBuilder& builder) { builder.Install<PresentationInstaller>(); }};
    const Ref<ISpotlightManager> _spotlight = _tree.Resolve<ISpotlightManager>();
    const Ref<ICameraProvider> _cameras = _tree.Resolve<ICameraProvider>();
    Handle<SceneObject> _lobby;
    std::vector<Subscription> _clicks;
    std::string _clicked;
};

TEST_F(SpotlightTests, LiftsItsTargetsAndGivesThemBackAsTheyWere) {
    EXPECT_EQ(Tappable(), "abownc");
    auto corner = Get("b").OwnTransform().WorldCorners()[2];
    // The icon is a child of c and is lifted after it, so it leaves a parent that has itself been
    // moved.
    _spotlight->Show({.Targets = {Target("a"), Target("b"), Target("c"), Target("icon"), Target("own")},
                      .IsUiMovedToSpotlightLayer = true});
    const auto spotlightUi = Layers::Index("SpotlightUi");
    // Added below a lifted button, to see that newcomers take the spotlight's layer as well.
    auto badge = SceneObject::Create("badge", _tree.Game.World->Find("c").Get());
    EXPECT_EQ(badge->Layer(), spotlightUi);
    EXPECT_EQ(Order(), "");
    EXPECT_EQ(Tappable(), "abownc");
    // Reparenting recomputes the place, so a small difference is allowed here. After hiding, the
    // noted values are written back, and the corner must match exactly.
    EXPECT_LT((_tree.Game.World->Find("b")->OwnTransform().WorldCorners()[2] - corner).Length(), 0.001f);
    EXPECT_TRUE(_cameras->SpotlightUI()->IsEnabled());
    EXPECT_FALSE(_cameras->SpotlightWorldSpace()->IsEnabled());

    _spotlight->Hide();
    EXPECT_EQ(Order(), "abownc");
    // The badge was not there when the layers were noted. It gets its 0 from c, its parent.
    for (const char* name : {"a", "b", "own", "c", "icon", "badge"}) {
        EXPECT_EQ(Get(name).Layer(), 0) << name;
        EXPECT_EQ(static_cast<bool>(Get(name).Get<Canvas>()), name == std::string("own"));
        EXPECT_EQ(static_cast<bool>(Get(name).Get<CanvasRaycaster>()), name == std::string("own"));
    }
    // The value from the template; while lifted it was 4.
    EXPECT_EQ(Get("own").Get<Canvas>()->SortingOrder, 1);
    EXPECT_EQ(Get("b").OwnTransform().WorldCorners()[2], corner);
    EXPECT_FALSE(_cameras->SpotlightUI()->IsEnabled());
    EXPECT_EQ(Tappable(), "abownc");
}

TEST_F(SpotlightTests, OnlyWhatIsLitCanBeTapped) {
    _spotlight->Show({.Targets = {Target("a")}});
    EXPECT_EQ(Tappable(), "a") << "the dark takes the other taps";

    // Shown over a spotlight that is still there, which has to give a back before lifting it
    // again.
    _spotlight->Show({.Targets = {Target("a"), Target("own")}, .IsInteractionLimitedToSpotlight = true});
    EXPECT_EQ(Tappable(), "aown");
    // The raycaster of c is new, so this fails if the block is not renewed for the added target.
    _spotlight->AddTarget(Target("c"));
    EXPECT_EQ(Tappable(), "aownc");
    // A lock from elsewhere holds for the lit buttons too, and taking it away must leave the
    // spotlight's own block in force.
    _tree.Resolve<IInputBlockOverlay>()->Lock("test");
    EXPECT_EQ(Tappable(), "");
    _tree.Resolve<IInputBlockOverlay>()->Unlock("test");
    // Lifted before c, so c goes back and is lifted anew; both a and c must still take taps.
    _spotlight->RemoveTarget(Target("own"));
    EXPECT_EQ(Tappable(), "ac");
    _spotlight->Hide();
    EXPECT_EQ(Tappable(), "abownc");

    // Targets may be destroyed while they are lifted.
    _spotlight->Show({.Targets = {Target("a"), nullptr}, .IsUiMovedToSpotlightLayer = true});
    // The lifted button lies outside the lobby and outlives it. Hiding finds its old parent gone
    // and destroys the button instead of leaving it behind.
    Destroy(_lobby);
    _tree.Game.StepFrame();
    _spotlight->Hide();
    _tree.Game.StepFrame();
    EXPECT_FALSE(_tree.Game.World->Find("a"));
}

TEST_F(SpotlightTests, TargetsGoBackInAnyOrder) {
    // Covers both orders of lifting, each with the older and the newer target going back first.
    for (const char* lifted : {"ab", "ba"}) {
        for (const char* returned : {"a", "b"}) {
            SCOPED_TRACE(std::string(lifted) + returned);
            _spotlight->Show({.Targets = {Target("own")}, .IsUiMovedToSpotlightLayer = true});
            // Both targets are looked up before either is lifted, as they cannot be found in the
            // lobby afterwards. For "ab", the first is a and the second is b.
            auto first = Target(std::string(lifted, 1).c_str());
            auto second = Target(lifted + 1);
            _spotlight->AddTarget(first);
            _spotlight->AddTarget(second);
            _spotlight->RemoveTarget(*returned == *lifted ? first : second);
            // The other button and own are still lifted, so the lobby holds the returned one and
            // c, for example "ac".
            EXPECT_EQ(Order(), std::string(returned) + "c");
            _spotlight->Hide();
            EXPECT_EQ(Order(), "abownc");
        }
    }
    _spotlight->Show({.Targets = {Target("c"), Target("icon")}, .IsUiMovedToSpotlightLayer = true});
    // Taking c back also takes back the icon, which was lifted out of it later. The icon must then
    // be lifted again, not stay with c.
    _spotlight->RemoveTarget(&_tree.Game.World->Find("c")->OwnTransform());
    EXPECT_EQ(_tree.Game.World->Find("icon")->Layer(), Layers::Index("SpotlightUi"));
    _spotlight->Hide();
    EXPECT_EQ(Get("c/icon").Layer(), 0);

    _spotlight->Show({.Targets = {Target("a"), Target("b")}, .IsUiMovedToSpotlightLayer = true});
    // A destroyed target must not keep the others from returning: b noted index 0 after a had
    // left, and goes back there.
    Destroy(_tree.Game.World->Find("a"));
    _spotlight->Hide();
    EXPECT_EQ(Order(), "bownc");
    _spotlight->Show({.Targets = {Target("own"), Target("b")}, .IsUiMovedToSpotlightLayer = true});
    // No frame passes before hiding, so the missing parent must be noticed right away.
    Destroy(_lobby);
    _spotlight->Hide();
    _tree.Game.StepFrame();
    EXPECT_FALSE(_tree.Game.World->Find("b"));
}

TEST_F(SpotlightTests, WorldTargetsAreShownByACameraOfTheirOwn) {
    auto board = SceneObject::Create("board");
    auto cell = SceneObject::Create("cell", board.Get());
    cell->Add<SpriteRenderer>()->Size = {2, 2};
    cell->Get<SpriteRenderer>()->RaycastTarget = true;
    auto clicked = cell->Add<SpriteButton>()->Clicked.Subscribe([this] { _clicked += "cell"; });
    // A layer other than 0, to tell a restored layer from a default one.
    cell->SetLayer(Layers::Index("WorldUI"));
    auto tap = [&] {
        _clicked.clear();
        Engine::Screen::Current().Tap({540, 960});
        return _clicked;
    };
    EXPECT_EQ(tap(), "cell");
    // With no world target, the limit has to keep taps from the world as well as from the other
    // buttons.
    _spotlight->Show({.Targets = {Target("a")}, .IsInteractionLimitedToSpotlight = true});
    EXPECT_EQ(tap(), "");
    // The board is the target, but the cell below it is tapped, so the whole branch must have
    // moved to the spotlight's layer. The empty handle is passed over.
    _spotlight->Show({.WorldTargets = {&board->OwnTransform(), nullptr}, .IsInteractionLimitedToSpotlight = true});
    EXPECT_EQ(tap(), "cell");
    auto joined = SceneObject::Create("joined", cell.Get());
    _spotlight->Hide();
    // A newcomer takes the layer of its direct parent, here WorldUI from the cell and not 0 from
    // the board.
    EXPECT_EQ(joined->Layer(), cell->Layer());
    EXPECT_EQ(cell->Layer(), Layers::Index("WorldUI"));
    EXPECT_EQ(board->Layer(), 0);
}

TEST_F(SpotlightTests, WhatEndsLateHidesNoNewerSpotlight) {
    CancellationSource source;
    auto show = _spotlight->ShowAsync({.Targets = {Target("a")}}, source.Token());
    _tree.Game.Step(0.1);
    // The three calls count as activations 1, 2 and 3. Neither the cancelled show nor the
    // overtaken hide matches 3 any more, so b must stay lit.
    auto hide = _spotlight->HideAsync({});
    _tree.Game.Step(0.1);
    auto next = _spotlight->ShowAsync({.Targets = {Target("b")}}, {});
    source.Cancel();
    // Longer than the 0.3 seconds of the default fade-in, so the overlay has reached its full
    // 0.85.
    _tree.Game.Step(0.5);
    EXPECT_TRUE(show.IsFinished() && hide.IsFinished() && next.IsFinished());
    EXPECT_TRUE(Overlay()->IsActiveSelf());
    EXPECT_FLOAT_EQ(Overlay()->Get<Graphic>()->Colour.A, 0.85f);
    EXPECT_TRUE(Get("b").Get<Canvas>());

    hide = _spotlight->HideAsync({});
    _tree.Game.Step(0.1);
    // Comes halfway through the first fade of 0.2 seconds and replaces it. The end of the first
    // must not switch the overlay off early.
    hide = _spotlight->HideAsync({});
    EXPECT_TRUE(Overlay()->IsActiveSelf()) << "it fades on";
    _tree.Game.Step(0.3);
    EXPECT_TRUE(hide.IsFinished());
    EXPECT_FALSE(Overlay()->IsActiveSelf());

    // Cancelling the call that shows the spotlight hides the spotlight.
    source = CancellationSource();
    show = _spotlight->ShowAsync({.Targets = {Target("a")}}, source.Token());
    // No time is stepped after this: the overlay and the added canvas have to be gone as soon as
    // the token is cancelled.
    source.Cancel();
    EXPECT_EQ(show.Status(), TaskStatus::Cancelled);
    EXPECT_FALSE(Overlay()->IsActiveSelf());
    EXPECT_FALSE(Get("a").Get<Canvas>());
}

}  // namespace Kavo::Core
