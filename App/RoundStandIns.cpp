#include "App/RoundStandIns.h"

#include "Kavo/Bingo/Modules/Core/Round/Data/RoundReports.h"
#include "Kavo/Bingo/Modules/Core/Round/Data/StartRoundService.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Features/Room/IRoomProgressService.h"
#include "Kavo/Features/Room/IRoomTargetCarryOverService.h"
#include "Kavo/Features/Room/RoomConfigLoadService.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IRewardClaimService.h"

namespace App {

using namespace Kavo::Bingo;
using namespace Kavo::Features;

namespace {

class NoServerRounds final : public Object,
                             public Features::Room::IRemoteRoomConfigsDataService,
                             public Round::IRemoteRoundDataService,
                             public Round::IRoundEndReceiver,
                             public Features::Room::IRoomTargetCarryOverService {
public:
    Task<std::optional<RoomProgression::RoomDataModel>> LoadConfigAsync(int, CancellationToken) override {
        return ReadyTask(std::optional<RoomProgression::RoomDataModel>());
    }
    Task<Ref<Round::StartRoundDataModel>> LoadAsync(std::string, int, int, CancellationToken) override {
        throw NotSupportedError("The server deals no rounds yet.");
    }
    Task<> EndRoundAsync(std::string, Round::EndRoundRequest) override { return ReadyTask(); }
    int GetCarryOverAmount(int, int) const override { return 0; }
    void UpdateCarryOverAmount(int, int, int) override {}
    void SetPendingCarryOver(int, int) override {}
    void ResolvePendingCarryOver(int, int) override {}
};

// Pays the round, and says no word about it.
class SilentRoundResults final : public Object, public Features::Room::IRoundResultsService {
public:
    SilentRoundResults(Ref<IKeyValueStorage> storage, Ref<SkuSystem::IBalanceContext> balanceContext,
                       Ref<SkuSystem::IRewardClaimService> rewardClaim,
                       Ref<Features::Room::IRoomProgressService> progress, Ref<RoundModes::IRoundModesService> modes,
                       Ref<IEventBus> events)
        : _storage(std::move(storage)),
          _balanceContext(std::move(balanceContext)),
          _rewardClaim(std::move(rewardClaim)),
          _progress(std::move(progress)),
          _modes(std::move(modes)),
          _events(std::move(events)) {}

    bool WasRoomCompleted() const override { return false; }
    bool WasSummaryShown() const override { return false; }
    void CollectResults(const SkuCollectionDto& rewards, const std::optional<SkuCollectionDto>&,
                        const std::vector<Features::Room::InRoundRewardGroup>&, const std::string& roundId,
                        int) override {
        auto transaction = _storage->BeginTransaction(SkuSystem::BalanceMovementConsts::ActionClaimRewards,
                                                      _progress->CurrentRoundTransaction());
        auto context =
            _balanceContext->CreateContext("Round", SkuSystem::BalanceMovementConsts::ActionClaimRewards, roundId);
        _rewardClaim->Claim(rewards);
        transaction.Commit();
    }
    Task<> ShowSummaryAsync(Features::Room::RoundSummaryPresentationOptions, CancellationToken) override {
        CompleteWithoutResults(Features::Room::RoundExitReason::Finished);
        return ReadyTask();
    }
    void CompleteWithoutResults(Features::Room::RoundExitReason exitReason) override {
        _progress->ResetCurrentProgressInRound();
        _modes->ResetSelectedMode();
        _events->Publish(Features::Room::GlobalRoundCompletedEvent{exitReason});
    }

private:
    Ref<IKeyValueStorage> _storage;
    Ref<SkuSystem::IBalanceContext> _balanceContext;
    Ref<SkuSystem::IRewardClaimService> _rewardClaim;
    Ref<Features::Room::IRoomProgressService> _progress;
    Ref<RoundModes::IRoundModesService> _modes;
    Ref<IEventBus> _events;
};

}  // namespace

void RoundStandInsInstaller::Install(ContainerBuilder& builder) {
    builder.Register<NoServerRounds>(Lifetime::Singleton)
        .As<Features::Room::IRemoteRoomConfigsDataService, Round::IRemoteRoundDataService, Round::IRoundEndReceiver,
            Features::Room::IRoomTargetCarryOverService>();
    builder.Register<SilentRoundResults>(Lifetime::Scoped).As<Features::Room::IRoundResultsService>();
}

}  // namespace App
