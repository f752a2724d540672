/*
 * Carries out the leagues commands: reading the state, marking a result as shown, resetting,
 * playing a simulated round, and starting or ending a cycle. The cycle commands work only on the
 * mock source, so they need an applied mock scenario. The others go through the leagues service or
 * the round simulator.
 */
#include "Kavo/Cheats/LeaguesCommands.h"

namespace Kavo::Cheats {

using Features::Leagues::LeaguesMockStates::LastRank;
using Features::Leagues::LeaguesMockStates::LeagueCount;

namespace {

struct RoundArgs {
    std::int32_t Daubs = 0;
    std::int32_t Bingos = 0;
    std::int32_t ModeId = 0;
};
BOOST_DESCRIBE_STRUCT(RoundArgs, (), (Daubs, Bingos, ModeId))

struct CycleArgs {
    std::int32_t Level = 0;
    std::int32_t Rank = 0;
};
BOOST_DESCRIBE_STRUCT(CycleArgs, (), (Level, Rank))

}  // namespace

Task<CommandResult> GetLeaguesSnapshotCommand::ExecuteAsync(CommandRequest) {
    co_return CommandResult::Ok(Json::Write(*_leagues->Snapshot()));
}

Task<CommandResult> MarkLeaguesResultShownCommand::ExecuteAsync(CommandRequest) {
    // Checked first, so that a client can tell that there was nothing to mark.
    if (!_leagues->Snapshot()->PendingResult) {
        co_return CommandResult::Error("No pending leagues result.");
    }
    _leagues->MarkResultShown();
    // Marking can leave the result pending, so a fresh snapshot is read. Without this check the
    // command would report success although nothing had changed.
    if (_leagues->Snapshot()->PendingResult) {
        co_return CommandResult::Error("The leagues result stays pending: its placement rewards are not granted yet.");
    }
    co_return CommandResult::Ok();
}

Task<CommandResult> ResetLeaguesLocalStateCommand::ExecuteAsync(CommandRequest) {
    _leagues->ResetLocalState();
    co_return CommandResult::Ok();
}

Task<CommandResult> SimulateLeaguesRoundCommand::ExecuteAsync(CommandRequest request) {
    const auto arguments = request.GetParams<RoundArgs>();
    // Daubs and bingos may be 0, but a mode id may not. A ModeId left at its default of 0 is
    // therefore refused.
    if (!arguments || arguments->Daubs < 0 || arguments->Bingos < 0 || arguments->ModeId < 1) {
        co_return CommandResult::BadRequest(
            R"(simulateLeaguesRound requires { "daubs": <int >= 0>, "bingos": <int >= 0>, "modeId": <int >= 1> }.)");
    }
    co_return CommandResult::Ok(_simulator->SimulateRound(arguments->Daubs, arguments->Bingos, arguments->ModeId));
}

Task<CommandResult> StartLeaguesCycleCommand::ExecuteAsync(CommandRequest request) {
    const auto arguments = request.GetParams<CycleArgs>();
    // Both ends count as within: for a last value of 5, 1 and 5 pass while 0 and 6 fail.
    const auto isWithin = [](int value, int last) { return value >= 1 && value <= last; };
    if (!arguments || !isWithin(arguments->Level, LeagueCount) || !isWithin(arguments->Rank, LastRank)) {
        co_return CommandResult::BadRequest("startLeaguesCycle requires { \"level\": <1.." + Text::From(LeagueCount) +
                                            ">, \"rank\": <1.." + Text::From(LastRank) + "> }.");
    }
    // Source is empty unless a mock scenario is applied. The parameters are checked before this,
    // so a bad request is reported as such in either case.
    if (!_mock->Source) {
        co_return CommandResult::Error("startLeaguesCycle needs an applied mock leagues scenario.");
    }
    _mock->Source->StartCycle(arguments->Level, arguments->Rank);
    co_return CommandResult::Ok();
}

Task<CommandResult> EndLeaguesCycleCommand::ExecuteAsync(CommandRequest) {
    if (!_mock->Source) {
        co_return CommandResult::Error("endLeaguesCycle needs an applied mock leagues scenario.");
    }
    _mock->Source->EndCycle();
    co_return CommandResult::Ok();
}

}  // namespace Kavo::Cheats
