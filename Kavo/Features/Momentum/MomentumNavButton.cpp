/*
 * Supplies the button's progress bar with the capacity of the current tier and tells it when to
 * read again.
 */
#include "Kavo/Features/Momentum/MomentumNavButton.h"

namespace Kavo::Features::Momentum {

float MomentumNavButtonProgressProvider::Capacity() const {
    const auto tiers = MomentumConverter::GetTiers(*_configuration);
    if (tiers.empty()) {
        // Not 0, so that a ratio of progress to capacity stays defined without tiers.
        return 1;
    }
    const auto index = static_cast<std::size_t>(_run->TierIndex().Value());
    // An index past the end falls back to the first tier. So does a negative one, which becomes
    // huge as a size_t.
    return static_cast<float>(tiers[index < tiers.size() ? index : 0].Capacity);
}

void MomentumNavButtonProgressProvider::Initialize() {
    // Both values matter: a new tier index can change the capacity even if the progress stays the
    // same.
    const auto tell = [](MomentumNavButtonProgressProvider* self, auto) { self->_progressChanged.Raise(); };
    _subscriptions.push_back(_run->TierProgress().Changed().Subscribe(this, tell));
    _subscriptions.push_back(_run->TierIndex().Changed().Subscribe(this, tell));
}

}  // namespace Kavo::Features::Momentum
