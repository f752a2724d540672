/*
 * Declares six automation commands that read or change the state of the leagues. Three of them go
 * through the leagues service, one through the round simulator and two through the holder of the
 * mock source. Each command has a Name and an ExecuteAsync that answers later with a
 * CommandResult. They keep no state of their own beyond the Ref moved in by the constructor, so
 * what one command changes can reach another only through these objects.
 */
#pragma once

#include "Kavo/Features/Leagues/Cheats/LeaguesMocks.h"
#include "TestAutomation/Commands/IAutomationCommand.h"

// Commands for the leagues. Those that start and end a cycle need a scenario of the leagues' overlay, which brings the
// bots.
namespace Kavo::Cheats {

using TestAutomation::CommandRequest;
using TestAutomation::CommandResult;
using TestAutomation::IAutomationCommand;

// Takes the service by its interface, which keeps the command independent of the class behind it.
class GetLeaguesSnapshotCommand final : public Object, public IAutomationCommand {
public:
    explicit GetLeaguesSnapshotCommand(Ref<Features::Leagues::ILeaguesService> leagues)
        : _leagues(std::move(leagues)) {}
    std::string Name() const override { return "getLeaguesSnapshot"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<Features::Leagues::ILeaguesService> _leagues;
};

class MarkLeaguesResultShownCommand final : public Object, public IAutomationCommand {
public:
    explicit MarkLeaguesResultShownCommand(Ref<Features::Leagues::ILeaguesService> leagues)
        : _leagues(std::move(leagues)) {}
    std::string Name() const override { return "markLeaguesResultShown"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<Features::Leagues::ILeaguesService> _leagues;
};

// Needs LeaguesService itself, not the interface that the two commands above take: a Ref to some
// other implementation of ILeaguesService doesn't convert and won't compile here.
class ResetLeaguesLocalStateCommand final : public Object, public IAutomationCommand {
public:
    explicit ResetLeaguesLocalStateCommand(Ref<Features::Leagues::LeaguesService> leagues)
        : _leagues(std::move(leagues)) {}
    std::string Name() const override { return "resetLeaguesLocalState"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<Features::Leagues::LeaguesService> _leagues;
};

// Answers with the round's id.
class SimulateLeaguesRoundCommand final : public Object, public IAutomationCommand {
public:
    explicit SimulateLeaguesRoundCommand(Ref<Features::Leagues::LeaguesRoundSimulator> simulator)
        : _simulator(std::move(simulator)) {}
    std::string Name() const override { return "simulateLeaguesRound"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<Features::Leagues::LeaguesRoundSimulator> _simulator;
};

// Has no reference to the leagues service; the holder of the mock source is all it can work on.
class StartLeaguesCycleCommand final : public Object, public IAutomationCommand {
public:
    explicit StartLeaguesCycleCommand(Ref<Features::Leagues::LeaguesMockSourceHolder> mock) : _mock(std::move(mock)) {}
    std::string Name() const override { return "startLeaguesCycle"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<Features::Leagues::LeaguesMockSourceHolder> _mock;
};

// Should be given the same holder as startLeaguesCycle, as the two commands share nothing else.
class EndLeaguesCycleCommand final : public Object, public IAutomationCommand {
public:
    explicit EndLeaguesCycleCommand(Ref<Features::Leagues::LeaguesMockSourceHolder> mock) : _mock(std::move(mock)) {}
    std::string Name() const override { return "endLeaguesCycle"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<Features::Leagues::LeaguesMockSourceHolder> _mock;
};

}  // namespace Kavo::Cheats
