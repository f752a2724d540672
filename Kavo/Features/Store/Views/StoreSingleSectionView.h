#pragma once

#include "Engine/Assets/Template.h"
#include "Kavo/Core/UI/Tooltips/TooltipView.h"
#include "Kavo/Features/Store/Views/StoreCardView.h"

namespace Kavo::Features::Store {

// The card of an item that the store always has. For power-ups, a tooltip says what they do.
class StoreSingleCardView : public StoreCardView {
public:
    float CoinPileScale = 1.35f;

    // Undefined leaves the pile that the template has.
    void SetData(const StoreItemDataModel& item, SkuSystem::PileSize coinPile);
    void SetPrice(const std::string& price) { _priceText->Text = price; }
    bool HasPowerUps() const override { return _hasPowerUps; }

    void OnCreated() override;

private:
    void OnTooltipClicked();

    Handle<Button> _tooltipButton;
    Handle<TooltipView> _tooltip;
    Handle<LocalizedLabel> _tooltipText;
    bool _hasPowerUps = false;
    Subscription _tooltipClicked;

    BOOST_DESCRIBE_CLASS(StoreSingleCardView, (StoreCardView), (CoinPileScale), (),
                         (_tooltipButton, _tooltip, _tooltipText))
};

// A group of items under its title.
class StoreSingleSectionView : public Component, public virtual IView {
public:
    // Raised with the item's id.
    Event<std::string> CardBuyClicked;

    void Setup(const StoreSinglesGroupDataModel& group);
    // Does nothing for an unknown id.
    void UpdatePrice(const std::string& itemId, const std::string& price);

private:
    struct Card {
        Handle<StoreSingleCardView> View;
        Subscription BuyClicked;
    };

    void OnCardBuyClicked(const std::string& itemId) { CardBuyClicked.Raise(itemId); }

    Handle<LocalizedLabel> _titleText;
    Handle<RectTransform> _cardsContainer;
    Template<StoreSingleCardView> _cardTemplate;
    std::vector<Card> _cards;

    BOOST_DESCRIBE_CLASS(StoreSingleSectionView, (Component), (), (), (_titleText, _cardsContainer, _cardTemplate))
};

// Returns the size of each item's pile: the smallest amount of coins in the group gets the smallest pile, the next one
// a bigger one. Undefined for items without coins.
std::vector<SkuSystem::PileSize> CalculateCoinPileSizes(const std::vector<StoreItemDataModel>& items);

}  // namespace Kavo::Features::Store
