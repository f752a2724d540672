/*
 * Tests the transition controller together with the real mediator, input overlay and wipe animator
 * in a test scene. Wipes run by stepping the game's time, while the room pattern goes to a fake
 * handler whose shows and hides are ended by hand, in whatever order a test needs. The checks look
 * at what a player would notice: whether input is blocked and which views are switched on.
 */
#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Engine/UI/Graphic.h"

#include "Kavo/Core/Navigation/TransitionScreenController.h"
#include "Kavo/Core/Navigation/TransitionWipeAnimator.h"
#include "Kavo/Core/Testing/TestScene.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Core {

using testing::ElementsAre;

namespace {

// Shows and hides end when the test says so.
class RoomPatternHandler final : public Object, public ITransitionHandler {
public:
    bool CanHandle(const TransitionShowAnimation& animation) const override {
        return animation.TransitionType == TransitionType::RoomBingoPattern;
    }
    // Each call adds a source, so an index in Shows or Hides is the number of the call, counted
    // from 0.
    Task<> ShowAsync(TransitionShowAnimation, CancellationToken) override { return Shows.emplace_back().Task(); }
    Task<> HideAsync(CancellationToken) override { return Hides.emplace_back().Task(); }
    void Reset() override {}

    std::vector<CompletionSource<>> Shows;
    std::vector<CompletionSource<>> Hides;
};

}  // namespace

class TransitionScreenTests : public testing::Test {
protected:
    Task<> Show(TransitionType type, bool immediately = false) {
        return _animations->AnimateAsync(TransitionShowAnimation{type, Screen::Lobby, immediately});
    }
    Task<> Hide() { return _animations->AnimateAsync(TransitionHideAnimation{}); }
    bool IsInputBlocked() const { return _placeholder->ScreenOverlayView->Owner().IsActiveSelf(); }
    // The names of the transition views that are switched on.
    std::vector<std::string> Views() const {
        std::vector<std::string> names;
        for (const auto& view : _transitions->Owner().AllInChildren<TransitionView>()) {
            names.push_back(view->Owner().Name());
        }
        return names;
    }

    // The two handlers accept no transition in common, so the order of their registration doesn't
    // matter here.
    TestScene _tree{[](ContainerBuilder& builder) {
        builder.Register<AnimationMediator>(Lifetime::Singleton).As<IAnimationMediator>();
        builder.Register<InputBlockOverlay>(Lifetime::Singleton).As<IInputBlockOverlay>();
        builder.Register<TransitionWipeAnimator>(Lifetime::Singleton).As<ITransitionWipeAnimator>();
        builder.Register<DefaultTransitionHandler>(Lifetime::Singleton).As<ITransitionHandler>();
        builder.Register<RoomPatternHandler>(Lifetime::Singleton).As<ITransitionHandler>();
    }};
    const Ref<IAnimationMediator> _animations = _tree.Resolve<IAnimationMediator>();
    const Ref<UIPlaceholder> _placeholder = _tree.Resolve<UIPlaceholder>();
    const Ref<TransitionPlaceholder> _transitions = _tree.Resolve<TransitionPlaceholder>();
    const Ref<RoomPatternHandler> _room = _tree.Resolve<RoomPatternHandler>();
    // Members are initialized in the order of their declaration: the scene has to come first, and
    // the controller runs before the test's body begins.
    const Ref<TransitionScreenController> _screen = _tree.Root->Execute<TransitionScreenController>();
};

TEST_F(TransitionScreenTests, CoversTheScreenUntilTheNextOneIsReady) {
    // Nothing is shown yet, so the hide ends at once instead of waiting for a show.
    EXPECT_TRUE(Hide().IsFinished());
    auto show = Show(TransitionType::Iris);
    EXPECT_TRUE(IsInputBlocked());
    EXPECT_TRUE(Show(TransitionType::Raster).IsFinished()) << "one at a time";
    _tree.Game.Step(0.5);
    EXPECT_TRUE(show.IsFinished());
    EXPECT_THAT(Views(), ElementsAre("Iris"));

    auto hide = Hide();
    // The hide is still running, and the transition stays active until it ends; the new show is
    // therefore ignored, not queued.
    EXPECT_TRUE(Show(TransitionType::Raster).IsFinished()) << "shown until it has gone";
    _tree.Game.Step(0.5);
    EXPECT_TRUE(hide.IsFinished());
    EXPECT_FALSE(IsInputBlocked());
    EXPECT_THAT(Views(), ElementsAre());

    // An immediate show needs no step of the game to finish.
    EXPECT_TRUE(Show(TransitionType::Iris, true).IsFinished());
    EXPECT_THAT(Views(), ElementsAre("Iris"));
    EXPECT_EQ(_transitions->Owner().Children().size(), 1u) << "its view is kept";
    // Stopping in the middle of a transition has to release the input block as well as destroy the
    // kept view.
    _screen->Stop();
    EXPECT_FALSE(IsInputBlocked());
    EXPECT_TRUE(_transitions->Owner().Children().empty());
}

