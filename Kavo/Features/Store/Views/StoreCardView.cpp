/*
 * Fills the parts that store cards share from an item's data, and hands a tap on the price on as
 * BuyClicked. ShowItem must run before a tap means anything, since it stores the id that is
 * raised.
 */
#include "Kavo/Features/Store/Views/StoreCardView.h"

namespace Kavo::Features::Store {

COMPONENT(StoreBadgesView);

void StoreBadgesView::SetupBadge(StoreBadgeType badgeType, int moreRewardPercentage, int discountPercentage) {
    // More rewards win over a lower price: with 20 and 30 only the sale badge shows, with 0 and 30
    // only the discount.
    const bool hasMoreRewards = moreRewardPercentage > 0;
    _saleBadge->SetActive(hasMoreRewards);
    _saleText->Bind("Store", "store.badge-more-rewards", moreRewardPercentage);
    _discountBadge->SetActive(!hasMoreRewards && discountPercentage > 0);
    _discountText->Bind("Store", "store.badge-lower-price", discountPercentage);
    _pinkBadge->SetActive(badgeType != StoreBadgeType::None);
    // Each type except BestValue gets the "most popular" text. For None that does no harm, as its
    // badge is hidden.
    _pinkText->Bind("Store",
                    badgeType == StoreBadgeType::BestValue ? "store.badge-best-value" : "store.badge-most-popular");
}

void StoreCardView::OnCreated() {
    Component::OnCreated();
    _buyClicked = _buyButton->Clicked.Subscribe(this, &StoreCardView::OnBuyClicked);
}

void StoreCardView::ShowItem(const StoreItemDataModel& item, const std::vector<SkuItemDataModel>& rewards) {
    _itemId = item.Id;
    StoreCardFormat::ApplyTitle(_titleText, item.TitleKey);
    _priceIcon->SetActive(item.Cost.Type == StoreCostType::Coins);
    _rewardPanel->Setup(rewards);
    _badges->SetupBadge(item.BadgeType, item.MoreRewardPercentage.value_or(0),
                        item.Cost.DiscountPercentage.value_or(0));
    // A missing or negative old value becomes 0.
    _primeSkuView->SetOldAmount(std::max(item.OldRewardValue.value_or(0), 0));
}

void StoreCardView::ShowOldPrice(const std::string& price) {
    _oldPriceText->Text = price;
    _oldPrice->SetActive(!price.empty());
}

}  // namespace Kavo::Features::Store
