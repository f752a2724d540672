/*
 * Checks how screens build up and go away, on a game that the tests step by hand. The fixture
 * makes one screen from a template, records its two events as strings and reads scale, alpha and
 * position off the parts by name. Tests start a show or a hide, step some frames and compare the
 * parts with values that follow from the settings.
 */
#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Engine/Testing/TestGame.h"

#include "Kavo/Core/UI/BaseView.h"
#include "Kavo/Core/UI/Construct/ScreenConstructAnimator.h"

namespace Kavo::Core {

using testing::ElementsAre;

// A screen with a part of each kind. The default settings make a construction and a deconstruction of 8 frames each.
class ConstructTests : public testing::Test {
protected:
    // Left has a negative offset, so that both directions are covered. Top starts 0.1 s after the
    // others, and Inner has an animator of its own, to prove that the outer one leaves it alone.
    ConstructTests() {
        Assets::Add("Test/Screen", R"({ "ScreenConstructAnimator": {}, "BaseView": {}, "children": {
            "Panel": { "ScaleFadeAnimation": {}, "CanvasGroup": { "alpha": 0.8 }, "scale": 2 },
            "Side": { "SlideHorizontalAnimation": {}, "rect": [0, 50, 10, 10] },
            "Left": { "SlideHorizontalAnimation": { "_hideOffset": -300 }, "rect": [0, 50, 10, 10] },
            "Top": { "SlideVerticalAnimation": { "_delay": 0.1 }, "rect": [50, 0, 10, 10] },
            "Sign": { "ClipAnimation": {}, "ClipPlayer": { "clips": { "Swing": {
                "length": 0.2, "tracks": [{ "member": "rotation", "keys": [[0, 0], [0.2, 80]] }] } } } },
            "Inner": { "ScreenConstructAnimator": {}, "ScaleFadeAnimation": {} } } })");
        _view = Instantiate(Assets::Load<Template<BaseView>>("Test/Screen"), nullptr);
        _animator = _view->Get<ScreenConstructAnimator>();
        _started = _animator->ConstructionStarted.Subscribe([this] { _events.emplace_back("started"); });
        _constructed = _animator->Constructed.Subscribe([this] { _events.emplace_back("constructed"); });
    }

    const RectTransform& Part(const char* name) const { return _view->Owner().Find(name)->OwnTransform(); }
    float Scale() const { return Part("Panel").LocalScale().X; }
    float Alpha() const { return Part("Panel").Get<CanvasGroup>()->Alpha; }
    float X(const char* part) const { return Part(part).AnchoredPosition().X; }

    TestGame _game;
    Handle<BaseView> _view;
    Handle<ScreenConstructAnimator> _animator;
    Subscription _started;
    Subscription _constructed;
    std::vector<std::string> _events;
};

TEST_F(ConstructTests, PartsShootPastTheirPlaceAndSettle) {
    auto show = _view->ShowAsync();
    // The parts are down before any step, because the call snaps them before it first waits.
    EXPECT_EQ(Scale(), 1);
    EXPECT_EQ(Alpha(), 0);
    EXPECT_EQ(X("Side"), 300);
    // After the 4 entering frames the parts are past their place: Side came from 300 and is 10
    // beyond 0. Sign's clip is at 0.133 of 0.2 s, two thirds of 80, so about 53 degrees.
    _game.Step(4 / 30.0);
    EXPECT_FLOAT_EQ(Scale(), 2.1f);
    EXPECT_FLOAT_EQ(Alpha(), 0.8f);
    EXPECT_FLOAT_EQ(X("Side"), -10);
    EXPECT_FLOAT_EQ(X("Left"), 10);
    EXPECT_NEAR(Part("Sign").LocalEuler().Z, 53, 1);
    _game.Step(4 / 30.0);
    EXPECT_EQ(Scale(), 2);
    EXPECT_EQ(Part("Side").AnchoredPosition(), Vector2(0, 50));
    EXPECT_FALSE(show.IsFinished()) << "one part comes later";
    // Top ends at 8 / 30 + 0.1 = 0.367 s, which is the time stepped by now.
    _game.Step(0.1);
    EXPECT_EQ(Part("Top").AnchoredPosition(), Vector2(50, 0));
    EXPECT_TRUE(show.IsFinished());
    EXPECT_THAT(_events, ElementsAre("started", "constructed"));

    auto hide = _view->HideAsync();
    EXPECT_TRUE(_animator->IsDeconstructed());
    // The 2 frames of winding up carry the parts past their place again. Sign's clip runs
    // backwards, from 0.2 to 0.133 s, and so shows 53 degrees once more.
    _game.Step(2 / 30.0);
    EXPECT_FLOAT_EQ(Scale(), 2.1f);
    EXPECT_FLOAT_EQ(X("Side"), -10);
    EXPECT_NEAR(Part("Sign").LocalEuler().Z, 53, 1);
    _game.Step(0.4);
    EXPECT_TRUE(hide.IsFinished());
    EXPECT_FALSE(_view->Owner().IsActiveSelf());
    EXPECT_EQ(X("Side"), 300);
    EXPECT_EQ(Alpha(), 0);
    EXPECT_EQ(Part("Inner").LocalScale(), Vector3(1, 1, 1)) << "the part of another animator";
}

