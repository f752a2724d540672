/*
 * Declares the handler for the wallet tab of the cheats. BuildContent creates the controls, whose
 * clicks go through ApplyOffset, SetBalance or Claim to the balance and reward services, and
 * OnBalanceChanged brings the result back into the fields. The fields and the subscription are
 * dropped when the tab is deactivated.
 */
#pragma once

#include "Kavo/Core/CheatSystem/BaseCheatsTabHandler.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Kavo/Features/SkuSystem/IRewardClaimService.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"
#include "Kavo/Features/SkuSystem/SkuRegistry.h"

namespace Kavo::Features::Wallet {

// Gives, takes and sets what the player has.
class WalletCheats final : public BaseCheatsTabHandler {
public:
    // How many of a power-up one click adds; it is also part of the button labels and of the
    // reward ids.
    static constexpr int PowerUpAmount = 10;

    WalletCheats(Ref<ICheatsTabRegistry> registry, Lazy<SkuSystem::IRewardsRegistry> rewards,
                 Lazy<SkuSystem::IBalanceService> balances, Lazy<SkuSystem::IRewardClaimService> rewardClaim,
                 Lazy<SkuSystem::SkuRegistry> skus, Lazy<SkuSystem::IBalanceContext> balanceContext)
        : BaseCheatsTabHandler(std::move(registry)),
          _rewards(std::move(rewards)),
          _balances(std::move(balances)),
          _rewardClaim(std::move(rewardClaim)),
          _skus(std::move(skus)),
          _balanceContext(std::move(balanceContext)) {}

    void Activate(SceneObject& content) override;
    void Deactivate() override;

private:
    using Offsets = std::vector<std::pair<const char*, int>>;

    std::string TabId() const override { return "Wallet"; }
    int TabPriority() const override { return 8; }
    void BuildContent() override;
    void BuildSkuSection(const std::string& header, SkuId sku, const Offsets& offsets, const std::string& setLabel);
    void BuildPowerUpsSection();

    void ApplyOffset(SkuId sku, int offset);
    void SetBalance(SkuId sku, int amount);
    void Claim(const std::string& rewardId, SkuCollectionDto reward);
    void OnBalanceChanged(SkuId sku, int before, int now);

    Lazy<SkuSystem::IRewardsRegistry> _rewards;
    Lazy<SkuSystem::IBalanceService> _balances;
    Lazy<SkuSystem::IRewardClaimService> _rewardClaim;
    Lazy<SkuSystem::SkuRegistry> _skus;
    Lazy<SkuSystem::IBalanceContext> _balanceContext;
    // The number field of each section, by its SKU; a SKU that isn't registered has no entry.
    std::map<SkuId, Handle<TextInput>> _fields;
    // Set in Activate and reset in Deactivate, so an inactive tab doesn't follow the balances.
    Subscription _balanceChanged;
};

}  // namespace Kavo::Features::Wallet
