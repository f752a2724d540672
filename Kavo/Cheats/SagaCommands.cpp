/*
 * Completes, changes or restarts the saga's current scene on request. The first two go through
 * SagaStateCheat without waiting, while a restart ends with an awaited animation.
 */
#include "Kavo/Cheats/SagaCommands.h"

#include "Kavo/Features/Saga/Animations/SagaAnimations.h"

namespace Kavo::Cheats {

namespace {
struct SceneArgs {
    std::string SceneId;
};
BOOST_DESCRIBE_STRUCT(SceneArgs, (), (SceneId))
}  // namespace

Task<CommandResult> CompleteSagaSceneUnclaimedCommand::ExecuteAsync(CommandRequest) {
    _cheat->CompleteCurrentSceneUnclaimed();
    co_return CommandResult::Ok();
}

Task<CommandResult> MoveToSagaSceneCommand::ExecuteAsync(CommandRequest request) {
    const auto arguments = request.GetParams<SceneArgs>();
    if (!arguments || arguments->SceneId.empty()) {
        co_return CommandResult::BadRequest(R"(moveToSagaScene requires { "sceneId": "<scene id>" }.)");
    }
    // A false from the cheat is taken to mean that it doesn't know the id.
    co_return _cheat->TryMoveToScene(arguments->SceneId)
        ? CommandResult::Ok(arguments->SceneId)
        : CommandResult::BadRequest("Unknown saga scene '" + arguments->SceneId + "'.");
}

Task<CommandResult> RestartSagaSceneCommand::ExecuteAsync(CommandRequest) {
    _progression->RestartCurrentScene();
    // Follows the restart, as saving earlier would store the old progress, and precedes the
    // animation, so that the save doesn't depend on it finishing.
    _save->Execute();
    co_await _animations->AnimateAsync(Features::Saga::SagaSceneResetAnimation{});
    co_return CommandResult::Ok();
}

}  // namespace Kavo::Cheats
