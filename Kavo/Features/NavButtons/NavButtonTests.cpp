/*
 * Runs the nav buttons end to end in a test scene, with Event in the place of a real feature. Run
 * starts an EventController, which registers one Event under the provider interfaces and waits on
 * a NavButtonHostController. The buttons then appear under `_panel` once a test registers it as
 * the container of a location, and Shown reads them back in the order of the children. Tests steer
 * a button through its Event's Available and check it through Clicks.
 */
#include <gmock/gmock.h>

#include "Base/Testing/Settle.h"
#include "Kavo/Cheats/ScreenCommands.h"
#include "Kavo/Core/Controllers/ScopedControllerWithResultBase.h"
#include "Kavo/Core/Presentation/NavButtons/NavButtonsSystemInstaller.h"
#include "Kavo/Core/Testing/TestScene.h"
#include "Kavo/Core/Testing/TestUiAnalytics.h"
#include "Kavo/Core/TimerService/TimerService.h"
#include "Kavo/Features/NavButtons/NavButtonController.h"

namespace Kavo::Features::NavButtons {

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Stands in for a feature, with all that its button needs.
class Event final : public Object,
                    public INavButtonAvailabilityProvider,
                    public INavButtonAssetsProvider,
                    public INavButtonProgressProvider,
                    public INavButtonTimerProvider,
                    public INavButtonClickAction {
public:
    IReadonlyReactiveProperty<bool>& IsAvailable() override { return Available; }
    Task<Ref<const NavButtonAssetsDefinition>> GetLobbyWidgetDefinitionAsync(CancellationToken) override {
        return ReadyTask(std::make_shared<const NavButtonAssetsDefinition>());
    }
    NavButtonProgressType ProgressType() const override { return NavButtonProgressType::RedDotNotification; }
    // Not a whole number on purpose of the check below: the count is cut, not rounded, so the dot
    // shows 3.
    float Progress() const override { return 3.7f; }
    float Capacity() const override { return 0; }
    Base::Event<>& ProgressChanged() override { return _changed; }
    // Matches the id under which the first test creates its timer.
    std::string TimerId() const override { return "event"; }
    Base::Event<>& Changed() override { return _changed; }
    void Execute(CancellationToken) override { Clicks++; }

    ReactiveProperty<bool> Available{true};
    int Clicks = 0;

private:
    Base::Event<> _changed;
};

// The arguments of an EventController: the id that its button gets, and the object that answers
// for the feature.
struct Running {
    NavButtonId Id;
    Ref<Event> Content;
    bool operator==(const Running&) const = default;
};

class EventController final : public ScopedControllerWithResultBase<Running> {
    void Install(ContainerBuilder& builder) override {
        builder.RegisterInstance(std::make_shared<const NavButtonId>(Args().Id));
        builder.RegisterInstance(std::make_shared<const NavButtonFlyingTarget>());
        // One object under five interfaces, so that the host and the view's controller reach the
        // same Available and Clicks that the test holds.
        builder.RegisterInstance(Args().Content)
            .As<INavButtonAvailabilityProvider, INavButtonAssetsProvider, INavButtonProgressProvider,
                INavButtonTimerProvider, INavButtonClickAction>();
        RegisterViewController<NavButtonController, NavButtonView>(builder);
    }
    Task<> FlowAsync(CancellationToken token) override {
        // The same path as WidgetTemplate.
        return ExecuteAndWaitResultAsync<NavButtonHostController>(
            "Art/widgets/kavo-ui-lobby-widgets/kavo-ui-lobby-widget-meta", std::move(token));
    }
};

}  // namespace

class NavButtonTests : public testing::Test {
protected:
    // The order of the ids in a panel is the order in which the tests expect the buttons. `later`
    // is listed but never run, and `offer` is also listed for a panel that gets no container here.
    NavButtonTests() {
        _scene.Resolve<NavButtonsFeatureConfiguration>()->ApplyLocal(
            {.Panels = {{"left", {{"offer", "later", "momentum", "puzzles"}}}, {"above", {{"offer"}}}}});
        _service->Activate();
    }

    // Starts a feature and steps the game once, so that its button can load if there is a
    // container already. The returned content stays shared with the running feature.
    Ref<Event> Run(NavButtonId id) {
        auto content = Make<Event>();
        _features.push_back(_scene.Root->ExecuteAndWaitResultAsync<EventController>({id, content}));
        _scene.Game.Step(0.1);
        return content;
    }
    // The buttons from the top to the bottom.
    std::vector<Handle<NavButtonView>> Shown() const {
        std::vector<Handle<NavButtonView>> shown;
        for (const auto& child : _panel->Children()) {
            shown.push_back(child->Get<NavButtonView>());
        }
        return shown;
    }

