/*
 * Keeps one map of booster counts per flight, shared between the tracker and the flight's handle.
 * The handle lowers the counts as boosters land, and the tracker sums them over all flights.
 * Disposing the handle ends the flight, whatever is left in its map.
 */
#include "Kavo/Bingo/Modules/Core/Room/Animations/FreeBoosterFlightTracker.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Bingo::Room {

class FreeBoosterFlightTracker::FlightHandle final : public Object, public IFreeBoosterFlightHandle {
public:
    FlightHandle(Weak<FreeBoosterFlightTracker> tracker, Ref<Pending> pending)
        : _tracker(std::move(tracker)), _pending(std::move(pending)) {}

    void ConfirmOne(SkuId skuId) override {
        // The handle may outlive the tracker or be disposed already; then there is nothing to
        // count. Confirming more boosters than are pending changes nothing either.
        auto tracker = _tracker.lock();
        auto found = _pending->find(skuId);
        if (tracker && found != _pending->end()) {
            if (--found->second == 0) {
                _pending->erase(found);
            }
            tracker->_changed.Raise();
        }
    }

    void Dispose() override {
        // Taking the tracker out makes a second Dispose() harmless. The flight is found by its
        // shared map, not by its contents, so another flight with equal counts stays.
        auto tracker = std::exchange(_tracker, {}).lock();
        if (tracker && std::erase(tracker->_activeFlights, _pending) > 0) {
            tracker->_changed.Raise();
        }
    }

private:
    Weak<FreeBoosterFlightTracker> _tracker;
    Ref<Pending> _pending;
};

int FreeBoosterFlightTracker::GetPendingCount(SkuId skuId) const {
    int count = 0;
    for (const auto& pending : _activeFlights) {
        if (auto found = pending->find(skuId); found != pending->end()) {
            count += found->second;
        }
    }
    return count;
}

Ref<IFreeBoosterFlightHandle> FreeBoosterFlightTracker::TrackFlight(SkuId skuId, int count) {
    return Track(count > 0 ? Pending{{skuId, count}} : Pending());
}

Ref<IFreeBoosterFlightHandle> FreeBoosterFlightTracker::TrackFlights(const std::vector<SkuItemDataModel>& boosters) {
    Pending pending;
    for (const auto& booster : boosters) {
        if (int amount = SkuExtensions::GetAmount(booster); amount > 0) {
            // Entries for the same SKU add up: amounts of 2 and 3 leave 5 pending.
            pending[SkuExtensions::GetSkuId(booster)] += amount;
        }
    }
    return Track(std::move(pending));
}

Ref<IFreeBoosterFlightHandle> FreeBoosterFlightTracker::Track(Pending pending) {
    auto shared = std::make_shared<Pending>(std::move(pending));
    auto handle = Make<FlightHandle>(Self(this), shared);
    // An empty flight gets a handle but isn't listed. It would otherwise keep HasPending() true
    // with nothing in the air.
    if (!shared->empty()) {
        _activeFlights.push_back(std::move(shared));
        _changed.Raise();
    }
    return handle;
}

}  // namespace Kavo::Bingo::Room