TEST_F(ConstructTests, TheNewestCallWins) {
    auto show = _view->ShowAsync();
    _game.Step(0.5);
    auto hide = _view->HideAsync();
    _game.Step(0.1);
    _events.clear();
    show = _view->ShowAsync();
    EXPECT_TRUE(hide.IsFinished());
    EXPECT_TRUE(_view->Owner().IsActiveSelf());
    EXPECT_EQ(Scale(), 1) << "begins anew";
    _game.Step(0.1);
    _animator->SnapToConstructedState();
    EXPECT_EQ(Scale(), 2);
    // One more frame shows that the cancelled animation doesn't write over the snapped state.
    _game.StepFrame();
    EXPECT_TRUE(show.IsFinished());
    EXPECT_EQ(Scale(), 2);
    _animator->SnapToDeconstructedState();
    EXPECT_EQ(Scale(), 1);
    // Just the ends are compared, as the snap raises ConstructionStarted a second time.
    EXPECT_EQ(_events.front(), "started");
    EXPECT_EQ(_events.back(), "constructed");
}

TEST_F(ConstructTests, ACancelledScreenStaysWhereItIs) {
    CancellationSource source;
    source.Cancel();
    // With a token cancelled beforehand, the parts still snap down and the start is raised, but
    // Constructed doesn't follow.
    EXPECT_EQ(_view->ShowAsync(source.Token()).Status(), TaskStatus::Completed);
    EXPECT_EQ(Scale(), 1);
    EXPECT_THAT(_events, ElementsAre("started"));

    source = CancellationSource();
    auto show = _view->ShowAsync(source.Token());
    _game.Step(0.05);
    source.Cancel();
    // 0.05 s is 1.5 frames, so the scale has left 1 when the token stops it, and must stay there.
    auto scale = Scale();
    _game.Step(0.5);
    EXPECT_TRUE(show.IsFinished());
    EXPECT_EQ(Scale(), scale);
    EXPECT_GT(scale, 1);
}

TEST_F(ConstructTests, ScreensMayHaveClipsOfTheirOwn) {
    Assets::Add("Test/Clips",
                R"({ "CustomConstructAnimator": { "_awakeDeconstructed": true }, "ClipPlayer": { "clips": {
        "Show": { "length": 0.3 }, "Hide": { "length": 0.2 } } } })");
    auto animator = Instantiate(Assets::Load<Template<CustomConstructAnimator>>("Test/Clips"), nullptr);
    auto isThere = [&] { return animator->Owner().IsActiveSelf(); };
    EXPECT_FALSE(isThere());
    auto show = animator->PlayConstructAsync({});
    _game.Step(0.2);
    EXPECT_TRUE(isThere() && !show.IsFinished());
    auto hide = animator->PlayDeconstructAsync({});
    _game.Step(0.1);
    // Comes 0.1 s into a hide of 0.2 s, whose end must then not switch the object off.
    show = animator->PlayConstructAsync({});
    _game.Step(0.5);
    EXPECT_TRUE(isThere() && hide.IsFinished() && show.IsFinished());
    hide = animator->PlayDeconstructAsync({});
    _game.Step(0.3);
    EXPECT_TRUE(!isThere() && hide.IsFinished());
}

}  // namespace Kavo::Core
