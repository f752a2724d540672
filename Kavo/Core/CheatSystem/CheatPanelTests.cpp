/*
 * Plays a tester at the developers' panel: it presses keys, touches, shakes and taps, and then
 * reads the labels on the screen and the counters of its own tabs. The tabs and scopes made here
 * go through the real registry and scope factory. The panel's listener looks at keys, touches and
 * shaking once a frame, so a step has to follow them before a check.
 */
#include <gmock/gmock.h>

#include "Engine/Host/Acceleration.h"
#include "Engine/UI/Screen.h"
#include "Kavo/Core/CheatSystem/BaseCheatsTabHandler.h"
#include "Kavo/Core/CheatSystem/CheatsController.h"
#include "Kavo/Core/CheatSystem/CheatsInstaller.h"
#include "Kavo/Core/Presentation/InputBlockService.h"
#include "Kavo/Core/Scopes/Cheats/ScopesCheatsTabHandler.h"
#include "Kavo/Core/Scopes/ScopeFactory.h"
#include "Kavo/Core/Scopes/ScopeTags.h"
#include "Kavo/Core/Testing/TestScene.h"

namespace Kavo::Core {

using testing::ElementsAre;

namespace {

// Counts its builds and taps, so that a test can tell a tab that was kept from one that was built
// again.
class Tab final : public BaseCheatsTabHandler {
public:
    Tab(Ref<ICheatsTabRegistry> registry, std::string id, int priority = 0)
        : BaseCheatsTabHandler(std::move(registry)), _id(std::move(id)), _priority(priority) {}

    using BaseCheatsTabHandler::Rebuild;
    int Built = 0;
    int Taps = 0;
    const Ref<ReactiveProperty<std::string>> Info = std::make_shared<ReactiveProperty<std::string>>("a");
    Handle<Label> Shown;

private:
    std::string TabId() const override { return _id; }
    int TabPriority() const override { return _priority; }
    void BuildContent() override {
        Built++;
        Shown = AddInfoRow("Info", Info);
        AddButton("Count " + _id, [this] { Taps++; });
        AddCopyRow("Code", "x<y");
        CheatElements::AddNumberField(*Root(), "Number", 12);
    }

    std::string _id;
    int _priority;
};

class Lamp final : public BaseScopeCheats {
public:
    using BaseScopeCheats::BaseScopeCheats;
    // Shared, so that a test can still change and read it after the lamp's scope is disposed.
    const Ref<ReactiveProperty<std::string>> State = std::make_shared<ReactiveProperty<std::string>>("off");

private:
    // The info is registered first, but the panel lists it after the action: "Light", "Switch on",
    // "State", "off".
    void RegisterCheats() override {
        AddInfo("State", State);
        AddHeader("Light");
        AddAction("Switch on", [this] { State->SetValue("on"); });
    }
};

class CheatPanelTests : public testing::Test {
protected:
    // Removes the tab of the scopes, so that only the tests' own tabs are there.
    CheatPanelTests() { _tree.Resolve<ScopesCheatsTabHandler>()->Dispose(); }

    Ref<Tab> AddTab(std::string id, int priority = 0) {
        auto tab = Make<Tab>(_tree.Resolve<ICheatsTabRegistry>(), std::move(id), priority);
        tab->Initialize();
        return tab;
    }
    void PressC() {
        Screen::Current().Pointers().PressKey("C");
        _tree.Game.Step(0.1);
    }
    bool IsOpen() const {
        const auto window = _tree.Game.World->Find("CheatsDocument/Window");
        return window && window->IsActiveInHierarchy();
    }
    // Returns the texts in the order in which the labels are found, so that the tests check the
    // order too.
    std::vector<std::string> Texts() const {
        std::vector<std::string> texts;
        for (const auto& label : _tree.Game.World->Find("CheatsDocument")->Find("Content")->AllInChildren<Label>()) {
            texts.push_back(label->Text);
        }
        return texts;
    }

