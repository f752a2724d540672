/*
 * Sets credits, changes the room, syncs the user state and resets or skips FTUE on request. Where
 * a command has arguments, they are checked first and refused with BadRequest; then a cheat or
 * service does the work. The room change and the FTUE skip can be asked for before the app is
 * ready, so they poll with ComesTrue for up to AppReadyTimeout and share the failure texts below.
 */
#include "Kavo/Cheats/PlayerCommands.h"

#include "Kavo/Cheats/ComesTrue.h"

namespace Kavo::Cheats {

namespace {

struct CreditsArgs {
    std::string Sku;
    std::int32_t Amount = 0;
};
BOOST_DESCRIBE_STRUCT(CreditsArgs, (), (Sku, Amount))

struct RoomArgs {
    std::int32_t Room = 0;
};
BOOST_DESCRIBE_STRUCT(RoomArgs, (), (Room))

struct StepArgs {
    std::string Step;
};
BOOST_DESCRIBE_STRUCT(StepArgs, (), (Step))

CommandResult RoomFailed(int room) {
    return CommandResult::Error(Text::Format("Room {0} config failed to load.", room));
}

// The task completes the sentence: "skip FTUE" with a timeout of 60 gives "The app was not ready
// to skip FTUE within 60s."
CommandResult NotReady(const char* task) {
    return CommandResult::Error(
        Text::Format("The app was not ready to {0} within {1}s.", task, static_cast<int>(AppReadyTimeout)));
}

}  // namespace

Task<CommandResult> SetCreditsCommand::ExecuteAsync(CommandRequest request) {
    const auto arguments = request.GetParams<CreditsArgs>();
    if (!arguments || arguments->Sku.empty()) {
        co_return CommandResult::BadRequest(R"(setCredits requires { "sku": <name>, "amount": <int> }.)");
    }
    const auto sku = TestAutomation::ReadEnum<SkuId>(arguments->Sku);
    if (!sku) {
        co_return CommandResult::BadRequest("Unknown sku '" + arguments->Sku + "'.");
    }
    _balances->Set(*sku, arguments->Amount);
    co_return CommandResult::Ok(Text::Format("{0}={1}", Enums::Name(*sku), arguments->Amount));
}

Task<CommandResult> SetRoomCommand::ExecuteAsync(CommandRequest request) {
    const auto arguments = request.GetParams<RoomArgs>();
    if (!arguments || arguments->Room < 1) {
        co_return CommandResult::BadRequest(R"(setRoom requires { "room": <int >= 1> }.)");
    }
    const int room = arguments->Room;
    CancellationSource end;
    // Not awaited yet: the task is only polled below, so that the command can give up on it.
    const auto entering = _cheat->EnterAsync(room, end.Token());
    // Cancels however the coroutine is left, be it by timeout or exception, so that an unfinished
    // room change is told to stop. It has to be declared after the source it captures, as it is
    // then destroyed first.
    const Subscription cancelling([&] { end.Cancel(); });
    if (!co_await ComesTrue([&] { return entering.IsFinished(); }, AppReadyTimeout, request)) {
        co_return NotReady("change the room");
    }
    // The task has finished by now, and its bool picks the answer, as co_await binds tighter than
    // the conditional.
    co_return co_await entering ? CommandResult::Ok(std::to_string(room)) : RoomFailed(room);
}

Task<CommandResult> SyncUserStateCommand::ExecuteAsync(CommandRequest) {
    co_await _sync->SyncAsync({});
    // The sync's success is asked for afterwards, not taken from SyncAsync.
    co_return _sync->HasReachedServer() ? CommandResult::Ok() : CommandResult::Error("User state sync failed.");
}

Task<CommandResult> ResetFtueStepCommand::ExecuteAsync(CommandRequest request) {
    const auto arguments = request.GetParams<StepArgs>();
    if (!arguments || arguments->Step.empty()) {
        co_return CommandResult::BadRequest(R"(resetFtueStep requires { "step": <FtueStepKey> }.)");
    }
    _ftue->ResetStep(arguments->Step);
    co_return CommandResult::Ok(arguments->Step);
}

Task<CommandResult> SkipFtueCommand::ExecuteAsync(CommandRequest request) {
    const auto isReady = [this] {
        // Room numbers below 1 count as not known yet.
        return _skus->IsRegistered(SkuId::RoomTarget) && _progress->CurrentRoomNumber() >= 1;
    };
    if (!co_await ComesTrue(isReady, AppReadyTimeout, request)) {
        co_return NotReady("skip FTUE");
    }
    // A false from the cheat is reported as a failed load of the first room after FTUE.
    co_return co_await _cheat->ExecuteAsync({}) ? CommandResult::Ok() : RoomFailed(SkipFtueCheat::FirstRoomAfterFtue);
}

}  // namespace Kavo::Cheats
