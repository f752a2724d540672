#pragma once

#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Features/Monetization/Offer/OfferClaims.h"
#include "Kavo/Features/Monetization/Offer/OfferEventContext.h"
#include "Kavo/Features/Payments/IBuyProductCommand.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IRewardClaimService.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"

namespace Kavo::Features::Monetization {

// Gives the player the entry that he taps in an open offer: takes the price, pays the rewards and remembers the claim,
// all or nothing. Closes the offer after its last entry.
class OfferClaimController final : public Object, public IInitializable {
public:
    OfferClaimController(Ref<OfferEventContext> offer, Ref<const OfferArguments> arguments, Ref<OfferClaims> record,
                         Ref<Payments::IBuyProductCommand> buyProduct, Ref<IKeyValueStorage> storage,
                         Ref<SkuSystem::IBalanceService> balances, Ref<SkuSystem::IRewardClaimService> claims,
                         Ref<SkuSystem::IRewardsRegistry> rewards, Ref<SkuSystem::IBalanceContext> context)
        : _offer(std::move(offer)),
          _arguments(std::move(arguments)),
          _record(std::move(record)),
          _buyProduct(std::move(buyProduct)),
          _storage(std::move(storage)),
          _balances(std::move(balances)),
          _claims(std::move(claims)),
          _rewards(std::move(rewards)),
          _context(std::move(context)) {}

    void Initialize() override;
    void Dispose() override;

private:
    void OnClaimRequested(int entryId);
    // Does nothing while the same entry is being claimed.
    Task<> ProcessAsync(int entryId, CancellationToken token);
    Payments::BuyProductRequest RequestOf(const OfferEntry& entry);
    bool TrySpend(const OrderedMap<SkuId, int>& price) const;
    // Pays the rewards and returns their id. Empty if the player has claimed the entry already.
    std::optional<std::string> Claim(const OfferEntry& entry, const std::string& sourceId) const;
    void CloseIfComplete() const;

    Ref<OfferEventContext> _offer;
    Ref<const OfferArguments> _arguments;
    Ref<OfferClaims> _record;
    Ref<Payments::IBuyProductCommand> _buyProduct;
    Ref<IKeyValueStorage> _storage;
    Ref<SkuSystem::IBalanceService> _balances;
    Ref<SkuSystem::IRewardClaimService> _claims;
    Ref<SkuSystem::IRewardsRegistry> _rewards;
    Ref<SkuSystem::IBalanceContext> _context;
    CancellationSource _lifetime;
    std::set<int> _claiming;
    Subscription _requested;
};

}  // namespace Kavo::Features::Monetization
