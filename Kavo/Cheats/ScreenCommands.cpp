#include "Kavo/Cheats/ScreenCommands.h"

#include "Engine/Frames/FrameLoop.h"
#include "Engine/Scene/Scene.h"
#include "Engine/UI/Button.h"

namespace Kavo::Cheats {

// The first active object that fits, anywhere in the scene.
static Handle<SceneObject> FindActive(const std::function<bool(const SceneObject& object)>& fits) {
    std::vector<SceneObject*> open;
    const auto add = [&](const std::vector<Ref<SceneObject>>& objects) {
        for (auto each = objects.rbegin(); each != objects.rend(); ++each) {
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
        auto button = each.Name() == "ClaimButton" ? each.Get<Button>() : nullptr;
        return button && button->IsActiveAndEnabled();
    });
    return object ? object->Get<Button>() : nullptr;
}

// Whether it came true in time, by the real clock.
static Task<bool> ComesTrue(std::function<bool()> condition, double seconds) {
    const auto& loop = FrameLoop::Current();
    const auto deadline = loop.Real() + seconds;
    while (loop.Real() < deadline) {
        if (condition()) {
            co_return true;
        }
        co_await NextFrame();
    }
    co_return false;
}

Task<CommandResult> TapRewardClaimAnywhereCommand::ExecuteAsync(CommandRequest) {
    if (!co_await ComesTrue(HasRewardPopup, PopupAppearTimeout)) {
        co_return CommandResult::Ok();
    }
    if (!co_await ComesTrue([] { return static_cast<bool>(FindClaimButton()); }, AppearTimeout)) {
        co_return CommandResult::Error("ClaimButton never became active.");
    }
    co_await Delay(PreTapSettleDelay, {}, Time::Real);
    auto button = FindClaimButton();
    if (!button) {
        co_return CommandResult::Error("ClaimButton disappeared before tap.");
    }
    button->Clicked.Raise();
    if (!co_await ComesTrue([] { return !HasRewardPopup(); }, AppearTimeout)) {
        co_return CommandResult::Error("RewardClaimPopup did not close after tap.");
    }
    co_return CommandResult::Ok();
}

}  // namespace Kavo::Cheats
