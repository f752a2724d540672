/*
 * Declares five commands that prepare the player for a test, and the time limit that two of them
 * share. Each holds Refs to the cheats or services that do the work, and keeps nothing between
 * requests. ExecuteAsync is a coroutine that may use these members after a wait, so a command has
 * to outlive the tasks it has returned.
 */
#pragma once

#include "Kavo/Cheats/CheatBalances.h"
#include "Kavo/Cheats/SkipFtueCheat.h"
#include "Kavo/Core/UserState/IUserStateSync.h"
#include "Kavo/Features/Room/Cheats/RoomCheat.h"
#include "Kavo/Features/SkuSystem/SkuRegistry.h"
#include "TestAutomation/Commands/IAutomationCommand.h"

// Commands that put the player where a test begins.
namespace Kavo::Cheats {

using TestAutomation::CommandRequest;
using TestAutomation::CommandResult;
using TestAutomation::IAutomationCommand;

// How many seconds commands wait for the player's room, which isn't known before he has accepted the terms.
inline constexpr double AppReadyTimeout = 60;

// Neither reads the current balance nor adds to it: the sku and the amount go to CheatBalances as
// they are. The sku has to be a name that SkuId knows.
class SetCreditsCommand final : public Object, public IAutomationCommand {
public:
    explicit SetCreditsCommand(Ref<CheatBalances> balances) : _balances(std::move(balances)) {}
    std::string Name() const override { return "setCredits"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<CheatBalances> _balances;
};

// Accepts rooms from 1 upwards. It answers only after the room has been entered or has failed to
// load, or when the time limit is up.
class SetRoomCommand final : public Object, public IAutomationCommand {
public:
    explicit SetRoomCommand(Ref<Features::Room::RoomCheat> cheat) : _cheat(std::move(cheat)) {}
    std::string Name() const override { return "setRoom"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<Features::Room::RoomCheat> _cheat;
};

// Answers once the server has the player's latest progress.
class SyncUserStateCommand final : public Object, public IAutomationCommand {
public:
    explicit SyncUserStateCommand(Ref<Core::IUserStateSync> sync) : _sync(std::move(sync)) {}
    std::string Name() const override { return "syncUserState"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<Core::IUserStateSync> _sync;
};

// Hands the step to the service under the key given in the request; an empty key is refused.
class ResetFtueStepCommand final : public Object, public IAutomationCommand {
public:
    explicit ResetFtueStepCommand(Ref<Features::Ftue::IFtueProgressService> ftue) : _ftue(std::move(ftue)) {}
    std::string Name() const override { return "resetFtueStep"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<Features::Ftue::IFtueProgressService> _ftue;
};

// The cheat does the skipping. The sku registry and the room progress only tell when it can begin,
// so they are read while waiting and not changed here.
class SkipFtueCommand final : public Object, public IAutomationCommand {
public:
    SkipFtueCommand(Ref<SkipFtueCheat> cheat, Ref<Features::SkuSystem::SkuRegistry> skus,
                    Ref<Features::Room::IRoomProgressService> progress)
        : _cheat(std::move(cheat)), _skus(std::move(skus)), _progress(std::move(progress)) {}
    std::string Name() const override { return "skipFtue"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<SkipFtueCheat> _cheat;
    Ref<Features::SkuSystem::SkuRegistry> _skus;
    Ref<Features::Room::IRoomProgressService> _progress;
};

}  // namespace Kavo::Cheats
