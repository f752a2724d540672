/*
 * Declares steps of a round's end, which have a place given by Order and a task that answers
 * whether they got through. The results phase draws on the round's rewards and data, collects the
 * results and then sends the end request. The summary base fixes the sequence of showing and
 * closing, while its subclasses supply the look and what follows.
 */
#pragma once

#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundEndPhase.h"
#include "Kavo/Bingo/Modules/Core/Round/Data/RoundReports.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"

namespace Kavo::Bingo::Round {

// Pays the round. If that fails, the player leaves without results, and no counter waits for rewards any more.
class RoundResultsEndPhase final : public Object, public Room::IRoundEndPhase {
public:
    RoundResultsEndPhase(Ref<RoundStatsPublisher> stats, Ref<Features::Room::IRoundResultsService> results,
                         Ref<IRoundRewardsService> rewards, Ref<IRoundDataService> roundDataService,
                         Ref<RoundEndRequestSender> endRequest,
                         Ref<Features::SkuSystem::IPendingBalanceService> pending)
        : _stats(std::move(stats)),
          _results(std::move(results)),
          _rewards(std::move(rewards)),
          _roundDataService(std::move(roundDataService)),
          _endRequest(std::move(endRequest)),
          _pending(std::move(pending)) {}
    int Order() const override { return Room::RoundEndPhaseOrder::RoundResults; }
    Task<bool> ExecuteAsync(CancellationToken token) override;

private:
    Ref<RoundStatsPublisher> _stats;
    Ref<Features::Room::IRoundResultsService> _results;
    Ref<IRoundRewardsService> _rewards;
    Ref<IRoundDataService> _roundDataService;
    Ref<RoundEndRequestSender> _endRequest;
    // Used only when collecting the results throws.
    Ref<Features::SkuSystem::IPendingBalanceService> _pending;
};

// Shows what the round brought. Kinds of rounds differ in how the summary looks, and in what follows it.
class RoundSummaryEndPhaseBase : public Object, public Room::IRoundEndPhase {
public:
    int Order() const override { return Room::RoundEndPhaseOrder::RoundSummary; }
    Task<bool> ExecuteAsync(CancellationToken token) override;

protected:
    explicit RoundSummaryEndPhaseBase(Ref<Features::Room::IRoundResultsService> results)
        : _results(std::move(results)) {}
    // Asked anew at each ExecuteAsync, before the summary is shown.
    virtual Features::Room::RoundSummaryPresentationOptions CreatePresentationOptions() const = 0;
    // Awaited after the summary is done and the token has proved uncancelled, so the phase lasts
    // until this task is done too.
    virtual Task<> HandleCloseAsync(CancellationToken token) = 0;

private:
    Ref<Features::Room::IRoundResultsService> _results;
};

// The plain kind: default options and nothing to do after the close, so the phase ends with the
// summary.
class RoundSummaryEndPhase final : public RoundSummaryEndPhaseBase {
public:
    explicit RoundSummaryEndPhase(Ref<Features::Room::IRoundResultsService> results)
        : RoundSummaryEndPhaseBase(std::move(results)) {}

private:
    Features::Room::RoundSummaryPresentationOptions CreatePresentationOptions() const override { return {}; }
    // Returns a finished task, so the base goes on without a wait.
    Task<> HandleCloseAsync(CancellationToken) override { return ReadyTask(); }
};

}  // namespace Kavo::Bingo::Round
