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

    // In one transaction, which joins the open one. Throws an ArgumentError for an unknown id, before anything is paid.
    virtual void Claim(const std::string& rewardId) = 0;
    // The same for what shall be seen to arrive: it is pending under its id until it has flown there. If the
    // transaction is discarded, nothing is. Whoever shows it confirms what doesn't fly.
    virtual void ClaimAsPending(const std::string& rewardId) = 0;
    // As it is. An item that can't be paid is reported, and the player gets the others.
    virtual void Claim(const SkuCollectionDto& reward) = 0;
};

}  // namespace Kavo::Features::SkuSystem
