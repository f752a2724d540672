/*
 * Declares three commands for the scenes of the saga. Two of them use SagaStateCheat, while the
 * restart works on the progression model and looks after saving and animation itself. No command
 * keeps a scene of its own: which one is current is known only to the objects they hold.
 */
#pragma once

#include "Kavo/Core/Presentation/AnimationMediator.h"
#include "Kavo/Features/Saga/Cheats/SagaStateCheat.h"
#include "TestAutomation/Commands/IAutomationCommand.h"

// Commands for the islands.
namespace Kavo::Cheats {

using TestAutomation::CommandRequest;
using TestAutomation::CommandResult;
using TestAutomation::IAutomationCommand;

// Takes no arguments, as it works on whichever scene is current.
class CompleteSagaSceneUnclaimedCommand final : public Object, public IAutomationCommand {
public:
    explicit CompleteSagaSceneUnclaimedCommand(Ref<Features::Saga::SagaStateCheat> cheat) : _cheat(std::move(cheat)) {}
    std::string Name() const override { return "completeSagaSceneUnclaimed"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<Features::Saga::SagaStateCheat> _cheat;
};

// Needs a scene id. An empty one is refused before the cheat is asked, and one that the cheat
// rejects is answered with BadRequest too.
class MoveToSagaSceneCommand final : public Object, public IAutomationCommand {
public:
    explicit MoveToSagaSceneCommand(Ref<Features::Saga::SagaStateCheat> cheat) : _cheat(std::move(cheat)) {}
    std::string Name() const override { return "moveToSagaScene"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<Features::Saga::SagaStateCheat> _cheat;
};

// Answers once the island is shown as it was at its beginning.
class RestartSagaSceneCommand final : public Object, public IAutomationCommand {
public:
    // Needs all three: the model to restart, the command to save it and the mediator to show it.
    RestartSagaSceneCommand(Ref<Features::Saga::ISagaProgressionModel> progression,
                            Ref<Features::Saga::SagaSaveCommand> save, Ref<Core::IAnimationMediator> animations)
        : _progression(std::move(progression)), _save(std::move(save)), _animations(std::move(animations)) {}
    std::string Name() const override { return "restartSagaScene"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<Features::Saga::ISagaProgressionModel> _progression;
    Ref<Features::Saga::SagaSaveCommand> _save;
    Ref<Core::IAnimationMediator> _animations;
};

}  // namespace Kavo::Cheats
