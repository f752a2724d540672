/*
 * Builds one card per offer, in the carousel or in the regular list, and animates cards out when
 * their offers are gone. Taps on the cards are passed on with the item's id. Regular cards may
 * leave at the same time, while carousel removals form a chain of tasks, because each one changes
 * the indexes the next relies on.
 */
#include "Kavo/Features/Store/Views/StoreOffersSectionView.h"

#include "Kavo/Core/UI/Animation/LayoutItemRemovalTweens.h"

namespace Kavo::Features::Store {

COMPONENT(StoreOffersSectionView);

void StoreOffersSectionView::Setup(const std::vector<StoreOfferItemDataModel>& offers) {
    for (const auto& card : std::exchange(_cards, {})) {
        if (card.View) {
            Destroy(&card.View->Owner());
        }
    }
    _carouselRoot->Owner().SetActive(std::ranges::any_of(
        offers, [](const auto& offer) { return offer.LayoutType == StoreOfferLayoutType::Carousel; }));
    for (const auto& offer : offers) {
        const auto& container = offer.LayoutType == StoreOfferLayoutType::Carousel ? _carouselCards : _regularCards;
        auto card = Instantiate(_cardTemplate, &container->Owner());
        card->SetData(offer);
        _cards.push_back({card, card->BuyClicked.Subscribe(this, &StoreOffersSectionView::OnCardBuyClicked)});
    }
}

Handle<StoreOfferCardView> StoreOffersSectionView::FindCard(const std::string& itemId) const {
    const auto card =
        std::ranges::find_if(_cards, [&](const Card& each) { return each.View && each.View->ItemId() == itemId; });
    return card == _cards.end() ? nullptr : card->View;
}

Task<> StoreOffersSectionView::RemoveOfferAsync(std::string itemId) {
    const auto token = LifetimeToken();
    const auto card = FindCard(itemId);
    if (!card) {
        co_return;
    }
    // Forgotten before the first wait, so FindCard no longer returns it and a second call for the
    // same id ends at once.
    std::erase_if(_cards, [&](const Card& each) { return each.View == card; });
    if (card->Owner().Parent() == &_carouselCards->Owner()) {
        // The new task takes over the one before it and waits for it, which makes this the new end
        // of the chain.
        _carouselRemovals = RemoveFromCarouselAsync(std::move(_carouselRemovals), card, token);
        co_await _carouselRemovals;
        co_return;
    }
    co_await card->SwipeAwayAsync(token);
    co_await LayoutItemRemovalTweens::Collapse(card->Slot()).Done(token);
    Destroy(&card->Owner());
}

Task<> StoreOffersSectionView::RemoveFromCarouselAsync(Task<> previous, Handle<StoreOfferCardView> card,
                                                       CancellationToken token) {
    co_await Settled(std::move(previous));
    token.ThrowIfCancelled();
    // Count and indexes are read only now, after the earlier removal has changed them. The last
    // card takes the whole carousel with it.
    const auto count = static_cast<int>(_carouselCards->Owner().Children().size());
    if (count <= 1) {
        co_await card->SwipeAwayAsync(token);
        co_await LayoutItemRemovalTweens::Collapse(_carouselRoot).Done(token);
        _carouselRoot->Owner().SetActive(false);
        Destroy(&card->Owner());
        co_return;
    }
    const auto index = static_cast<int>(card->Owner().SiblingIndex());
    if (index == _carousel->ActiveIndex()) {
        co_await _carousel->ScrollToAsync(index + 1 < count ? index + 1 : index - 1, token);
    }
    const int active = _carousel->ActiveIndex();
    Destroy(&card->Owner());
    _carousel->Refresh();
    // Cards behind the removed one move up by one. Removing the active card 0 of 3 scrolls to 1,
    // which then becomes 0. Removing card 2 of 3 scrolls to 1, which stays 1.
    _carousel->SetActiveIndex(active > index ? active - 1 : active, false);
}

}  // namespace Kavo::Features::Store
