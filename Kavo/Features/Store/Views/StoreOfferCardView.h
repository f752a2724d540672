#pragma once

#include "Engine/UI/CanvasGroup.h"
#include "Engine/UI/Layouts.h"
#include "Kavo/Features/Monetization/Widget/Timer/TimerView.h"
#include "Kavo/Features/Store/Views/StoreCardView.h"

namespace Kavo::Features::Store {

// The card of an offer, which may end, and may be limited to so many purchases.
class StoreOfferCardView : public StoreCardView {
public:
    void SetData(const StoreOfferItemDataModel& offer);
    // `oldPrice` is empty if there is none.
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
    Handle<LayoutElement> _slot;  // the card's place in the list

    BOOST_DESCRIBE_CLASS(StoreOfferCardView, (StoreCardView), (), (), (_availabilityText, _timer, _contentGroup, _slot))
};

}  // namespace Kavo::Features::Store
