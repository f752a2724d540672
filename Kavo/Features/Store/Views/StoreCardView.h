#pragma once

#include "Engine/UI/Button.h"
#include "Kavo/Features/SkuSystem/Widgets/RewardPanelWidgetView.h"
#include "Kavo/Features/Store/StoreCardFormat.h"

namespace Kavo::Features::Store {

// Shows how good an offer is. More rewards and a lower price are never shown together.
class StoreBadgesView : public Component {
public:
    void SetupBadge(StoreBadgeType badgeType, int moreRewardPercentage, int discountPercentage);

private:
    Handle<SceneObject> _saleBadge;
    Handle<LocalizedLabel> _saleText;
    Handle<SceneObject> _discountBadge;
    Handle<LocalizedLabel> _discountText;
    Handle<SceneObject> _pinkBadge;
    Handle<LocalizedLabel> _pinkText;

    BOOST_DESCRIBE_CLASS(StoreBadgesView, (Component), (), (),
                         (_saleBadge, _saleText, _discountBadge, _discountText, _pinkBadge, _pinkText))
};

// What the cards of all sections have in common: one reward that stands out, the others, and the price to tap.
class StoreCardView : public Component {
public:
    // Raised with the item's id.
    Event<std::string> BuyClicked;

    const std::string& ItemId() const { return _itemId; }
    // Whether it sells power-ups and shows how they work.
    virtual bool HasPowerUps() const { return false; }

    void OnCreated() override;

protected:
    void ShowItem(const StoreItemDataModel& item, const std::vector<SkuItemDataModel>& rewards);
    void ShowOldPrice(const std::string& price);

    Handle<LocalizedLabel> _titleText;
    Handle<Label> _priceText;
    Handle<SceneObject> _priceIcon;  // shown if the price is in coins
    Handle<SceneObject> _oldPrice;
    Handle<Label> _oldPriceText;
    Handle<Button> _buyButton;
    Handle<SkuSystem::RewardPanelWidgetView> _rewardPanel;
    Handle<SkuSystem::PrimeSkuView> _primeSkuView;
    Handle<StoreBadgesView> _badges;

private:
    void OnBuyClicked() { BuyClicked.Raise(_itemId); }

    std::string _itemId;
    Subscription _buyClicked;

    BOOST_DESCRIBE_CLASS(StoreCardView, (Component), (),
                         (_titleText, _priceText, _priceIcon, _oldPrice, _oldPriceText, _buyButton, _rewardPanel,
                          _primeSkuView, _badges),
                         ())
};

}  // namespace Kavo::Features::Store
