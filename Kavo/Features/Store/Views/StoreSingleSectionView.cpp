/*
 * Shows one group of store items as cards. Setup drops the old cards, works out the coin piles for
 * the whole group at once, because a pile's size depends on the other items, and then makes a card
 * per item. A tap on a card's buy button passes through its subscription to OnCardBuyClicked and
 * on as CardBuyClicked. UpdatePrice finds its cards by item id, so it has an effect only after
 * Setup.
 */
#include "Kavo/Features/Store/Views/StoreSingleSectionView.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Features::Store {

COMPONENT(StoreSingleCardView);
COMPONENT(StoreSingleSectionView);

using SkuSystem::PileSize;

void StoreSingleCardView::OnCreated() {
    StoreCardView::OnCreated();
    _tooltipClicked = _tooltipButton->Clicked.Subscribe(this, &StoreSingleCardView::OnTooltipClicked);
}

void StoreSingleCardView::SetData(const StoreItemDataModel& item, PileSize coinPile) {
    if (coinPile != PileSize::Undefined) {
        _primeSkuView->SetPileSize(coinPile);
    }
    const auto powerUp = StoreCardFormat::FindPowerUp(item.Rewards);
    _hasPowerUps = powerUp != SkuId::Unknown;
    _tooltipButton->Owner().SetActive(_hasPowerUps);
    if (_hasPowerUps) {
        _tooltipText->Bind(StoreCardFormat::GetPowerUpDescription(powerUp));
    }
    ShowItem(item, item.Rewards);
    if (coinPile != PileSize::Undefined) {
        // Bigger piles have bigger pictures.
        _primeSkuView->SetNativeSize();
        _primeSkuView->IconRect()->SetLocalScale(CoinPileScale);
    }
    // A missing, zero or negative old price gives an empty text.
    const auto oldPrice = item.Cost.OldPriceValue.value_or(0);
    ShowOldPrice(oldPrice > 0 ? Text::From(oldPrice) : "");
}

void StoreSingleCardView::OnTooltipClicked() {
    _tooltip->Show();
}

std::vector<PileSize> CalculateCoinPileSizes(const std::vector<StoreItemDataModel>& items) {
    std::vector<int> amounts;
    for (const auto& item : items) {
        const auto coins = std::ranges::find(item.Rewards, SkuId::Coins, &SkuExtensions::GetSkuId);
        amounts.push_back(coins == item.Rewards.end() ? -1 : SkuExtensions::GetAmount(*coins));
    }
    const std::set<int> steps(amounts.begin(), amounts.end());
    std::vector<PileSize> sizes;
    for (const int amount : amounts) {
        // Counts the distinct amounts below this one and skips the -1 of items without coins, so
        // that it doesn't push the others up. Amounts of 500, none, 100 and 500 give the steps -1,
        // 100 and 500: 100 has none below and gets the value 1, both 500 have one below and get 2.
        // From the sixth distinct amount on, the value stays at 6.
        const auto smaller = std::ranges::count_if(steps, [&](int step) { return step >= 0 && step < amount; });
        sizes.push_back(amount < 0 ? PileSize::Undefined
                                   : static_cast<PileSize>(std::min(static_cast<int>(smaller), 5) + 1));
    }
    return sizes;
}

void StoreSingleSectionView::Setup(const StoreSinglesGroupDataModel& group) {
    // Empties _cards before the old cards are destroyed; their subscriptions end with the
    // temporary list after the loop.
    for (const auto& card : std::exchange(_cards, {})) {
        Destroy(&card.View->Owner());
    }
    StoreCardFormat::ApplyTitle(_titleText, group.TitleKey);
    const auto piles = CalculateCoinPileSizes(group.Items);
    for (std::size_t i = 0; i < group.Items.size(); i++) {
        auto card = Instantiate(_cardTemplate, &_cardsContainer->Owner());
        card->SetData(group.Items[i], piles[i]);
        _cards.push_back({card, card->BuyClicked.Subscribe(this, &StoreSingleSectionView::OnCardBuyClicked)});
    }
}

void StoreSingleSectionView::UpdatePrice(const std::string& itemId, const std::string& price) {
    for (const auto& card : _cards) {
        if (card.View->ItemId() == itemId) {
            card.View->SetPrice(price);
        }
    }
}

}  // namespace Kavo::Features::Store
