/*
 * Builds the room's scope out of the bootstrappers' modules and runs a round in it. The steps of
 * FlowAsync() build on each other: the settings decide which modules are active, the preloads
 * follow, then the modules start, and the flow lasts as long as the controller of the round's end.
 */
#include "Kavo/Bingo/Modules/Core/Room/RoomModuleInstallController.h"

#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/RoundEndFlowController.h"
#include "Kavo/Core/Scopes/ScopeTags.h"

namespace Kavo::Bingo::Room {

void RoomModuleInstallController::Install(ContainerBuilder& builder) {
    RegisterMainScopeTag(builder, "bingo_room");
    builder.RegisterInstance(Args().RoomLayoutView).As<IRoomLayoutView>();
    for (const auto& bootstrapper : Args().Bootstrappers) {
        for (const auto& module : bootstrapper->Modules()) {
            module->Load(builder);
        }
    }
}

Task<> BingoRoomController::FlowAsync(CancellationToken token) {
    auto modules = _modules->Collect(Args(), ModuleUpdateSource::CitySelect);
    co_await _assets->PreloadAssetsAsync(token);
    token.ThrowIfCancelled();
    co_await _audio->PreloadAsync(token);
    token.ThrowIfCancelled();
    // Comes after both preloads and their checks, so no module starts in a room that was cancelled
    // meanwhile.
    Execute<ModulesStartController>(std::move(modules));
    Execute<RoomBackgroundMusicController>();
    co_await ExecuteAndWaitResultAsync<RoundEndFlowController>(token);
}

void RoomBackgroundMusicController::OnStart() {
    ModuleControllerBase::OnStart();
    _music->CrossFadeTo(MusicCueId());
}

}  // namespace Kavo::Bingo::Room
