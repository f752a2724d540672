#include "Kavo/Core/Presentation/NavButtons/NavButtonProviders.h"

namespace Kavo::Core {

void EligibilityNavButtonAvailabilityProvider::Initialize() {
    _trackerChanged = _tracker->Changed().Subscribe(this, &EligibilityNavButtonAvailabilityProvider::Refresh);
    Refresh();
}

// Always raises Changed: the timer may be another one even if the button stays.
void EligibilityNavButtonAvailabilityProvider::Refresh() {
    const bool canShow = CanShow();
    if (canShow != _isAvailable.Value()) {
        _isAvailable.SetValue(canShow);
    }
    _changed.Raise();
}

}  // namespace Kavo::Core
