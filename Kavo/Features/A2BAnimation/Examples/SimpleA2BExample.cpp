#include "Kavo/Features/A2BAnimation/Examples/SimpleA2BExample.h"

#include "Engine/Console.h"
#include "Engine/Scene/Scene.h"
#include "Engine/UI/Running.h"
#include "Engine/UI/Screen.h"
#include "Engine/UI/TextInput.h"
#include "Kavo/Features/SkuSystem/Widgets/BalancePanelWidgetView.h"

namespace Kavo::Features::A2BAnimation {

COMPONENT(SimpleA2BExample);

static const ClassLogger Log("SimpleA2BExample");

using SkuSystem::BalancePanelWidgetView;

static Handle<BalancePanelWidgetView> FindCoinCounter() {
    for (const auto& root : Scene::Current().Roots()) {
        for (const auto& widget : root->AllInChildren<BalancePanelWidgetView>()) {
            if (widget->Owner().Name().find("coin") != std::string::npos) {
                return widget;
            }
        }
    }
    return nullptr;
}

void SimpleA2BExample::Update() {
    if (std::ranges::any_of(Running<TextInput>::All(), &TextInput::HasFocus)) {
        return;
    }
    const auto& keys = Engine::Screen::Current().Pointers();
    if (keys.KeyPressed("Y")) {
        PlayAnimation();
    }
    if (keys.KeyPressed("U")) {
        Play3DAnimation();
    }
}

void SimpleA2BExample::PlayAnimation() {
    const auto token = Owner().LifetimeToken();
    Forget(Play2DAnimationAsync(token), Log, token);
}

void SimpleA2BExample::Play3DAnimation() {
    const auto token = Owner().LifetimeToken();
    Forget(Play3DAnimationAsync(token), Log, token);
}

void SimpleA2BExample::PlayFlyToScu() {
    const auto token = Owner().LifetimeToken();
    Forget(PlayFlyToScuAnimationAsync(token), Log, token);
}

bool SimpleA2BExample::HasPreset() const {
    if (!_preset) {
        Console::Error("A2B Preset is not assigned!");
    }
    return _preset != nullptr;
}

bool SimpleA2BExample::Has3DTemplate() const {
    if (!_flying3DTemplate) {
        Log->Error("The flying 3D item template is not assigned");
    }
    return static_cast<bool>(_flying3DTemplate);
}

Task<> SimpleA2BExample::Play2DAnimationAsync(CancellationToken token) {
    if (!HasPreset()) {
        co_return;
    }
    if (!_flying2DTemplate) {
        Log->Error("The flying 2D item template is not assigned");
        co_return;
    }
    co_await PlayAsync(_flights->Create2D(_flying2DTemplate), "Animation", "Object", token);
}

Task<> SimpleA2BExample::Play3DAnimationAsync(CancellationToken token) {
    if (HasPreset() && Has3DTemplate()) {
        co_await PlayAsync(_flights->Create3D(_flying3DTemplate), "3D Animation", "3D object", token);
    }
}

template <class TFlight>
Task<> SimpleA2BExample::PlayAsync(Ref<TFlight> flight, std::string name, std::string item, CancellationToken token) {
    flight->WithPreset(_preset)
        .WithStartRectTransform(_startPosition)
        .WithEndRectTransform(_endPosition, true)
        .OnSequenceStarted([name] { Console::Info(name + " started!"); })
        .OnObjectArrived([item](int index, const auto&) {
            Console::Info(Text::Format("{0} {1} arrived at destination", item, index + 1));
        })
        .OnSequenceCompleted([name] { Console::Info(name + " complete!"); });
    co_await flight->PlayAsync(std::move(token));
}

Task<> SimpleA2BExample::PlayFlyToScuAnimationAsync(CancellationToken token) {
    if (!HasPreset() || !Has3DTemplate()) {
        co_return;
    }
    const auto counter = FindCoinCounter();
    if (!counter) {
        Log->Warn("No counter of coins is shown");
        co_return;
    }
    const auto flight = _flights->Create3D(_flying3DTemplate);
    // The counter may be destroyed during the flight, so each callback below asks whether it is still there.
    flight->WithPreset(_preset)
        .WithStartRectTransform(_startPosition)
        .WithEndRectTransform(counter->SkuAnchor(), true)
        .OnSequenceStarted([] { Console::Info("3D Animation started!"); })
        .OnObjectArrived([counter](int, const auto&) {
            if (counter) {
                counter->PlayItemReceivedReactAnimation();
            }
        })
        .OnSequenceCompleted([counter] {
            if (counter) {
                counter->PlayAllItemsCompletedAnimation();
            }
        });
    co_await flight->PlayAsync(std::move(token));
}

}  // namespace Kavo::Features::A2BAnimation
