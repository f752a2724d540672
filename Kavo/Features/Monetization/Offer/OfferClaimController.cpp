/*
 * Handles the claim of an offer's entry, from the request to the recorded reward. ProcessAsync
 * admits one claim at a time for each entry and hands a request from RequestOf to the purchase
 * command, which pays with real money or from the balance. Both ways lead to Claim, which makes
 * the reward pending and records the entry in one transaction. When all is claimed, the offer is
 * asked to close.
 */
#include "Kavo/Features/Monetization/Offer/OfferClaimController.h"

namespace Kavo::Features::Monetization {

using Payments::BuyProductRequest;

static const ClassLogger Log("OfferClaimController");
static constexpr auto source = "Offers";

void OfferClaimController::Initialize() {
    _requested = _offer->ClaimRequested.Subscribe(this, &OfferClaimController::OnClaimRequested);
}

void OfferClaimController::Dispose() {
    // New requests are cut off first, then the running ones are cancelled.
    _requested.Reset();
    _lifetime.Cancel();
}

void OfferClaimController::OnClaimRequested(int entryId) {
    Forget(ProcessAsync(entryId, _lifetime.Token()), Log, _lifetime.Token());
}

Task<> OfferClaimController::ProcessAsync(int entryId, CancellationToken token) {
    const auto* entry = _offer->Event().Find(entryId);
    // The insertion has to be the last condition: if a later one failed, the entry would stay
    // marked and could not be claimed again. A second tap during a purchase ends here.
    if (_offer->IsOver() || !entry || entry->State != OfferEntryState::Claimable || !_claiming.insert(entryId).second) {
        co_return;
    }
    const Subscription end([this, entryId] { _claiming.erase(entryId); });
    const auto result = co_await _buyProduct->ExecuteAsync(RequestOf(*entry), std::move(token));
    if (result.IsSuccess()) {
        CloseIfComplete();
    }
}

BuyProductRequest OfferClaimController::RequestOf(const OfferEntry& entry) {
    const Localization::Entry title{"Monetization", "monetization.offer-reward-title"};
    const auto* cost = entry.PrimaryCost();
    const auto self = Self(this);
    auto request = [&] {
        // Other entries go through the balance. One without a SKU cost gets an empty price, for
        // which TrySpend takes nothing and succeeds, so free entries need no path of their own.
        if (cost && cost->Type == OvraCostOptionType::RealMoney) {
            const auto product = cost->RealMoneyCostObject.value_or(OvraRealMoneyCostObjectDataModel());
            return BuyProductRequest::ForMoney(
                {.ProductName = product.MobileProductName,
                 .PageId = product.ExternalPageId.value_or(""),
                 .Currency = Payments::CurrencyType::USD},
                title, [self, &entry](const auto&, std::int64_t ticket) {
                    // The player must not pay for nothing. If the offer names no rewards, the recovery hands out what
                    // the server says.
                    return entry.Rewards.empty() ? std::nullopt : self->Claim(entry, std::to_string(ticket));
                });
        }
        return BuyProductRequest::ForBalance(
            [self, price = cost && cost->Type == OvraCostOptionType::Sku ? PriceOf(*cost) : OrderedMap<SkuId, int>()] {
                return self->TrySpend(price);
            },
            title, [self, &entry] { return self->Claim(entry, SkuSystem::BalanceMovementConsts::SourceIdTbd); });
    }();
    request.FlyingSkuCancellationToken = _arguments->FlyingSkuCancellationToken;
    // Checked here as well as after the purchase, so a completed offer needn't stay open until the
    // whole command is done.
    request.BeforeClaim = [self] { self->CloseIfComplete(); };
    return request;
}

bool OfferClaimController::TrySpend(const OrderedMap<SkuId, int>& price) const {
    const auto isThere = [this](const auto& sku) { return _balances->EnsureEnoughBalance(sku.first, sku.second); };
    // All balances are checked before any is touched. For a price of 10 of one SKU and 5 of
    // another, lacking the second must not cost the player the first.
    if (!std::ranges::all_of(price, isThere)) {
        return false;
    }
    const auto context = _context->CreateContext(source, SkuSystem::BalanceMovementConsts::ActionPurchase,
                                                 SkuSystem::BalanceMovementConsts::SourceIdTbd);
    return std::ranges::all_of(price, [this](const auto& sku) { return _balances->TrySpend(sku.first, sku.second); });
}

std::optional<std::string> OfferClaimController::Claim(const OfferEntry& entry, const std::string& sourceId) const {
    // Keeps a repeated call from granting the entry twice.
    if (_offer->IsClaimed(entry)) {
        return std::nullopt;
    }
    const auto rewardId =
        Text::Format("{0}_{1}_{2}", SkuSystem::RewardIds::OvraOfferEntryReward, _offer->Event().EventId, entry.Id);
    // The content has to be stored under the id first, because the claim below passes just the id.
    _rewards->SetRewardContent(rewardId, {entry.Rewards, rewardId});
    // The pending reward and the record of the claim are committed together, so neither is kept
    // without the other.
    auto transaction = _storage->BeginTransaction("Purchase");
    {
        const auto context =
            _context->CreateContext(source, SkuSystem::BalanceMovementConsts::ActionPurchase, sourceId);
        _claims->ClaimAsPending(rewardId);
    }
    _record->Add(_offer->Event(), entry);
    // Has to follow the record, so that the entries' states take this claim into account.
    _offer->Reevaluate();
    transaction.Commit();
    return rewardId;
}

void OfferClaimController::CloseIfComplete() const {
    if (_offer->Event().IsComplete()) {
        _offer->CloseRequested.RaiseReporting();
    }
}

}  // namespace Kavo::Features::Monetization
