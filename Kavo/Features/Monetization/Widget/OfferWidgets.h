/*
 * These views and controllers join an offer's layout to its OfferEventContext. The context is the
 * state they share: the controllers read their entries from it, the price button sends claims to
 * it, and the timer tells it when the offer has expired. A view must be set before Initialize(),
 * because that is where the entry is looked up from the view.
 */
#pragma once

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Controllers/ViewController.h"
#include "Kavo/Core/UI/Buttons/BaseButtonView.h"
#include "Kavo/Features/Monetization/Offer/OfferEventContext.h"
#include "Kavo/Features/Monetization/Views/OfferPopupView.h"
#include "Kavo/Features/Monetization/Widget/Timer/TimerController.h"
#include "Kavo/Features/Payments/IProductPriceService.h"
#include "Kavo/Features/SkuSystem/Views/SkuIcons.h"
#include "Kavo/Features/SkuSystem/Widgets/RewardPanelWidgetView.h"

// The widgets in an offer's layout. Each finds its entry by the OfferEntryView above it.
namespace Kavo::Features::Monetization {

class PriceButtonView : public BaseButtonView, public virtual IView {
public:
    // Must be assigned in the layout if an entry can cost SKUs; for free and real money entries it
    // isn't read.
    Ref<const SkuSystem::SkuIconSettings> IconSettings;

    void SetIconForSku(SkuId skuId);
    // Switches the icon alone. Whether the button can be tapped is set separately by the
    // controller.
    void SetLocked(bool isLocked) { _lockIcon->SetActive(isLocked); }

private:
    Handle<SceneObject> _lockIcon;

    BOOST_DESCRIBE_CLASS(PriceButtonView, (BaseButtonView), (IconSettings), (), (_lockIcon))
};

// Keeps one button in step with its entry from Initialize() to Dispose().
class PriceButtonController final : public ViewController<PriceButtonView>, public IInitializable {
public:
    PriceButtonController(Ref<OfferEventContext> offer, Ref<Payments::IProductPriceService> prices,
                          Ref<IUiAnalyticsTracker> analytics)
        : _offer(std::move(offer)), _prices(std::move(prices)), _analytics(std::move(analytics)) {}

    void Initialize() override;
    void Dispose() override;

private:
    void Refresh();
    // `price` holds the SKU cost and is empty for every other kind of cost, which is then read
    // from the entry itself.
    std::string PriceText(const OrderedMap<SkuId, int>& price) const;
    void OnClicked();

    Ref<OfferEventContext> _offer;
    Ref<Payments::IProductPriceService> _prices;
    Ref<IUiAnalyticsTracker> _analytics;
    // Not owned. It is null before Initialize(), if no entry was found, and again after Dispose().
    const OfferEntry* _entry = nullptr;
    // Cancelled in Dispose(), which ends the wait for a price that is still being fetched.
    CancellationSource _lifetime;
};

// Says how much more an entry gives, such as "35%".
class DiscountBadgeView : public Component, public virtual IView {
public:
    // Hides the badge at 0.
    void SetDiscount(int percent);

private:
    Handle<Label> _amountText;

    BOOST_DESCRIBE_CLASS(DiscountBadgeView, (Component), (), (), (_amountText))
};

// Reads the discount once, so a later change of the entry doesn't reach the badge. Without an
// entry the badge is hidden.
class DiscountBadgeController final : public ViewController<DiscountBadgeView>, public IInitializable {
public:
    explicit DiscountBadgeController(Ref<OfferEventContext> offer) : _offer(std::move(offer)) {}
    void Initialize() override;

private:
    Ref<OfferEventContext> _offer;
};

// Fills the general reward panel with the entry's rewards, or with an empty list if there is no
// entry.
class OfferRewardPanelController final : public ViewController<SkuSystem::RewardPanelWidgetView>,
                                         public IInitializable {
public:
    explicit OfferRewardPanelController(Ref<OfferEventContext> offer) : _offer(std::move(offer)) {}
    void Initialize() override;

private:
    Ref<OfferEventContext> _offer;
};

// Shows how long the offer still runs. When its time is over, nothing of it can be claimed any more.
class OfferTimerController final : public TimerController {
public:
    // The callback copies `offer` instead of moving it: arguments are evaluated in no fixed order,
    // so a move could empty it before its event id is read. Passing `state` as the retirement
    // keeps an offer that the player has finished from being reported as expired.
    OfferTimerController(Ref<OfferEventContext> offer, Ref<OvraOfferFeatureConfiguration> configuration,
                         Ref<OvraOfferFeatureState> state, Ref<ITimerService> timers)
        : TimerController(
              std::move(configuration), offer->Event().EventId, std::move(timers), [offer] { offer->NotifyExpired(); },
              std::move(state)) {}
};

}  // namespace Kavo::Features::Monetization
