#pragma once

#include "Engine/Assets/Template.h"
#include "Kavo/Core/UI/Scrolling/CarouselScrollView.h"
#include "Kavo/Features/Store/Views/StoreOfferCardView.h"

namespace Kavo::Features::Store {

// The offers: those that stand out in a carousel, the others in a list below it.
class StoreOffersSectionView : public Component, public virtual IView {
public:
    // Raised with the item's id.
    Event<std::string> CardBuyClicked;

    void Setup(const std::vector<StoreOfferItemDataModel>& offers);
    // Null for an unknown id.
    Handle<StoreOfferCardView> FindCard(const std::string& itemId) const;
    // Ends when the card's place has closed. In the carousel, cards leave one after the other.
    Task<> RemoveOfferAsync(std::string itemId);

private:
    struct Card {
        Handle<StoreOfferCardView> View;
        Subscription BuyClicked;
    };

    Task<> RemoveFromCarouselAsync(Task<> previous, Handle<StoreOfferCardView> card, CancellationToken token);
    void OnCardBuyClicked(const std::string& itemId) { CardBuyClicked.Raise(itemId); }

    Handle<LayoutElement> _carouselRoot;
    Handle<CarouselScrollView> _carousel;
    Handle<RectTransform> _carouselCards;
    Handle<RectTransform> _regularCards;
    Template<StoreOfferCardView> _cardTemplate;
    std::vector<Card> _cards;
    Task<> _carouselRemovals = ReadyTask();

    BOOST_DESCRIBE_CLASS(StoreOffersSectionView, (Component), (), (),
                         (_carouselRoot, _carousel, _carouselCards, _regularCards, _cardTemplate))
};

}  // namespace Kavo::Features::Store
