#pragma once

#include "Kavo/Core/SkuSystem/Dto/SkuCollectionDto.h"
#include "Kavo/Features/Room/Events/GlobalRoundEvents.h"
#include "Kavo/Features/Room/InRoundRewards.h"

namespace Kavo::Features::Room {

struct RoundSummaryPresentationOptions {
    bool ShouldShowBackground = true;
    bool ShouldShowTransitionOnClose = true;
    bool ShouldShowDaughter = true;
};

// Pays a round that is over, and shows the player what it brought. Each visit to the room has its own service.
class IRoundResultsService {
public:
    virtual ~IRoundResultsService() = default;
    virtual bool WasRoomCompleted() const = 0;
    // A round that brought nothing has no summary.
    virtual bool WasSummaryShown() const = 0;
    // Grants the round's rewards in one transaction, then completes the rooms that its points pay for. `rewards` is all
    // that the round brought; the other arguments tell where it came from.
    virtual void CollectResults(const SkuCollectionDto& rewards, const std::optional<SkuCollectionDto>& bingoRewards,
                                const std::vector<InRoundRewardGroup>& groupedRewards, const std::string& roundId,
                                int bingosInRound) = 0;
    virtual Task<> ShowSummaryAsync(RoundSummaryPresentationOptions options, CancellationToken token) = 0;
    virtual void CompleteWithoutResults(RoundExitReason exitReason) = 0;
};

}  // namespace Kavo::Features::Room
