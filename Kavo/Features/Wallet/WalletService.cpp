/*
 * Gives a new player the starting balance once and registers the wallet's classes. Initialize
 * checks a stored flag and, if it isn't set, claims the table of amounts as a reward and sets the
 * flag within one storage transaction. Both steps have to stay between BeginTransaction and
 * Commit.
 */
#include "Kavo/Features/Wallet/WalletService.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Features/Wallet/Cheats/WalletCheats.h"

namespace Kavo::Features::Wallet {

using namespace SkuSystem;

namespace {

constexpr auto StateKey = "state";

// A fresh state says that nothing was given yet, so the default has to stay false.
struct WalletState {
    bool IsInitialBalanceSet = false;
    static constexpr auto JsonRules = Json::Stored(Json::SnakeCase);
};
BOOST_DESCRIBE_STRUCT(WalletState, (), (IsInitialBalanceSet))

const OrderedMap<SkuId, int>& InitialBalance() {
    // Built once, on first use. A changed amount reaches only players whose flag isn't set yet,
    // since the claim isn't repeated.
    static const OrderedMap<SkuId, int> balance{
        {SkuId::Coins, 20000},
        {SkuId::PowerUpSingleDaub, 600},
        {SkuId::PowerUpDoubleDaub, 400},
        {SkuId::PowerUpInstantBingo, 300},
        {SkuId::PowerUpCandy, 300},
        {SkuId::PowerUpBomb, 400},
        {SkuId::PowerUpGacha, 600},
        {SkuId::PowerUpCluster, 300},
        {SkuId::PowerUpCharacterCharge, 600},
        {SkuId::PowerUpSuperCharger, 400},
    };
    return balance;
}

}  // namespace

void WalletService::Initialize() {
    auto wallet = _dataProviders->GetDataProvider("wallet");
    if (wallet->Get<WalletState>(StateKey).IsInitialBalanceSet) {
        return;
    }
    // Everything is stored together: if the game were killed in between, the player would get the balance twice.
    auto transaction = _storage->BeginTransaction(BalanceMovementConsts::ActionClaimRewards);
    auto context = _balanceContext->CreateContext("Starting Balance", BalanceMovementConsts::ActionClaimRewards,
                                                  BalanceMovementConsts::SourceIdTbd);
    // The content has to be registered before the claim, which names the reward only by its id.
    _rewards->SetRewardContent(RewardIds::InitialBalanceReward,
                               SkuExtensions::ToCollection(InitialBalance(), RewardIds::InitialBalanceReward));
    _rewardClaim->Claim(RewardIds::InitialBalanceReward);
    wallet->Set(StateKey, WalletState{.IsInitialBalanceSet = true});
    transaction.Commit();
}

void WalletInstaller::Install(ContainerBuilder& builder) {
    builder.Register<WalletService>(Lifetime::Singleton).As<IInitializable>();
    RegisterCheatsTab<WalletCheats>(builder);
}

}  // namespace Kavo::Features::Wallet
