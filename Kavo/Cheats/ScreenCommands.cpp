/*
 * Finds buttons and views in the running scene and presses or plays them for a test. Presses raise
 * the button's Clicked event directly, so no touch is simulated, and the code itself checks that a
 * button is usable. Popups and the widget bar are found by walking the scene, nav buttons through
 * the panel host. Whatever may appear late is polled with ComesTrue, and objects are looked up
 * again after a wait, as they can vanish meanwhile.
 */
#include "Kavo/Cheats/ScreenCommands.h"

#include "Engine/Scene/Scene.h"
#include "Engine/UI/Button.h"
#include "Kavo/Cheats/ComesTrue.h"
#include "Kavo/Features/WidgetBar/BcsWidgetBarView.h"

namespace Kavo::Cheats {

using Core::INavButtonsPanelHost;
using Core::NavButtonId;
using Features::WidgetBar::BcsWidgetBarView;

namespace {

// Shared by both nav button commands; tapNavButton ignores TimeoutSeconds.
struct NavButtonArgs {
    std::string Id;
    float TimeoutSeconds = 0;
};
BOOST_DESCRIBE_STRUCT(NavButtonArgs, (), (Id, TimeoutSeconds))

struct IconArgs {
    std::string Name;
};
BOOST_DESCRIBE_STRUCT(IconArgs, (), (Name))

}  // namespace

// The first active object that fits, anywhere in the scene.
static Handle<SceneObject> FindActive(const std::function<bool(const SceneObject& object)>& fits) {
    std::vector<SceneObject*> open;
    const auto add = [&](const std::vector<Ref<SceneObject>>& objects) {
        // Pushed backwards so that the first child is popped first. With the roots A and B and A's
        // children C and D, the visits go A, C, D, B.
        for (auto each = objects.rbegin(); each != objects.rend(); ++each) {
            // An inactive object is dropped here, and its children are never looked at.
            if ((*each)->IsActiveInHierarchy()) {
                open.push_back(each->get());
            }
        }
    };
    add(Scene::Current().Roots());
    while (!open.empty()) {
        auto* object = open.back();
        open.pop_back();
        if (fits(*object)) {
            return object;
        }
        add(object->Children());
    }
    return nullptr;
}

static bool HasRewardPopup() {
    return static_cast<bool>(
        FindActive([](const SceneObject& object) { return object.Name().starts_with("RewardClaimPopup"); }));
}

static Handle<Button> FindClaimButton() {
    auto object = FindActive([](const SceneObject& each) {
        // An object of this name without an enabled button doesn't end the search.
        auto button = each.Name() == "ClaimButton" ? each.Get<Button>() : nullptr;
        return button && button->IsActiveAndEnabled();
    });
    return object ? object->Get<Button>() : nullptr;
}

Task<CommandResult> TapRewardClaimAnywhereCommand::ExecuteAsync(CommandRequest request) {
    // No popup within the time is a success, so a test can call this without knowing whether a
    // reward is due.
    if (!co_await ComesTrue(HasRewardPopup, PopupAppearTimeout, request)) {
        co_return CommandResult::Ok();
    }
    if (!co_await ComesTrue([] { return static_cast<bool>(FindClaimButton()); }, AppearTimeout, request)) {
        co_return CommandResult::Error("ClaimButton never became active.");
    }
    co_await Delay(PreTapSettleDelay, {}, Time::Real);
    // Searched for again, as the button seen before the delay may be gone or disabled.
    auto button = FindClaimButton();
    if (!button) {
        co_return CommandResult::Error("ClaimButton disappeared before tap.");
    }
    button->Clicked.Raise();
    // Waits until no reward popup is active at all, so a second one that opens straight away keeps
    // it waiting.
    if (!co_await ComesTrue([] { return !HasRewardPopup(); }, AppearTimeout, request)) {
        co_return CommandResult::Error("RewardClaimPopup did not close after tap.");
    }
    co_return CommandResult::Ok();
}

static std::optional<NavButtonId> ReadId(const std::optional<NavButtonArgs>& arguments) {
    return arguments ? TestAutomation::ReadEnum<NavButtonId>(arguments->Id) : std::nullopt;
}

// Null unless a finger could press it.
static Handle<Button> FindTouchable(const Handle<SceneObject>& view) {
    const auto buttons = view ? view->AllInChildren<Button>(true) : std::vector<Handle<Button>>();
    // Only the first button counts: if it can't be pressed the result is null, even if the view
    // has others. The empty check has to stay first, as it guards the index.
    return !buttons.empty() && buttons[0]->IsActiveAndEnabled() && buttons[0]->IsInteractable() ? buttons[0] : nullptr;
}

// Doesn't wait: a button that isn't mounted or touchable now is an error. A test that may be early
// calls waitForNavButtonTouchable first.
Task<CommandResult> TapNavButtonCommand::ExecuteAsync(CommandRequest request) {
    const auto id = ReadId(request.GetParams<NavButtonArgs>());
    if (!id) {
        co_return CommandResult::BadRequest(R"(tapNavButton requires { "id": "puzzles" | "momentum" }.)");
    }
    const auto view = _panels->TryGetMountedView(*id);
    if (!view) {
        co_return CommandResult::Error(Text::Format("Nav button '{0}' is not mounted.", *id));
    }
    const auto button = FindTouchable(view);
    if (!button) {
        co_return CommandResult::Error(Text::Format("Nav button '{0}' is not touchable.", *id));
    }
    button->Clicked.Raise();
    co_return CommandResult::Ok(std::string(Enums::Name(*id)));
}

// Writes a time like 00:01:30, or like 00:00:02.5000000 if it isn't whole seconds.
static std::string Written(TimeSpan span) {
    // What is left after whole seconds. At 10,000,000 ticks a second, 25,000,000 ticks give 2
    // seconds and 5,000,000 left over, which fills the seven digits of the format.
    const auto ticks = span.count() % TimeSpan::period::den;
    const auto seconds = span.count() / TimeSpan::period::den;
    std::array<char, 40> text{};
    // The short format leaves the last argument unused, which snprintf allows. Hours don't wrap at
    // a day: 90000 seconds become 25:00:00.
    const int length = std::snprintf(text.data(), text.size(), ticks ? "%02d:%02d:%02d.%07d" : "%02d:%02d:%02d",
                                     static_cast<int>(seconds / 3600), static_cast<int>(seconds / 60 % 60),
                                     static_cast<int>(seconds % 60), static_cast<int>(ticks));
    return {text.data(), static_cast<std::size_t>(length)};
}

Task<CommandResult> WaitForNavButtonTouchableCommand::ExecuteAsync(CommandRequest request) {
    const auto arguments = request.GetParams<NavButtonArgs>();
    const auto id = ReadId(arguments);
    if (!id) {
        co_return CommandResult::BadRequest(R"(waitForNavButtonTouchable requires { "id": "puzzles" | "momentum" }.)");
    }
    // Zero, a negative number or no timeout at all means the default.
    const double timeout = arguments->TimeoutSeconds > 0 ? arguments->TimeoutSeconds : DefaultTimeout;
    // Copies the panel host and the id, so the check needs neither the command nor this frame.
    if (!co_await ComesTrue(
            [panels = _panels, id] {
                // Looked up anew at each check, as the view may be mounted or replaced during the
                // wait.
                const auto view = panels->TryGetMountedView(*id);
                return view && view->IsActiveInHierarchy() && FindTouchable(view);
            },
            timeout, request)) {
        co_return CommandResult::Error(
            Text::Format("Nav button '{0}' was not touchable within {1}.", *id, Written(Seconds(timeout))));
    }
    co_return CommandResult::Ok(std::string(Enums::Name(*id)));
}

Task<CommandResult> PlayWidgetBarIconAnimationCommand::ExecuteAsync(CommandRequest request) {
    const auto arguments = request.GetParams<IconArgs>();
    if (!arguments || arguments->Name.empty()) {
        co_return CommandResult::BadRequest(R"(playWidgetBarIconAnimation requires { "name": <animation name> }.)");
    }
    // Found by its component, not by name, and only if it is active in the scene.
    const auto bar = FindActive([](const SceneObject& object) { return object.Get<BcsWidgetBarView>() != nullptr; });
    if (!bar) {
        co_return CommandResult::NotFound("BcsWidgetBarView not found in scene.");
    }
    // Ok means that the bar was given the name, not that such an animation was played.
    bar->Get<BcsWidgetBarView>()->PlayIconIdleAnimation(arguments->Name);
    co_return CommandResult::Ok();
}

}  // namespace Kavo::Cheats
