/*
 * Pays out a finished round and remembers it for the summary. CollectResults comes first: it
 * credits the rewards and fills _results, so the balances are right whether or not a popup
 * follows. ShowSummaryAsync then shows what was remembered and ends the round, while
 * CompleteWithoutResults ends it with the caller's reason. The two flags tell other code how the
 * last round went.
 */
#pragma once

#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Features/Lobby/LobbyGate.h"
#include "Kavo/Features/Quest/QuestProgressManager.h"
#include "Kavo/Features/Room/IRoundResultsService.h"
#include "Kavo/Features/Room/IRoundRewardsProvider.h"
#include "Kavo/Features/Room/RoomTargetService.h"
#include "Kavo/Features/RoundModes/IRoundModesService.h"

namespace Kavo::Features::Room {

class RoundResultsService final : public Object, public IRoundResultsService {
public:
    RoundResultsService(Ref<RoundModes::IRoundModesService> modes, Ref<IRoomProgressService> progress,
                        Ref<IRoomConfigsService> configs, Ref<RoomTargetService> roomTargets,
                        std::vector<Ref<IRoundRewardsProvider>> rewardsProviders,
                        Ref<SkuSystem::IBalanceService> balances, Ref<SkuSystem::IBalanceContext> balanceContext,
                        Ref<SkuSystem::IRewardsRegistry> rewards, Ref<SkuSystem::IPendingBalanceService> pending,
                        Ref<SkuSystem::IRewardClaimService> rewardClaim, Ref<IKeyValueStorage> storage,
                        Ref<Lobby::ILobbyGate> lobbyGate, Ref<IShowPopupControllerCommand> showPopup,
                        Ref<IEventBus> events, Optional<Quest::IQuestProgressManager> quests)
        : _modes(std::move(modes)),
          _progress(std::move(progress)),
          _configs(std::move(configs)),
          _roomTargets(std::move(roomTargets)),
          _rewardsProviders(std::move(rewardsProviders)),
          _balances(std::move(balances)),
          _balanceContext(std::move(balanceContext)),
          _rewards(std::move(rewards)),
          _pending(std::move(pending)),
          _rewardClaim(std::move(rewardClaim)),
          _storage(std::move(storage)),
          _lobbyGate(std::move(lobbyGate)),
          _showPopup(std::move(showPopup)),
          _events(std::move(events)),
          _quests(std::move(quests)) {}

    // Already settled by CollectResults, before a summary is shown.
    bool WasRoomCompleted() const override { return _wasRoomCompleted; }
    // Stays false if there was nothing to show or the popup failed.
    bool WasSummaryShown() const override { return _wasSummaryShown; }
    // bingoRewards and groupedRewards are shares of rewards, not extras: 35 coins with 20 from
    // bingos and 10 from a gacha pay 35 times the multiplier, not 65 times.
    void CollectResults(const SkuCollectionDto& rewards, const std::optional<SkuCollectionDto>& bingoRewards,
                        const std::vector<InRoundRewardGroup>& groupedRewards, const std::string& roundId,
                        int bingosInRound) override;
    // Ends the round as Finished also when the popup fails or there is nothing to show, and a
    // failure still reaches the caller. A token that is cancelled beforehand gives a cancelled
    // task and no ending, so the caller then has to call CompleteWithoutResults.
    Task<> ShowSummaryAsync(RoundSummaryPresentationOptions options, CancellationToken token) override;
    void CompleteWithoutResults(RoundExitReason exitReason) override;

private:
    using Multipliers = OrderedMap<SkuId, int>;

    // What the summary shows of the last round.
    struct CollectedResults {
        SkuCollectionDto Rewards;  // before the multipliers
        Room::RoomsCompletionResult RoomsCompletionResult;
        int ModeId = 0;
        Multipliers RewardsMultipliers;
        int StartRoomTargetProgress = 0;
        int StartRoomTarget = 0;
        int RoomNumber = 0;
        int BingosInRound = 0;
    };

    // A provider's multiplier takes the place of the mode's: coins at 5 from the mode and 2 from a
    // provider are paid twice. A provider that throws is logged and passed over.
    Multipliers GetMultipliers(int modeId) const;
    // The rewards times their multipliers, with the id of the round's reward.
    SkuCollectionDto Multiplied(SkuCollectionDto rewards, const Multipliers& multipliers) const;
    // Claims bingos, groups and the rest apart, so that each is reported under its own source.
    // With a multiplier of 2, 35 coins with 20 from bingos and 10 from a group become 40, 20 and
    // 10.
    void Claim(const SkuCollectionDto& rewards, const std::optional<SkuCollectionDto>& bingoRewards,
               const std::vector<InRoundRewardGroup>& groupedRewards, const std::string& roundId,
               const Multipliers& multipliers);
    // False if there is nothing to show.
    Task<bool> TryShowSummaryAsync(RoundSummaryPresentationOptions options, CancellationToken token);
    void Close(RoundExitReason reason);

    Ref<RoundModes::IRoundModesService> _modes;
    Ref<IRoomProgressService> _progress;
    Ref<IRoomConfigsService> _configs;
    Ref<RoomTargetService> _roomTargets;
    std::vector<Ref<IRoundRewardsProvider>> _rewardsProviders;
    Ref<SkuSystem::IBalanceService> _balances;
    Ref<SkuSystem::IBalanceContext> _balanceContext;
    Ref<SkuSystem::IRewardsRegistry> _rewards;
    Ref<SkuSystem::IPendingBalanceService> _pending;
    Ref<SkuSystem::IRewardClaimService> _rewardClaim;
    Ref<IKeyValueStorage> _storage;
    Ref<Lobby::ILobbyGate> _lobbyGate;
    Ref<IShowPopupControllerCommand> _showPopup;
    Ref<IEventBus> _events;
    Optional<Quest::IQuestProgressManager> _quests;
    std::optional<CollectedResults> _results;
    bool _wasRoomCompleted = false;
    bool _wasSummaryShown = false;
};

}  // namespace Kavo::Features::Room
