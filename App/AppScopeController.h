#pragma once

#include "App/DeveloperTools.h"
#include "Kavo/Core/Controllers/IAppRestartCommand.h"
#include "Kavo/Core/Controllers/ScopedControllerWithResultBase.h"

namespace App {

// One turn of the app, from its start to the next restart: builds the app scope, in which all services of the game
// live, and brings the player to the first screen. It completes when a restart is asked for, and fails when the start
// does, or when the player would be left without a screen.
class AppScopeController final : public ScopedControllerWithResultBase<>, public IAppRestartCommand {
public:
    explicit AppScopeController(Optional<DeveloperTools> tools) : _tools(std::move(tools)) {}

    void Execute() override { Complete(); }

private:
    void Install(ContainerBuilder& builder) override;
    void OnStart() override;
    Task<> FlowAsync(CancellationToken token) override;
    Task<> StartGameAsync(CancellationToken token);

    void OnHostFailed(std::exception_ptr error);

    Optional<DeveloperTools> _tools;
};

}  // namespace App
