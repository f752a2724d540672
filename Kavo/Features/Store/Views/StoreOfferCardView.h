#pragma once

#include "Engine/UI/CanvasGroup.h"
#include "Engine/UI/Layouts.h"
#include "Kavo/Features/Monetization/Widget/Timer/TimerView.h"
#include "Kavo/Features/Store/Views/StoreCardView.h"

namespace Kavo::Features::Store {

// An offer: it may end, and it may be bought so many times only.
class StoreOfferCardView : public StoreCardView {
public:
    void SetData(const StoreOfferItemDataModel& offer);
    // Empty without an old one.
    void SetPrices(const std::string& price, const std::string& oldPrice);
    // `amount`: how many purchases are left, if they are limited.
    void UpdateAvailability(const StoreOfferItemDataModel& offer, int amount);
    Task<> SwipeAwayAsync(CancellationToken token);

    const Handle<Monetization::TimerView>& TimerView() const { return _timer; }
    const Handle<LayoutElement>& Slot() const { return _slot; }

private:
    Handle<LocalizedLabel> _availabilityText;
    Handle<Monetization::TimerView> _timer;
    Handle<CanvasGroup> _contentGroup;
    Handle<LayoutElement> _slot;  // its place in the list

    BOOST_DESCRIBE_CLASS(StoreOfferCardView, (StoreCardView), (), (), (_availabilityText, _timer, _contentGroup, _slot))
};

}  // namespace Kavo::Features::Store