TEST_F(TransitionScreenTests, WhatEndsLateLeavesTheNextTransitionAlone) {
    auto show = Show(TransitionType::RoomBingoPattern);
    // Both hides belong to transition 1. The first to finish ends it, and the second is left over
    // as a late one.
    auto hides = std::vector{Hide(), Hide()};
    _room->Hides[0].TryComplete();
    EXPECT_FALSE(IsInputBlocked());

    auto next = Show(TransitionType::RoomBingoPattern);
    // Transition 2 is active now. The late hide and the failed show both carry number 1, so
    // neither may unblock the input.
    _room->Hides[1].TryComplete();
    _room->Shows[0].TryFail(std::make_exception_ptr(IoError("no pattern")));
    EXPECT_EQ(show.Status(), TaskStatus::Failed);
    EXPECT_TRUE(IsInputBlocked());

    // This is the third hide, Hides[2]. The failed show of transition 1 asked for none, or the
    // index would be 3 and the pattern of transition 2 would be uncovered too early.
    auto last = Hide();
    EXPECT_FALSE(last.IsFinished());
    // A finished show leaves the input blocked; only the end of the hide releases it.
    _room->Shows[1].TryComplete();
    EXPECT_TRUE(next.IsFinished() && IsInputBlocked());
    _room->Hides[2].TryComplete();
    EXPECT_TRUE(last.IsFinished());
    EXPECT_FALSE(IsInputBlocked());

    // A transition whose show is cancelled is over.
    next = Show(TransitionType::RoomBingoPattern);
    // The controller asks for a hide of its own here, which never ends in this test. The input is
    // released without waiting for it.
    _room->Shows[2].TryCancel();
    EXPECT_EQ(next.Status(), TaskStatus::Cancelled);
    EXPECT_FALSE(IsInputBlocked());
}

TEST_F(TransitionScreenTests, WhatWasGivenUpHalfwayIsUncovered) {
    for (auto type : {TransitionType::Raster, TransitionType::Alpha}) {
        for (bool isShown : {false, true}) {
            CancellationSource source;
            auto play =
                _animations->AnimateAsync(TransitionShowAnimation{type, Screen::Lobby, isShown}, source.Token());
            // With isShown the show has finished at once, so it is the hide that gets cancelled
            // halfway; otherwise it is the show.
            if (isShown) {
                play = _animations->AnimateAsync(TransitionHideAnimation{}, source.Token());
            }
            _tree.Game.Step(0.05);
            source.Cancel();
            EXPECT_EQ(play.Status(), TaskStatus::Cancelled);
            EXPECT_FALSE(IsInputBlocked());
            // The controller uncovers the screen with a hide that doesn't have the cancelled
            // token. This step gives it the time to finish.
            _tree.Game.Step(0.5);
            for (const auto& graphic : _transitions->Owner().AllInChildren<Graphic>()) {
                EXPECT_EQ(graphic->Colour.A, 0) << Enums::Name(type);
            }
        }
    }
}

TEST_F(TransitionScreenTests, AMissingViewIsReportedAndCoversNothing) {
    // Has to exist before the show, which reports the missing view at once.
    const Annalo::CapturedLog log;
    EXPECT_TRUE(Show(TransitionType::Pixels).IsFinished());
    EXPECT_THAT(
        log.Lines(),
        ElementsAre(testing::StartsWith("ERROR|ErrorHandler|Transition view failed to load: Transitions/Pixels --> ")));
    // The transition counts as active even without a view, so the usual hide is still needed to
    // release the input.
    EXPECT_TRUE(IsInputBlocked());
    EXPECT_TRUE(Hide().IsFinished());
    EXPECT_FALSE(IsInputBlocked());
}

}  // namespace Kavo::Core
