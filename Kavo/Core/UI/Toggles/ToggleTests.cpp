/*
 * Drives toggles with simulated pointers and checks what they show, the events they raise and the
 * pulses they give. The first test takes one toggle through a press that is let go elsewhere, a
 * tap and changes by code. The second puts three under a group and compares the recorded events
 * step by step; taking them also empties the list.
 */
#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Engine/Host/Vibrator.h"
#include "Engine/UI/Screen.h"
#include "Engine/UI/Testing/TestCanvas.h"

#include "Kavo/Core/UI/Toggles/StatefulToggleAnimation.h"
#include "Kavo/Core/UI/Toggles/StatefulToggleGroup.h"
#include "Kavo/Core/Vibration/HapticController.h"

namespace Kavo::Core {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct ToggleTest : testing::Test, TestCanvas {
    ToggleTest() {
        // The vibrator is reached through a static call, so it is set anew for each test and the
        // count of pulses starts at none.
        Vibrator::Current() = {};
        HapticController::Initialize();
    }
    ~ToggleTest() override { HapticController::Shutdown(); }
};

TEST_F(ToggleTest, ShowsWhetherItIsHeldAndOn) {
    Assets::Add("Test/Toggle", R"({ "StatefulToggle": {}, "Shape": {}, "rect": [0, 0, 200, 100],
        "StatefulToggleAnimation": {}, "ClipPlayer": { "clips": { "Show": { "length": 1 }, "Hide": { "length": 1 } } },
        "children": { "On": { "repeat": 2 }, "Off": { "children": { "Pressed": {}, "Unpressed": {} } } } })");
    auto toggle = Instantiate(Assets::Load<Template<StatefulToggle>>("Test/Toggle"), Root.Get());
    auto seen = [&](const std::string& name) { return toggle->Owner().Find(name)->IsActiveInHierarchy(); };
    auto& pointers = Screen::Current().Pointers();
    EXPECT_TRUE(seen("Unpressed") && !seen("On"));
    pointers.Press(1, {540, 960});
    pointers.Deliver();
    EXPECT_TRUE(seen("Pressed") && !seen("Unpressed"));

    // Let go elsewhere.
    pointers.Release(1, {10, 10});
    pointers.Deliver();
    EXPECT_TRUE(seen("Unpressed"));
    EXPECT_FALSE(toggle->IsOn());
    // Press and release together gave one pulse, though the toggle didn't change.
    EXPECT_EQ(Vibrator::Current().TakePulses().size(), 1u);

    Game.Tap("Toggle");
    EXPECT_TRUE(seen("On") && !seen("Off"));
    EXPECT_TRUE(toggle->Get<ClipPlayer>()->IsPlaying("Show"));
    toggle->SetIsOn(true);
    toggle->SetIsOn(false);
    EXPECT_TRUE(toggle->Get<ClipPlayer>()->IsPlaying("Hide"));
}

TEST_F(ToggleTest, OneOfAGroupIsOn) {
    auto bar = Put("Bar", {0, 0, 900, 100});
    std::vector<std::string> events;
    std::vector<Subscription> subscriptions;
    std::vector<Handle<StatefulToggle>> tabs;
    // The tabs stand at -300, 0 and 300 and are 200 wide, so a tap meets just one.
    for (int i = 0; i < 3; ++i) {
        auto name = "Tab" + std::to_string(i);
        auto tab =
            Put<Shape>(name, {300.0f * static_cast<float>(i - 1), 0, 200, 100}, bar)->Owner().Add<StatefulToggle>();
        // Subscribed before the group exists, so a tab's own event is recorded before those that
        // the group causes: Tab2 goes on, then Tab0 off.
        subscriptions.push_back(tab->ValueChanged.Subscribe(
            [&events, name](bool isOn) { events.push_back(name + (isOn ? " on" : " off")); }));
        tabs.push_back(tab);
    }
    auto take = [&] { return std::exchange(events, {}); };
    auto group = bar->Add<StatefulToggleGroup>();

    Game.Tap("Tab0");
    Game.Tap("Tab0");
    EXPECT_THAT(take(), ElementsAre("Tab0 on")) << "The last one can't be turned off,";
    tabs[0]->SetIsOnWithoutNotify(false);
    EXPECT_TRUE(tabs[0]->IsOn()) << "by code neither.";
    Game.Tap("Tab2");
    EXPECT_THAT(take(), ElementsAre("Tab2 on", "Tab0 off"));

    group->AllowSwitchOff = true;
    Game.Tap("Tab2");
    EXPECT_THAT(take(), ElementsAre("Tab2 off"));
    group->AllowSwitchOff = false;
    // With AllowSwitchOff false again, Tab1 can go off below only because disabling the group took
    // its CanTurnOff callback away.
    group->SetEnabled(false);
    Game.Tap("Tab0");
    Game.Tap("Tab1");
    Game.Tap("Tab1");
    EXPECT_THAT(take(), ElementsAre("Tab0 on", "Tab1 on", "Tab1 off")) << "Without the group each stands alone.";
}

}  // namespace
}  // namespace Kavo::Core
