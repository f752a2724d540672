#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Assets/RoomAssetPreloader.h"
#include "Kavo/Bingo/Modules/Core/Room/Audio/IBingoRoomAudioPlayer.h"
#include "Kavo/Bingo/Modules/Core/Room/Modules/ModulesStartController.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/RoomLayoutView.h"
#include "Kavo/Core/Audio/IBackgroundMusicService.h"
#include "Kavo/Core/Controllers/ScopedControllerWithResultBase.h"

namespace Kavo::Bingo::Room {

// Loads the templates and sounds that the round needs at once, starts the modules, and waits for the end of the round.
class BingoRoomController final : public ControllerWithResultBase<RoomModulesDataModel> {
public:
    BingoRoomController(Ref<IModulesCollector> modules, Ref<IRoomAssetPreloader> assets,
                        Ref<IBingoRoomAudioPlayer> audio)
        : _modules(std::move(modules)), _assets(std::move(assets)), _audio(std::move(audio)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;

    Ref<IModulesCollector> _modules;
    Ref<IRoomAssetPreloader> _assets;
    Ref<IBingoRoomAudioPlayer> _audio;
};

struct RoomModuleInstallArguments {
    Handle<Room::RoomLayoutView> RoomLayoutView;
    std::vector<Ref<IModuleBootstrapper>> Bootstrappers;
    Features::RoomProgression::RoomModulesDataModel Modules;
};

// Builds the scope in which the modules of the room live, and runs the room in it.
class RoomModuleInstallController final : public ScopedControllerWithResultBase<RoomModuleInstallArguments> {
private:
    void Install(ContainerBuilder& builder) override;
    Task<> FlowAsync(CancellationToken token) override {
        return ExecuteAndWaitResultAsync<BingoRoomController>(Args().Modules, std::move(token));
    }
};

// Plays the room's music. A kind of room with other music registers a subclass in its place.
class RoomBackgroundMusicController : public ModuleControllerBase {
public:
    explicit RoomBackgroundMusicController(Ref<IBackgroundMusicService> music) : _music(std::move(music)) {}

protected:
    virtual std::string MusicCueId() const { return "RoomMusic"; }
    void OnStart() override;

private:
    Ref<IBackgroundMusicService> _music;
};

}  // namespace Kavo::Bingo::Room
