#include "Kavo/Core/FeatureManager/FeatureState.h"

namespace Kavo::Core {

void FeatureStateBase::Save(const std::string& eventId) {
    if (!_isIsolated) {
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
    return Subscription([weak = Weak<FeatureStateBase>(Self(this)), id = ++_isolationId] {
        if (auto self = weak.lock(); self && self->_isolationId == id) {
            self->_isolatedData = nullptr;
            self->_isIsolated = false;
        }
    });
}

}  // namespace Kavo::Core
