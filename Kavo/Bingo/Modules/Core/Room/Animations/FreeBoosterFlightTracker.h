#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Animations/RoomAnimations.h"

namespace Kavo::Bingo::Room {

// Counts the free boosters of the last chance that are still flying: prices and exits wait for them.
class IFreeBoosterFlightTracker {
public:
    virtual ~IFreeBoosterFlightTracker() = default;
    virtual Event<>& Changed() = 0;
    // True until the handles of all flights are disposed, even if their boosters have landed.
    virtual bool HasPending() const = 0;
    virtual int GetPendingCount(SkuId skuId) const = 0;
    virtual Ref<IFreeBoosterFlightHandle> TrackFlight(SkuId skuId, int count) = 0;
    virtual Ref<IFreeBoosterFlightHandle> TrackFlights(const std::vector<SkuItemDataModel>& boosters) = 0;
};

class FreeBoosterFlightTracker final : public Object, public IFreeBoosterFlightTracker {
public:
    Event<>& Changed() override { return _changed; }
    bool HasPending() const override { return !_activeFlights.empty(); }
    int GetPendingCount(SkuId skuId) const override;
    Ref<IFreeBoosterFlightHandle> TrackFlight(SkuId skuId, int count) override;
    Ref<IFreeBoosterFlightHandle> TrackFlights(const std::vector<SkuItemDataModel>& boosters) override;

private:
    class FlightHandle;
    using Pending = std::unordered_map<SkuId, int>;

    Ref<IFreeBoosterFlightHandle> Track(Pending pending);

    std::vector<Ref<Pending>> _activeFlights;
    Event<> _changed;
};

}  // namespace Kavo::Bingo::Room
