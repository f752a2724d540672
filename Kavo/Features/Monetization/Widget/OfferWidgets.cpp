/*
 * The parts of one offer entry are filled from the shared offer context: the price button, the
 * discount badge and the reward panel. Each controller resolves its entry once from the place of
 * its view. Badge and rewards are set a single time, while the button redraws when its entry's
 * state changes or when product prices arrive. A tap only raises ClaimRequested with the entry's
 * id; the new look comes back through StateChanged.
 */
#include "Kavo/Features/Monetization/Widget/OfferWidgets.h"

#include "Engine/Localization/Localization.h"
#include "Kavo/Core/Analytics/UiLabels.h"

namespace Kavo::Features::Monetization {

COMPONENT(OfferEntryView);
COMPONENT(OfferPopupView);
COMPONENT(SimpleOfferView);
COMPONENT(OnePlusXOfferView);
COMPONENT(PriceButtonView);
COMPONENT(DiscountBadgeView);

static const ClassLogger Log("PriceButtonController");

void PriceButtonView::SetIconForSku(SkuId skuId) {
    SkuSystem::SkuIconSettings::Require(IconSettings);
    SetIcon(IconSettings->GetSpriteForSku(skuId));
}

// Without an entry the button subscribes to nothing and keeps the look that its layout gave it.
void PriceButtonController::Initialize() {
    _entry = _offer->ResolveFor(*View());
    if (!_entry) {
        return;
    }
    const auto* cost = _entry->PrimaryCost();
    if (cost && cost->Type == OvraCostOptionType::RealMoney && cost->RealMoneyCostObject) {
        const auto& product = cost->RealMoneyCostObject->MobileProductName;
        // A price that isn't cached is fetched in the background. Until it arrives, PriceText()
        // falls back to the reference price, and ProductsFetched then brings the refresh.
        if (!product.empty() && !_prices->GetCachedPrice(product)) {
            Forget(_prices->FetchProductsAsync({product}, _lifetime.Token()), Log, _lifetime.Token());
        }
    }
    // StateChanged is raised for the whole offer, so other entries' ids are passed over. The null
    // check covers a call that arrives after Dispose().
    AddDisposable(_offer->StateChanged.Subscribe(this, [](auto* self, int entryId) {
        if (self->_entry && entryId == self->_entry->Id) {
            self->Refresh();
        }
    }));
    AddDisposable(_prices->ProductsFetched().Subscribe(this, &PriceButtonController::Refresh));
    AddDisposable(View()->Clicked().Subscribe(this, &PriceButtonController::OnClicked));
    Refresh();
}

void PriceButtonController::Dispose() {
    _lifetime.Cancel();
    // The button may show another entry by now, and an event that is just being raised may still reach this controller.
    _entry = nullptr;
    ViewController::Dispose();
}

// A claimed entry can't be tapped. A locked one shows its lock but stays tappable, so its tap
// still raises ClaimRequested.
void PriceButtonController::Refresh() {
    const bool isClaimed = _entry->State == OfferEntryState::Claimed;
    const auto* cost = _entry->PrimaryCost();
    const auto price = cost && cost->Type == OvraCostOptionType::Sku ? PriceOf(*cost) : OrderedMap<SkuId, int>();
    View()->SetText(isClaimed ? Localization::Text("Common", "common.claimed") : PriceText(price));
    if (!isClaimed && !price.empty()) {
        // Only the first SKU of a price is shown, here as the icon and in PriceText() as the
        // amount.
        View()->SetIconForSku(price.front().first);
        View()->SetMode(ButtonContentMode::TextAndIcon);
    } else {
        View()->SetMode(ButtonContentMode::TextOnly);
    }
    View()->SetInteractable(!isClaimed);
    View()->SetLocked(_entry->State == OfferEntryState::Locked);
}

// Tries the sources in order: the SKU amount, "free" for a cost that isn't real money, the cached
// store price, and last the reference price. A reference amount of 4.99 gives "$4.99", with a
// dollar sign whatever the player's currency is.
std::string PriceButtonController::PriceText(const OrderedMap<SkuId, int>& price) const {
    if (!price.empty()) {
        return SkuSystem::SkuAmountFormatter::Format(price.front().second, SkuSystem::SkuAmountFormat::Short);
    }
    const auto* cost = _entry->PrimaryCost();
    if (!cost || cost->Type != OvraCostOptionType::RealMoney) {
        return Localization::Text("Common", "common.free");
    }
    const auto product = cost->RealMoneyCostObject.value_or(OvraRealMoneyCostObjectDataModel());
    if (const auto known = _prices->GetCachedPrice(product.MobileProductName)) {
        return known->FormattedPrice;
    }
    return "$" + Text::Fixed(product.ReferencePrice.value_or(OvraReferencePriceDataModel()).Amount, 2);
}

void PriceButtonController::OnClicked() {
    const auto* cost = _entry->PrimaryCost();
    // A missing cost and a cost without a type both count as free, which decides whether the tap
    // is tracked as Collect or Buy.
    const bool isFree = !cost || cost->Type.value_or(OvraCostOptionType::Free) == OvraCostOptionType::Free;
    _analytics->TrackAction(UiScreens::OfferPopup, isFree ? UiButtons::Collect : UiButtons::Buy);
    _offer->ClaimRequested.Raise(_entry->Id);
}

// 35 gives "35" at full size, a narrow gap and a smaller percent sign. Negative values hide the
// badge as 0 does.
void DiscountBadgeView::SetDiscount(int percent) {
    Owner().SetActive(percent > 0);
    _amountText->SetText("<size=100%>{0}<size=10%> <size=65%>%", std::max(percent, 0));
}

void DiscountBadgeController::Initialize() {
    const auto* entry = _offer->ResolveFor(*View());
    View()->SetDiscount(entry ? entry->DiscountPercent : 0);
}

void OfferRewardPanelController::Initialize() {
    const auto* entry = _offer->ResolveFor(*View());
    View()->Setup(entry ? entry->Rewards : std::vector<SkuItemDataModel>());
}

}  // namespace Kavo::Features::Monetization
