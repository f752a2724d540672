#pragma once

#include "Kavo/Core/SkuSystem/Dto/SkuCollectionDto.h"

namespace Kavo::Features::SkuSystem {

// Pays rewards:
//
//     auto transaction = _storage->BeginTransaction();
//     auto context = _balanceContext->CreateContext("Daily Rewards", BalanceMovementConsts::ActionClaimRewards, day);
//     _rewards->SetRewardContent(rewardId, reward);  // if it is worked out here
//     _rewardClaim->ClaimAsPending(rewardId);
//     transaction.Commit();
class IRewardClaimService {
public:
    virtual ~IRewardClaimService() = default;

    // Pays the reward in one transaction, which joins the open one. Throws an ArgumentError for an unknown id, before
    // anything is paid.
    virtual void Claim(const std::string& rewardId) = 0;
    // Pays a reward that the player shall see arrive: it is pending under its id until it has landed. If the
    // transaction is discarded, nothing is pending. Whoever shows the reward has to confirm what doesn't fly.
    virtual void ClaimAsPending(const std::string& rewardId) = 0;
    // Pays a reward as it is, without the registry. An item that can't be paid is reported, and the player gets the
    // others.
    virtual void Claim(const SkuCollectionDto& reward) = 0;
};

}  // namespace Kavo::Features::SkuSystem
