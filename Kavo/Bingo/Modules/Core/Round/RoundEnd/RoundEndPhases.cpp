/*
 * Carries out two steps of a round's end: one collects the results and sends the end request, the
 * other shows the summary and then runs what its subclass wants after the close. Each answers true
 * when it got through.
 */
#include "Kavo/Bingo/Modules/Core/Round/RoundEnd/RoundEndPhases.h"

#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"

namespace Kavo::Bingo::Round {

static const ClassLogger Log("RoundResultsEndPhase");

Task<bool> RoundResultsEndPhase::ExecuteAsync(CancellationToken) {
    RunReporting([this] { _stats->Publish(); });
    try {
        _results->CollectResults(_rewards->GetRewards(), _rewards->GetBingoRewards(), _rewards->GetGroupedRewards(),
                                 _roundDataService->RoundData()->RoundId, _rewards->GetTotalBingoCount());
    } catch (...) {
        LogTaskError(Log, std::current_exception());
        // Tells the counters that these rewards won't come. Otherwise they would wait for ever.
        namespace Ids = Features::SkuSystem::RewardIds;
        for (const auto* id :
             {Ids::RoundCompletionReward, Ids::RoomCompletionReward, Ids::RoomTargetCarryOverAnimation}) {
            _pending->ConfirmAll(std::string(id));
        }
        // No end request goes out on this path, as it is sent only for collected results.
        return ReadyTask(false);
    }
    _endRequest->Send();
    return ReadyTask(true);
}

Task<bool> RoundSummaryEndPhaseBase::ExecuteAsync(CancellationToken token) {
    co_await _results->ShowSummaryAsync(CreatePresentationOptions(), token);
    // Keeps the follow-up from running if the token was cancelled while the summary was shown.
    token.ThrowIfCancelled();
    co_await HandleCloseAsync(token);
    co_return true;
}

}  // namespace Kavo::Bingo::Round
