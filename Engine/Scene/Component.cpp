/*
 * Takes a component through creation, switching on and switching off. RunOnCreated() must succeed
 * before SwitchOn() has any effect, and SwitchOff() acts only on a component that is running.
 * Hooks run inside RunReporting(), after the state flags have changed.
 */
#include "Engine/Scene/Component.h"

#include "Engine/Scene/Scene.h"

namespace Engine {

Component::Component() = default;
Component::~Component() = default;

SceneObject& Component::Owner() const {
    if (!_owner || IsDestroyed()) [[unlikely]] {
        ThrowDeadHandle(typeid(*this), IsDestroyed());
    }
    return *_owner;
}

RectTransform& Component::OwnTransform() const {
    return Owner().OwnTransform();
}

void Component::SetEnabled(bool enabled) {
    _enabled = enabled;
    if (_owner) {
        enabled ? SwitchOn() : SwitchOff();
    }
}

void Component::RunOnCreated() {
    _isCreated = true;
    RunReporting([this] {
        OnCreated();
        // Not reached if OnCreated() throws, which keeps SwitchOn() from ever enabling a
        // half-built component.
        _isWhole = true;
    });
}

void Component::SwitchOn() {
    if (!_enabled || _isRunning || !_isWhole || IsDestroyed() || !_owner->_isActive) {
        return;
    }
    // Set before the hook, so enabling again from within OnEnabled() does nothing and disabling
    // there works.
    _isRunning = true;
    Scene::Current().AddHooks(*this);
    RunReporting([this] { OnEnabled(); });
}

void Component::SwitchOff() {
    if (std::exchange(_isRunning, false)) {
        ++Scene::Current()._changes;
        RunReporting([this] { OnDisabled(); });
    }
}

CancellationToken Component::LifetimeToken() {
    if (!_lifetime) {
        _lifetime = std::make_unique<CancellationSource>();
        // A token first asked for after destruction must arrive already cancelled.
        if (IsDestroyed()) {
            _lifetime->Cancel();
        }
    }
    return _lifetime->Token();
}

}  // namespace Engine
