#include "Kavo/Bingo/Modules/Core/Round/BingoRoundModuleController.h"

#include "Base/Http.h"
#include "Kavo/Bingo/Modules/Core/Round/Start/RoundStartFlowHelper.h"
#include "Kavo/Core/Navigation/TransitionAnimations.h"
#include "Kavo/Core/UI/Construct/ScreenConstructAnimator.h"
#include "Kavo/Features/Room/Events/GlobalRoundEvents.h"

namespace Kavo::Bingo::Round {

static const ClassLogger Log("BingoRoundModuleController");

void BingoRoundModuleController::OnStop() {
    _pauses->EndTracking();
    _completion->Stop();
    _timer->Stop();
    _rewards->Stop();
    Room::ModuleControllerBase::OnStop();
}

Task<> BingoRoundModuleController::FlowAsync(CancellationToken token) {
    auto loading = co_await Settled(LoadRoundAsync(token));
    token.ThrowIfCancelled();
    if (!loading.IsCompleted()) {
        ErrorHandler::Report(Errors::Bingo::Round::RoundDataLoadFailedError,
                             "Failed to load round data. Returning to lobby.", loading.Error());
        const bool wasAnswered = !As<NoResponseError>(loading.Error()) && !As<TimeoutError>(loading.Error());
        _exitService->RequestExit(wasAnswered ? Room::RoundExitReason::Error : Room::RoundExitReason::ConnectionLost);
        co_return;
    }
    Ref<const StartRoundDataModel> round = loading.Value();
    _pauses->BeginTracking();
    co_await BuildCardsAsync(round, token);
    if (!RecordAndCharge(round->RoundId)) {
        Log->Warn("The player can't pay for the round.");
        _exitService->RequestExit(Room::RoundExitReason::Error);
        co_return;
    }
    co_await PrepareAsync(round->StartRoundTs, token);
    co_await RunPreRoundTasksAsync(token);
    // This controller still runs if the player has left during the countdown, but then the round mustn't start.
    if (!_exitService->WaitForExitAsync(token).IsFinished()) {
        StartRound(*round);
    }
}

Task<Ref<StartRoundDataModel>> BingoRoundModuleController::LoadRoundAsync(CancellationToken token) {
    int room = _progress->RoundRoomNumber();
    auto result = co_await _configs->EnsureConfigLoadedAsync(room, token);
    token.ThrowIfCancelled();
    if (result != Features::Room::RoomConfigEnsureResult::Loaded) {
        throw InvalidOperationError(Text::Format("Room {0} configuration is not loaded.", room));
    }
    auto round = co_await _startRound->StartAsync(room, _configs->GetConfig(room)->RoomId, _startData->CardCount,
                                                  _progress->CurrentActiveModeId(), token);
    if (!round) {
        throw InvalidOperationError("Round data loading returned no data.");
    }
    co_return round;
}

Task<> BingoRoundModuleController::BuildCardsAsync(Ref<const StartRoundDataModel> round, CancellationToken token) {
    _startFlow->SetIsFastStart(RoundStartFlowHelper::IsFastStart(
        RoundStartFlowHelper::GetTimeBeforeRoundStartSeconds(round->StartRoundTs, _clock->UtcNow())));
    auto ready = WaitForNext<Room::CardsReadyEvent>(*_roomEventBus, nullptr, token);
    _roomEventBus->Publish(Room::RoundDataLoadedEvent{std::move(round)});
    // If the cards can't be built, the player leaves the room, and this wait is cancelled.
    _cards = (co_await std::move(ready)).Cards;
}

bool BingoRoundModuleController::RecordAndCharge(const std::string& roundId) {
    {
        namespace Movement = Features::SkuSystem::BalanceMovementConsts;
        auto transaction = _storage->BeginTransaction(Movement::ActionBuyItem);
        _progress->RecordRoundStarted();
        if (_startData->ShouldBePaid) {
            auto context = _balanceContext->CreateContext("Round", Movement::ActionBuyItem, roundId);
            _paid = _cost->GetCost(_startData->ModeIndex);
            if (!_cost->TrySpend(_startData->ModeIndex)) {
                return false;
            }
        }
        transaction.Commit();
    }
    // What the round changes later on names this transaction as its cause.
    if (auto transactions = _storage->GetTransactions("room"); !transactions.empty()) {
        const auto& last = transactions.back();
        _progress->SetCurrentRoundTransaction(
            TransactionReference{.FeatureId = "room", .TransactionId = last.Id, .SubPartitionId = last.SubPartition});
    }
    // The player has paid, so he gets his round even if a listener fails.
    RunReporting([this] { _events->Publish(Features::Room::GlobalRoundPaidEvent{}); });
    return true;
}

Task<> BingoRoundModuleController::PrepareAsync(std::int64_t startRoundTs, CancellationToken token) {
    if (_startFlow->IsFastStart()) {
        ShowRoom(false, token);
    }
    float delay = RoundStartFlowHelper::GetDelaySeconds(startRoundTs, _clock->UtcNow());
    if (_startFlow->ShouldWaitForJoin && delay > 0) {
        co_await Delay(delay, token);
    }
    // The player has paid, so he gets his round even if one of the steps from here on fails.
    co_await TryAsync(ExecuteAndWaitResultAsync<RoundIntroController>(token), Log, token);
    co_await TryAsync(HideTransitionAsync(token), Log, token);
    if (!_startFlow->IsFastStart()) {
        ShowRoom(true, token);
    }
}

Task<> BingoRoundModuleController::HideTransitionAsync(CancellationToken token) {
    co_await _animations->AnimateAsync(TransitionHideAnimation{}, std::move(token));
}

void BingoRoundModuleController::ShowRoom(bool animate, CancellationToken token) {
    RunReporting([&] {
        auto layout = _roomLayoutView->ScreenConstructAnimator();
        if (animate) {
            Forget(layout->PlayConstructAsync(token), Log, token);
        } else {
            layout->SnapToConstructedState();
        }
    });
    RunReporting([&] { Forget(_cardsAnimator->Animator->ShowAsync(animate, token), Log, token); });
}

Task<> BingoRoundModuleController::RunPreRoundTasksAsync(CancellationToken token) {
    std::vector<Task<>> running;
    for (const auto& task : _preRoundTasks) {
        RunReporting(
            [&] { running.push_back(TryAsync(task->RunPreRoundAsync({_pauses->PauseSeconds()}, token), Log, token)); });
    }
    co_await WhenAll(std::move(running));
}

void BingoRoundModuleController::StartRound(const StartRoundDataModel& round) {
    _pauses->EndTracking();
    const auto& info = _infoProvider->InfoModel();
    float duration = static_cast<float>(round.Balls.Sequence.size()) * (info ? info->BallIntervalSeconds : 0);
    // The round starts as if it had run during the pauses. If that would leave nothing of it, it starts now, as the
    // player has paid for it.
    float missed = _pauses->PauseSeconds();
    if (missed >= duration) {
        missed = 0;
        // If the server has forgotten the round by now, the player gets the price back.
        UntilStopped(_roomEventBus->Subscribe<Room::RoundForgottenEvent>(
            this, [id = round.RoundId](BingoRoundModuleController* self, const Room::RoundForgottenEvent&) {
                self->GiveBackPrice(id);
            }));
    }
    float start = static_cast<float>(FrameClockOfProcess().Scaled()) - missed;
    _roomEventBus->Publish(Room::RoundStartedEvent{start});
    _rewards->Start(_cards);
    _completion->Start(_cards);
    // Started last: the round's time may be as good as over, and then _completion has to hear of it.
    _timer->Start(duration, start);
}

void BingoRoundModuleController::GiveBackPrice(const std::string& roundId) {
    auto context =
        _balanceContext->CreateContext("Round", Features::SkuSystem::BalanceMovementConsts::ActionRefund, roundId);
    _cost->GiveBack(_paid);
    _events->Publish(Features::Room::GlobalRoundRefundedEvent{});
}

}  // namespace Kavo::Bingo::Round