    // Declared first, as the initializers of `_service` and `_host` resolve from it.
    TestScene _scene{[](ContainerBuilder& builder) {
        builder.Install<NavButtonsSystemInstaller>();
        builder.Register<TestUiAnalytics>(Lifetime::Singleton).As<IUiAnalyticsTracker>();
        builder.Register<TimerService>(Lifetime::Singleton).As<ITimerService>();
        builder.Register<SkuSystem::FlyingSkuTargetWidgetsRegistry>(Lifetime::Singleton);
    }};
    const Ref<INavButtonsService> _service = _scene.Resolve<INavButtonsService>();
    const Ref<INavButtonsPanelHost> _host = _scene.Resolve<INavButtonsPanelHost>();
    const Handle<SceneObject> _panel = SceneObject::Create("Panel");
    // Declared last, so these tasks are destroyed before the scene in which they run.
    std::vector<Task<>> _features;
};

TEST_F(NavButtonTests, StandInTheirOrderWhileTheLobbyIsThere) {
    // 90 seconds are 1 * 60 + 30, hence the 01:30 below.
    const auto timer = _scene.Resolve<ITimerService>()->CreateTimer("event", TimerType::Unscaled, 90);
    const auto puzzles = Run(NavButtonId::puzzles);
    const auto momentum = Run(NavButtonId::momentum);
    // Both features run, but without a container there is nowhere to show their buttons.
    EXPECT_THAT(Shown(), IsEmpty());

    auto lobby = _host->RegisterContainer(NavButtonsPanelLocation::left, _panel->Add<RectTransform>());
    _scene.Game.Step(0.1);
    // Starts last and still stands first, because the configuration decides the order and not the
    // start. The missing `later` leaves no gap.
    const auto offer = Run(NavButtonId::offer);
    const auto buttonOf = [&](NavButtonId id) { return _host->TryGetMountedView(id)->Get<NavButtonView>(); };
    EXPECT_THAT(Shown(), ElementsAre(buttonOf(NavButtonId::offer), buttonOf(NavButtonId::momentum),
                                     buttonOf(NavButtonId::puzzles)));
    EXPECT_EQ(Shown()[0]->Owner().Find("_redDotNotification/_countText")->Get<Label>()->Text, "3");
    EXPECT_EQ(Shown()[0]->Owner().Find("Time/_timerText")->Get<Label>()->Text, "01:30");

    buttonOf(NavButtonId::offer)->Clicked().Raise();
    EXPECT_EQ(offer->Clicks, 1);
    const auto tap = [&](std::string parameters) {
        return Settle(Make<Cheats::TapNavButtonCommand>(_host)->ExecuteAsync({.RawParams = std::move(parameters)}))
            .Value();
    };
    // The name is matched whatever its case, and the number 2 finds the same button. Each tap
    // counts as a click: 1 raised above and 2 from here make 3.
    EXPECT_EQ(tap(R"({ "id": "Offer" })").Body, "offer");
    EXPECT_EQ(tap(R"({ "id": 2 })").Body, "offer");
    EXPECT_EQ(offer->Clicks, 3);
    // No button with this id runs here, so the command answers with an error status.
    EXPECT_EQ(tap(R"({ "id": "store" })").Status, 400);

    // The button goes at once, without a step. For its return the test steps the game first, and
    // then expects it back in the middle, not at the end.
    momentum->Available.SetValue(false);
    EXPECT_EQ(Shown().size(), 2);
    momentum->Available.SetValue(true);
    _scene.Game.Step(0.1);
    EXPECT_EQ(Shown().size(), 3);
    EXPECT_EQ(Shown()[1], buttonOf(NavButtonId::momentum));

    // Ending the registration takes the buttons out of the panel, although the features go on
    // running.
    lobby.Reset();
    EXPECT_THAT(Shown(), IsEmpty());
}

// Nothing steps the game between the two registrations, so the button's load for the first panel
// can't have been followed by a frame when that panel goes. The second panel must then get exactly
// one button: neither none nor a second one from the first load.
TEST_F(NavButtonTests, ALobbyThatComesWhileAButtonStillLoadsGetsItToo) {
    const auto momentum = Run(NavButtonId::momentum);
    const auto before = SceneObject::Create("Panel of the lobby before");
    auto lobby = _host->RegisterContainer(NavButtonsPanelLocation::left, before->Add<RectTransform>());
    lobby.Reset();
    Destroy(before);
    lobby = _host->RegisterContainer(NavButtonsPanelLocation::left, _panel->Add<RectTransform>());
    _scene.Game.Step(0.1);
    EXPECT_EQ(Shown().size(), 1);
}

}  // namespace Kavo::Features::NavButtons
