/*
 * Sells what the active configuration offers and keeps count of what was bought. A purchase is
 * checked first, then turned into a request whose callbacks pay and grant, and the payment command
 * decides when to call them. Coin and money purchases both end in Grant, which counts the item,
 * claims its rewards and only then tells the listeners. Purchases recovered later come in through
 * OnPurchaseRecovered instead, where only the count and the event are left to do. The rest decides
 * whether the power-up panel shows.
 */
#include "Kavo/Features/Store/Service/StoreService.h"

#include "Base/Guid.h"
#include "Base/ParseNumber.h"

namespace Kavo::Features::Store {

using Payments::BuyProductRequest;
using Payments::BuyProductResult;
using Payments::BuyProductStatus;

static constexpr auto source = "Store";

// Fractions of a coin are not charged.
static int CoinsOf(const StoreCostDataModel& cost) {
    // Truncates before converting, as rounding alone would charge 100 coins for a price of 99.9
    // instead of 99.
    return RoundToInt(std::trunc(cost.PriceValue));
}

static std::int64_t PageAttributeIdOf(const StoreCostDataModel& cost) {
    const auto text = cost.PageAttributeId.value_or("");
    const auto id = ParseNumber<std::int64_t>(text);
    // A missing id arrives here as empty text. It must not reach the payment as some default
    // number, so anything that doesn't parse throws.
    if (!id) {
        throw ArgumentError("pageAttributeId", "'" + text + "' is no page attribute id.");
    }
    return *id;
}

Ref<const StoreClientConfigurationDataModel> StoreService::Config() const {
    const auto entry = _config->GetActiveEntry();
    return entry ? entry->Data : nullptr;
}

int StoreService::GetPurchaseCount(const std::string& itemId) const {
    const auto& counts = _state->Data()->PurchaseCountByItemId;
    const auto count = counts.find(itemId);
    return count == counts.end() ? 0 : count->second;
}

int StoreService::SpendableCoins() const {
    return _balances->GetBalance(SkuId::Coins) - _pending->GetPendingAmount(SkuId::Coins);
}

const StoreItemDataModel* StoreService::FindAvailable(const StoreClientConfigurationDataModel& config,
                                                      const std::string& itemId) const {
    if (!config.Sections) {
        return nullptr;
    }
    const auto& offers = config.Sections->Offers;
    if (const auto offer = std::ranges::find(offers, itemId, &StoreItemDataModel::Id); offer != offers.end()) {
        // Without a MaxPurchaseAmount there is no limit. With a limit of 1, the first purchase
        // makes the count 1, and 1 >= 1 ends the sale. A sold-out offer gives null at once, even
        // if a single has the same id; singles have no limit here.
        const bool isSoldOut = offer->MaxPurchaseAmount && GetPurchaseCount(itemId) >= *offer->MaxPurchaseAmount;
        return isSoldOut ? nullptr : &*offer;
    }
    for (const auto& group : config.Sections->Singles) {
        if (const auto item = std::ranges::find(group.Items, itemId, &StoreItemDataModel::Id);
            item != group.Items.end()) {
            return &*item;
        }
    }
    return nullptr;
}

Task<BuyProductResult> StoreService::PurchaseAsync(std::string itemId, CancellationToken token) {
    // Must stay a local of this coroutine: item points into the configuration, and this reference
    // keeps that alive if a new one arrives during the purchase.
    const auto config = Config();
    const auto* item = config && !_isPurchaseInProgress ? FindAvailable(*config, itemId) : nullptr;
    if (!item || (item->Cost.Type == StoreCostType::Coins && SpendableCoins() < CoinsOf(item->Cost))) {
        co_return BuyProductResult{BuyProductStatus::Refused, {}};
    }
    // There is no co_await between the check above and this line, so a second tap can't slip in
    // between. The subscription clears the flag however the coroutine ends, also when RequestOf
    // throws for a bad page attribute id.
    _isPurchaseInProgress = true;
    const Subscription end([this] { _isPurchaseInProgress = false; });
    co_return co_await _buyProduct->ExecuteAsync(RequestOf(*item), std::move(token));
}

BuyProductRequest StoreService::RequestOf(const StoreItemDataModel& item) {
    const Localization::Entry title{"Monetization", "monetization.offer-reward-title"};
    const auto self = Self(this);
    if (item.Cost.Type == StoreCostType::Coins) {
        return BuyProductRequest::ForBalance(
            [self, price = CoinsOf(item.Cost)] { return self->TrySpendCoins(price); }, title,
            [self, id = item.Id, rewards = item.Rewards] {
                return self->Grant(id, rewards, SkuSystem::BalanceMovementConsts::SourceIdTbd);
            });
    }
    // The rewards for money come with the callback and not from the item, and the ticket becomes
    // the source id of the balance movement.
    return BuyProductRequest::ForMoney({.ProductName = item.Cost.ProductName.value_or(""),
                                        .PageAttributeId = PageAttributeIdOf(item.Cost),
                                        .Currency = Payments::CurrencyType::USD},
                                       title, [self, id = item.Id](const auto& rewards, std::int64_t ticket) {
                                           return self->Grant(id, rewards, std::to_string(ticket));
                                       });
}

bool StoreService::TrySpendCoins(int price) const {
    const auto context = _context->CreateContext(source, SkuSystem::BalanceMovementConsts::ActionPurchase,
                                                 SkuSystem::BalanceMovementConsts::SourceIdTbd);
    return _balances->TrySpend(SkuId::Coins, price);
}

void StoreService::Count(const std::string& itemId) {
    _state->Data()->PurchaseCountByItemId[itemId]++;
    _state->Save();
}

// Purchases that are recovered later count for an offer's limit, too.
void StoreService::OnPurchaseRecovered(const std::string& productName, std::int64_t) {
    // Only the product name is known here, so the offer is looked up by it, and the first match
    // counts. Coin offers without a product name never match. Singles are left out, as they have
    // no limit to count for.
    const auto config = Config();
    if (!config || !config->Sections) {
        return;
    }
    const auto& offers = config->Sections->Offers;
    const auto offer =
        std::ranges::find_if(offers, [&](const auto& each) { return each.Cost.ProductName == productName; });
    if (offer != offers.end()) {
        Count(offer->Id);
        _itemPurchased.RaiseReporting(offer->Id);
    }
}

std::optional<std::string> StoreService::Grant(const std::string& itemId, const std::vector<SkuItemDataModel>& skus,
                                               const std::string& sourceId) {
    if (skus.empty()) {
        // Refuses a purchase that brings nothing. If it was paid with money, the recovery delivers it again, and waits
        // until the server says what it brings.
        return std::nullopt;
    }
    // Counts before the event is raised, so that listeners asking for the purchase count already
    // get the new one.
    Count(itemId);
    // The fresh Guid gives each purchase a reward id of its own; otherwise buying the same item
    // twice would claim the same id twice.
    const auto rewardId =
        Text::Format("{0}_{1}_{2}", SkuSystem::RewardIds::StoreItemReward, itemId, Guid::New().Digits());
    // The content has to be registered under the id before the claim below can refer to it.
    _rewards->SetRewardContent(rewardId, {skus, rewardId});
    {
        const auto context =
            _context->CreateContext(source, SkuSystem::BalanceMovementConsts::ActionPurchase, sourceId);
        _claims->ClaimAsPending(rewardId);
    }
    _itemPurchased.RaiseReporting(itemId);
    return rewardId;
}

void StoreService::InvokePowerUpOffersVisibilityChanged(bool isVisible) {
    // Remembered in manual mode too, so that a reset can return to what the cards want now, not to
    // what they wanted before the player stepped in.
    _isAutoPowerUpItemsVisible = isVisible;
    if (!_isPowerUpItemsManual) {
        ShowPowerUpItems(isVisible);
    }
}

void StoreService::TogglePowerUpItemsManually() {
    _isPowerUpItemsManual = true;
    ShowPowerUpItems(!_isPowerUpItemsVisible);
}

void StoreService::ResetPowerUpItemsManualMode() {
    _isPowerUpItemsManual = false;
    ShowPowerUpItems(_isAutoPowerUpItemsVisible);
}

void StoreService::ShowPowerUpItems(bool isVisible) {
    // The field has its new value before the event goes out, and asking for the state that is
    // already there raises nothing.
    if (std::exchange(_isPowerUpItemsVisible, isVisible) != isVisible) {
        _powerUpItemsVisibilityChanged.RaiseReporting(isVisible);
    }
}

}  // namespace Kavo::Features::Store
