/*
 * Switches a state between the player's data and a scratch copy for trying things out. While
 * isolated, reads and writes go to the copy and saves are dropped, except inside ChangeOwnData.
 */
#include "Kavo/Core/FeatureManager/FeatureState.h"

namespace Kavo::Core {

void FeatureStateBase::Restore(const JsonValue& saved) {
    auto data = _type.Read(saved);
    ChangeOwnData([&] { InitializeAny(std::move(data)); });
}

void FeatureStateBase::ChangeOwnData(const std::function<void()>& change) {
    // Puts the old flag back even if the change throws; a nested call leaves it true for the outer
    // one.
    const Subscription back(
        [this, wasChanging = std::exchange(_changesOwnData, true)] { _changesOwnData = wasChanging; });
    change();
}

const Ref<void>& FeatureStateBase::AnyRunningData() const {
    const auto& data = AnyData();
    if (!data) {
        throw InvalidOperationError("No game runs.");
    }
    return data;
}

void FeatureStateBase::Save(const std::string& eventId) {
    if (!IsTryingOut()) {
        _saveTriggered.Raise(eventId);
    }
}

void FeatureStateBase::ResetEvent(const std::string& eventId) {
    if (AnyData()) {
        InitializeAny(nullptr);
        Save(eventId);
        RaiseChanged();
    }
}

Subscription FeatureStateBase::Isolate() {
    _isolatedData = _type.Create();
    _isIsolated = true;
    // Only the newest isolation may end the trial, as an older subscription holds an outdated id.
    return Subscription([weak = Weak<FeatureStateBase>(Self(this)), id = ++_isolationId] {
        if (auto self = weak.lock(); self && self->_isolationId == id) {
            self->_isolatedData = nullptr;
            self->_isIsolated = false;
        }
    });
}

}  // namespace Kavo::Core
