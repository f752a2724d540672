/*
 * Binds the balance, reward and widget services of the economy into one container, where the
 * services are singletons and so share one state, and then gives the listed items the storage
 * partitions that hold their balances.
 */
#include "Kavo/Features/SkuSystem/SkuSystemInstaller.h"

#include "Kavo/Features/SkuSystem/BalanceContext.h"
#include "Kavo/Features/SkuSystem/BalanceMovementTracker.h"
#include "Kavo/Features/SkuSystem/BalanceService.h"
#include "Kavo/Features/SkuSystem/PendingBalanceService.h"
#include "Kavo/Features/SkuSystem/RewardClaimService.h"
#include "Kavo/Features/SkuSystem/RewardsRegistry.h"
#include "Kavo/Features/SkuSystem/Widgets/BalancePanelWidgetController.h"
#include "Kavo/Features/SkuSystem/Widgets/BalancePanelWidgetView.h"
#include "Kavo/Features/SkuSystem/Widgets/SkuMultiplierColorsProvider.h"
#include "Kavo/Features/SkuSystem/Widgets/SkuWidgetsFactory.h"

namespace Kavo::Features::SkuSystem {

void SkuSystemInstaller::Install(ContainerBuilder& builder) {
    builder.Register<BalanceService>(Lifetime::Singleton).As<IBalanceService, IInitializable>();
    builder.Register<RewardClaimService>(Lifetime::Singleton).As<IRewardClaimService>();
    builder.Register<PendingBalanceService>(Lifetime::Singleton).As<IPendingBalanceService>();
    builder.Register<RewardsRegistry>(Lifetime::Singleton).As<IRewardsRegistry>();
    // The registry is bound under its own type, which is how a token is added at run time and
    // taken away again.
    builder.Register<SkuRegistry>(Lifetime::Singleton);
    RegisterViewController<BalancePanelWidgetController, BalancePanelWidgetView>(builder);
    builder.Register<SkuWidgetsFactory>(Lifetime::Singleton).As<ISkuWidgetsFactory>();
    builder.Register<SkuMultiplierColorsProvider>(Lifetime::Singleton).As<ISkuMultiplierColorsProvider>();
    builder.Register<BalanceContext>(Lifetime::Singleton).As<IBalanceContext>();
    // The tracker offers no interface of its own, only the one for being initialized.
    builder.Register<BalanceMovementTracker>(Lifetime::Singleton).As<IInitializable>();

    // The names of the partitions are stored data, so they must never change.
    SkuRegistry::RegisterIn(builder, SkuId::Coins, "wallet");
    // Stars live apart from the coins, so a new state for "wallet" leaves them alone.
    SkuRegistry::RegisterIn(builder, SkuId::Stars, "saga");
    // These items share one partition. An item that is registered nowhere, such as MomentumToken
    // before its event, has the balance 0, and increasing it throws.
    for (const auto skuId :
         {SkuId::FreeLastChanceCannon, SkuId::FreeLastChanceWildDaubs, SkuId::PowerUpSingleDaub,
          SkuId::PowerUpDoubleDaub, SkuId::PowerUpInstantBingo, SkuId::PowerUpCandy, SkuId::PowerUpBomb,
          SkuId::PowerUpGacha, SkuId::PowerUpCluster, SkuId::PowerUpCharacterCharge, SkuId::PowerUpSuperCharger}) {
        SkuRegistry::RegisterIn(builder, skuId, "bingo");
    }
}

}  // namespace Kavo::Features::SkuSystem
