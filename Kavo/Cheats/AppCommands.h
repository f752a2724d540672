/*
 * Declares commands that a client calls by the string that Name returns. Each one gets the
 * services it needs through its constructor, does its work in ExecuteAsync and answers with a
 * CommandResult. The commands that delete data or grant consent also hold the restart command and
 * run it as their last step before the answer. The remaining ones read or change something in the
 * running app. AutomationCommandsInstaller registers them as singletons of the app scope, so a
 * field lives as long as that scope.
 */
#pragma once

#include "Base/Guid.h"
#include "Kavo/Core/Controllers/IAppRestartCommand.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Features/Dev/Cheats/SwitchServerEnvironmentCommand.h"
#include "Kavo/Features/TermsConsentGate/ITermsConsentGateService.h"
#include "TestAutomation/Commands/IAutomationCommand.h"

// Commands for the app as a whole: its data, its time, its restarts.
namespace Kavo::Cheats {

using TestAutomation::CommandRequest;
using TestAutomation::CommandResult;
using TestAutomation::IAutomationCommand;

// Runs the restart command and nothing else, so unlike the clear commands it deletes nothing
// itself.
class RestartCommand : public Object, public IAutomationCommand {
public:
    explicit RestartCommand(Ref<IAppRestartCommand> restart) : _restart(std::move(restart)) {}
    // Clients send this string, so changing it breaks their calls. The same holds for the names of
    // the other commands.
    std::string Name() const override { return "restart"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<IAppRestartCommand> _restart;
};

// Deletes the player's data, but not the account, and restarts the app.
class ClearDataCommand : public Object, public IAutomationCommand {
public:
    ClearDataCommand(Ref<IAppRestartCommand> restart, Ref<IKeyValueStorage> storage)
        : _restart(std::move(restart)), _storage(std::move(storage)) {}
    std::string Name() const override { return "clearData"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<IAppRestartCommand> _restart;
    // Held only to be closed before the deletion; the command doesn't read or write values through
    // it.
    Ref<IKeyValueStorage> _storage;
};

// Deletes the account, too: the restarted app has a new player.
class ClearAllCommand : public Object, public IAutomationCommand {
public:
    ClearAllCommand(Ref<IAppRestartCommand> restart, Ref<IKeyValueStorage> storage)
        : _restart(std::move(restart)), _storage(std::move(storage)) {}
    std::string Name() const override { return "clearAll"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<IAppRestartCommand> _restart;
    // Closed before the deletion, as in ClearDataCommand. A command that deletes what this storage
    // writes needs it, too.
    Ref<IKeyValueStorage> _storage;
};

// Deletes the downloaded rooms, which are never refreshed otherwise.
class ClearRoomsCommand : public Object, public IAutomationCommand {
public:
    explicit ClearRoomsCommand(Ref<IAppRestartCommand> restart) : _restart(std::move(restart)) {}
    std::string Name() const override { return "clearRooms"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    // Run after the deletion, so that the app starts without the deleted rooms.
    Ref<IAppRestartCommand> _restart;
};

// Accepts the terms that hold up the first start.
class GrantTermsConsentCommand : public Object, public IAutomationCommand {
public:
    GrantTermsConsentCommand(Ref<Features::TermsConsentGate::ITermsConsentGateService> consent,
                             Ref<IAppRestartCommand> restart)
        : _consent(std::move(consent)), _restart(std::move(restart)) {}
    std::string Name() const override { return "grantTermsConsent"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<Features::TermsConsentGate::ITermsConsentGateService> _consent;
    // Run after consent is granted, so the new start doesn't wait for the terms again.
    Ref<IAppRestartCommand> _restart;
};

// The id changes with each restart, so that a client knows when the app has restarted.
class GetAppInstanceIdCommand : public Object, public IAutomationCommand {
public:
    std::string Name() const override { return "getAppInstanceId"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    // Made once, together with the command. Calls within one run of the app get the same id, and
    // the scope of the next run creates a new command with a new id. A client can read it before a
    // restart and poll until the answer differs.
    std::string _id = Guid::New().Text();
};

// Sets the time scale of the current frame loop and answers with the scale as text. A negative
// scale is refused and leaves the old one in place.
class SetTimeScaleCommand : public Object, public IAutomationCommand {
public:
    std::string Name() const override { return "setTimeScale"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;
};

// Leaves the whole switch to SwitchServerEnvironmentCommand and answers with success as soon as
// that call returns. It holds no restart command of its own.
class SwitchToProductionCommand final : public Object, public IAutomationCommand {
public:
    explicit SwitchToProductionCommand(Ref<Features::Dev::SwitchServerEnvironmentCommand> environment)
        : _environment(std::move(environment)) {}
    std::string Name() const override { return "switchToProduction"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<Features::Dev::SwitchServerEnvironmentCommand> _environment;
};

// The counterpart of SwitchToProductionCommand, which uses the same shared command with the other
// target.
class SwitchToPreproductionCommand final : public Object, public IAutomationCommand {
public:
    explicit SwitchToPreproductionCommand(Ref<Features::Dev::SwitchServerEnvironmentCommand> environment)
        : _environment(std::move(environment)) {}
    std::string Name() const override { return "switchToPreproduction"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<Features::Dev::SwitchServerEnvironmentCommand> _environment;
};

// Answers with the new mode.
class TogglePerformanceInfoCommand final : public Object, public IAutomationCommand {
public:
    std::string Name() const override { return "togglePerformanceInfo"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;
};

}  // namespace Kavo::Cheats
