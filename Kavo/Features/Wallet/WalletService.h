/*
 * Declares the service that hands out the starting balance, and the installer that registers it
 * together with the wallet cheats. The service has no work beyond Initialize; whether the balance
 * was given is kept in stored data and not in a member, so it outlasts the session.
 */
#pragma once

#include "Kavo/Core/DataProvider/IDataProvider.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IRewardClaimService.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"

namespace Kavo::Features::Wallet {

// Gives each new player something to begin with, once.
class WalletService final : public Object, public IInitializable {
public:
    WalletService(Ref<IDataProviderFactory> dataProviders, Ref<IKeyValueStorage> storage,
                  Ref<SkuSystem::IRewardsRegistry> rewards, Ref<SkuSystem::IRewardClaimService> rewardClaim,
                  Ref<SkuSystem::IBalanceContext> balanceContext)
        : _dataProviders(std::move(dataProviders)),
          _storage(std::move(storage)),
          _rewards(std::move(rewards)),
          _rewardClaim(std::move(rewardClaim)),
          _balanceContext(std::move(balanceContext)) {}

    void Initialize() override;

private:
    Ref<IDataProviderFactory> _dataProviders;
    // Used only for the transaction around the claim and the flag; the flag itself goes through
    // _dataProviders.
    Ref<IKeyValueStorage> _storage;
    Ref<SkuSystem::IRewardsRegistry> _rewards;
    Ref<SkuSystem::IRewardClaimService> _rewardClaim;
    Ref<SkuSystem::IBalanceContext> _balanceContext;
};

// Has to be installed after the SkuSystemInstaller.
struct WalletInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Features::Wallet
