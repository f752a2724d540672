#pragma once

#include "Kavo/Core/CheatSystem/BaseCheatsTabHandler.h"
#include "Kavo/Features/Room/Cheats/RoomCheat.h"
#include "Kavo/Features/Saga/Cheats/SagaStateCheat.h"
#include "Kavo/Features/Saga/Commands/SagaRefreshConfigCommand.h"
#include "Kavo/Features/Saga/Controllers/SagaSceneCompletionChecker.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"

namespace Kavo::Features::Saga {

// Puts the player in any room, and on any island, at its beginning or before its reward; also on islands that the
// server doesn't have yet.
class SagaCheatsTabHandler final : public BaseCheatsTabHandler {
public:
    static constexpr std::string_view CheatSceneIdPrefix = "cheat_scene_";
    static constexpr int SimulatedScenesCount = 3;
    static constexpr int MaxFetchedScenes = 16;
    static constexpr double SceneItemsTimeout = 10;

    SagaCheatsTabHandler(Ref<ICheatsTabRegistry> registry, Lazy<Room::RoomCheat> room,
                         Lazy<Room::IRoomProgressService> roomProgress, Lazy<ISagaProgressionModel> progression,
                         Ref<ISagaModel> saga, Lazy<SagaSceneCompletionChecker> completion, Lazy<SagaSaveCommand> save,
                         Lazy<SagaRefreshConfigCommand> refresh, Lazy<SkuSystem::IRewardsRegistry> rewards,
                         Lazy<SagaStateCheat> cheat)
        : BaseCheatsTabHandler(std::move(registry)),
          _room(std::move(room)),
          _roomProgress(std::move(roomProgress)),
          _progression(std::move(progression)),
          _saga(std::move(saga)),
          _completion(std::move(completion)),
          _save(std::move(save)),
          _refresh(std::move(refresh)),
          _rewards(std::move(rewards)),
          _cheat(std::move(cheat)) {}

    void Initialize() override;
    void Dispose() override;
    void Activate(SceneObject& content) override;
    void Deactivate() override;

private:
    std::string TabId() const override { return "Saga"; }
    int TabPriority() const override { return 5; }
    void BuildContent() override;
    void BuildRoomRows();
    void BuildMoveToScene();
    void BuildInfo();

    Task<> GoToRoomAsync(int roomNumber);
    void MoveToScene(const std::string& sceneId);
    void RestartCurrentScene();

    // Completes all islands, including those whose items the server sends only when the player comes near.
    Task<> CompleteAllScenesAsync();
    void CompleteDownloadedScenes();
    // Waits for the island's items from the server. Returns false if they don't come in time.
    Task<bool> WaitForSceneItemsAsync(std::string sceneId);

    // Adds three more islands behind the last one, which look and pay like the last one that is known. They stay on the
    // map as long as the app runs.
    void SimulateNewScenes();
    void ApplySimulatedScenes();
    void OnSagaChanged();

    Lazy<Room::RoomCheat> _room;
    Lazy<Room::IRoomProgressService> _roomProgress;
    Lazy<ISagaProgressionModel> _progression;
    Ref<ISagaModel> _saga;
    Lazy<SagaSceneCompletionChecker> _completion;
    Lazy<SagaSaveCommand> _save;
    Lazy<SagaRefreshConfigCommand> _refresh;
    Lazy<SkuSystem::IRewardsRegistry> _rewards;
    Lazy<SagaStateCheat> _cheat;
    SagaScenes _simulatedScenes;
    Handle<TextInput> _roomField;
    Handle<Label> _roomStatus;
    CancellationSource _lifetime;
    Subscription _changed;
    Subscription _progressionChanged;
};

}  // namespace Kavo::Features::Saga