    // Registers the controller by itself: DeveloperPanelInstaller would bring the simulated
    // network and application state as well.
    TestScene _tree{[](ContainerBuilder& builder) {
        builder.Install<CheatsInstaller>();
        builder.Register<CheatsController>(Lifetime::Singleton).As<ICheatsVisibilityToggle, IInitializable>();
    }};
};

}  // namespace

TEST_F(CheatPanelTests, TabsComeAndGoWithTheirScreens) {
    PressC();
    EXPECT_TRUE(IsOpen());
    auto low = AddTab("Low");
    EXPECT_EQ(low->Built, 1) << "Nothing else was there to show.";
    auto high = AddTab("High", 5);
    auto second = AddTab("Second", 5);
    EXPECT_THAT(_tree.Resolve<CheatsTabRegistry>()->TabIds(), ElementsAre("High", "Second", "Low"));
    EXPECT_EQ(high->Built, 0);
    _tree.Game.Step(0.1);
    _tree.Game.Tap("Count Low");
    EXPECT_EQ(low->Taps, 1);
    _tree.Game.Tap("High");
    _tree.Game.Step(0.1);
    EXPECT_EQ(high->Built, 1);
    _tree.Game.Tap("High");
    PressC();
    EXPECT_FALSE(IsOpen());
    PressC();
    EXPECT_EQ(high->Built, 1) << "It stays as it was.";
    // Low isn't selected, so its end must leave the content of High alone.
    low->Dispose();
    EXPECT_TRUE(high->Shown);
    // High is selected, so the first tab that remains takes its place.
    high->Dispose();
    EXPECT_EQ(second->Built, 1);
    second->Dispose();
    _tree.Game.Tap("CloseButton");
    EXPECT_FALSE(IsOpen());

    AddTab("Other", 9);
    auto saga = AddTab("Saga");
    // Nothing is selected any more, so opening chooses again and looks for DefaultTabId before it
    // looks at priorities.
    PressC();
    EXPECT_EQ(saga->Built, 1) << "It comes first, whatever its priority.";
}

TEST_F(CheatPanelTests, AValueIsFollowedAsLongAsItIsSeen) {
    auto tab = AddTab("A");
    tab->Rebuild();
    EXPECT_EQ(tab->Built, 0);
    PressC();
    const auto before = tab->Shown;
    tab->Rebuild();
    // The label of the first build must no longer follow the value, or each rebuild would leave
    // one more subscription behind.
    tab->Info->SetValue("b");
    EXPECT_EQ(before->Text, "a");
    EXPECT_EQ(tab->Shown->Text, "b");
    _tree.Game.Step(0.1);
    _tree.Game.Tap("Copy");
    EXPECT_EQ(_tree.Game.Data.Device->Copied, "x<y");
    tab->Dispose();
    tab->Info->SetValue("c");
    _tree.Game.Step(0.1);
}

TEST_F(CheatPanelTests, ItOpensWheneverItIsNeeded) {
    auto tab = AddTab("A");
    auto& pointers = Screen::Current().Pointers();
    const auto touch = [&](int from, int to) {
        for (int finger = from; finger < to; finger++) {
            pointers.Press(finger, {10.0f * static_cast<float>(finger), 10});
        }
        _tree.Game.StepFrame();
    };
    // Lifts all fingers that this test uses and runs a frame, so that the next touches count as
    // new.
    const auto release = [&] {
        for (int finger = 0; finger < 5; finger++) {
            pointers.Release(finger, {0, 0});
        }
        _tree.Game.StepFrame();
    };
    // Touches 0 to 3 are down after the second call, but 0 was already known, so only three of the
    // four are new.
    touch(0, 1);
    touch(1, 4);
    EXPECT_FALSE(IsOpen()) << "One finger was there before.";
    release();
    touch(0, 5);
    EXPECT_FALSE(IsOpen());
    release();
    touch(0, 4);
    EXPECT_TRUE(IsOpen());
    release();

    // The tap gives the field the focus, so the C belongs to the field. The tap on a button below
    // takes the focus away again.
    _tree.Game.Tap("Number");
    _tree.Game.StepFrame();
    PressC();
    EXPECT_TRUE(IsOpen()) << "Somebody types.";
    _tree.Game.Tap("Count A");
    _tree.Game.StepFrame();
    PressC();
    EXPECT_FALSE(IsOpen());

    // Both frames are above the threshold of 5. The first opens the panel; a second toggle would
    // close it again, but it falls into the cooldown of 0.3 seconds.
    for (int shake = 0; shake < 2; shake++) {
        const auto shaking = SimulateAcceleration(6);
        _tree.Game.StepFrame();
    }
    EXPECT_TRUE(IsOpen()) << "Once in a third of a second.";

    const auto blocks = Make<InputBlockService>();
    blocks->BlockInput("a flow that hangs", {});
    _tree.Game.Tap("Count A");
    EXPECT_EQ(tab->Taps, 2);
    blocks->Dispose();
}

TEST_F(CheatPanelTests, ScopesAreShownWithWhatTheyOffer) {
    // The constructor of the fixture disposed this handler, so it has to bring its tab back.
    _tree.Resolve<ScopesCheatsTabHandler>()->Initialize();
    PressC();
    EXPECT_THAT(Texts(), ElementsAre("Structure", "root"));
    const auto scopes = _tree.Resolve<IScopeFactory>();
    const auto lit = [](const char* name) {
        return [name](ContainerBuilder& builder) {
            RegisterMainScopeTag(builder, name);
            RegisterScopeTag(builder, "bright");
            builder.Register<Lamp>(Lifetime::Singleton).As<IInitializable>();
        };
    };
    const auto porch = scopes->CreateScope(lit("porch"));
    const auto attic = scopes->CreateScope(lit("Attic"));
    // Has a lamp but no main tag, so it gets no entry of its own beside Structure, Attic and
    // porch.
    const auto nameless = scopes->CreateScope([](ContainerBuilder& builder) {
        RegisterScopeTag(builder, "dark");
        builder.Register<Lamp>(Lifetime::Singleton).As<IInitializable>();
    });
    const auto popup = scopes->CreateScope(
        [](ContainerBuilder& builder) { RegisterMainScopeTag(builder, "door", ScopeGroup::Popup); });
    const auto widget = scopes->CreateScope(
        [](ContainerBuilder& builder) { RegisterMainScopeTag(builder, "bell", ScopeGroup::Widget); });
    _tree.Game.Step(0.1);
    // The entries at the top have Attic before porch, while the structure below them has porch,
    // which was made first, before Attic. Further tags stand indented under their scope.
    EXPECT_THAT(Texts(), ElementsAre("Structure", "Attic", "porch", "root", "bell", "door", "porch", "    bright",
                                     "Attic", "    bright", "(no main tag)", "    dark"));

    _tree.Game.Tap("porch");
    _tree.Game.Step(0.1);
    EXPECT_THAT(Texts(), ElementsAre("Structure", "Attic", "porch", "Light", "Switch on", "State", "off"));
    _tree.Game.Tap("Switch on");
    EXPECT_EQ(Texts().back(), "on");
    auto other = AddTab("Other");
    _tree.Game.Step(0.1);
    _tree.Game.Tap("Other");
    // Leaving the tab destroyed its content, so the choice of porch must be kept outside of it.
    _tree.Game.Tap("Scopes");
    _tree.Game.Step(0.1);
    EXPECT_EQ(Texts().back(), "on") << "It comes back to where it was.";

    const auto state = porch->Resolve<Lamp>()->State;
    porch->Dispose();
    state->SetValue("off");
    // No step has run since the scope ended, so the button is still there to be tapped.
    _tree.Game.Tap("Switch on");
    EXPECT_EQ(state->Value(), "off") << "The lamp is gone before its button.";
    _tree.Game.Step(0.1);
    EXPECT_THAT(Texts(), ElementsAre("Structure", "Attic", "root", "bell", "door", "Attic", "    bright",
                                     "(no main tag)", "    dark"));
    for (const auto& scope : {attic, nameless, popup, widget}) {
        scope->Dispose();
    }
}

}  // namespace Kavo::Core
