/*
 * Builds the cheat tab for rooms and islands and carries out its buttons. Most actions change the
 * progression or the saga model and then have the island shown or the tab rebuilt; the slow ones
 * run as tasks that _lifetime cancels on disposal. Simulated islands exist only in
 * _simulatedScenes and in the model's list, so each change of the model is checked for their loss
 * and they are added again if needed.
 */
#include "Kavo/Features/Saga/Cheats/SagaCheatsTabHandler.h"

#include "Engine/Frames/FrameLoop.h"
#include "Engine/Localization/Localization.h"

#include "Kavo/Core/ErrorHandling/ErrorHandler.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Features::Saga {

static const ClassLogger Log("SagaCheatsTabHandler");

static bool IsSimulated(const Ref<const SagaSceneData>& scene) {
    return scene->Id.starts_with(SagaCheatsTabHandler::CheatSceneIdPrefix);
}

void SagaCheatsTabHandler::Initialize() {
    BaseCheatsTabHandler::Initialize();
    // Held until Dispose(), not just while the tab is open, because simulated islands must be put
    // back whenever the map is replaced.
    _changed = _saga->Changed().Subscribe(this, &SagaCheatsTabHandler::OnSagaChanged);
}

void SagaCheatsTabHandler::Dispose() {
    _changed.Reset();
    _lifetime.Cancel();
    BaseCheatsTabHandler::Dispose();
}

void SagaCheatsTabHandler::Activate(SceneObject& content) {
    BaseCheatsTabHandler::Activate(content);
    // Held only while the tab is open, since a change of progression merely calls for fresh
    // content.
    _progressionChanged = _progression->Changed().Subscribe(this, [](SagaCheatsTabHandler* self) { self->Rebuild(); });
}

void SagaCheatsTabHandler::Deactivate() {
    _progressionChanged.Reset();
    BaseCheatsTabHandler::Deactivate();
}

void SagaCheatsTabHandler::BuildContent() {
    AddSectionHeader("Progress");
    BuildRoomRows();
    // Room buttons and info are built in either case; only the scene actions need both models to
    // be ready.
    if (_saga->IsInitialized() && _progression->IsInitialized()) {
        AddButton("Restart Current Scene", [this] { RestartCurrentScene(); });
        AddButton("Complete All Scenes", [this] { Forget(CompleteAllScenesAsync(), Log, _lifetime.Token()); });
        AddButton("Complete Current Scene (Unclaimed)", [this] {
            _cheat->CompleteCurrentSceneUnclaimed();
            Rebuild();
        });
        AddButton("Simulate New Scenes", [this] { SimulateNewScenes(); });
        BuildMoveToScene();
    } else {
        CheatElements::AddNote(*Root(), "No scenes");
    }
    BuildInfo();
}

void SagaCheatsTabHandler::BuildRoomRows() {
    const auto offsets = AddRow();
    _roomField = CheatElements::AddNumberField(*Root(), "Room", _roomProgress->CurrentRoomNumber());
    for (const int offset : {-10, -1, 1, 10}) {
        CheatElements::AddButton(*offsets, (offset > 0 ? "+" : "") + Text::From(offset), [this, offset] {
            const auto room = SkuExtensions::Sum(CheatElements::NumberIn(*_roomField), offset);
            // Room 5 with -10 would give -5, so the field shows 1 instead.
            _roomField->SetText(Text::From(std::max(room, 1)));
        });
    }
    const auto go = AddRow();
    const auto addGo = [&](const char* text, std::optional<int> preset) {
        CheatElements::AddButton(*go, text, [this, preset] {
            // Without a preset, the number is read when the button is pressed, not when it is
            // built. Numbers below 1 become 1, and the field is corrected to match.
            const int room = std::max(preset.value_or(CheatElements::NumberIn(*_roomField)), 1);
            _roomField->SetText(Text::From(room));
            Forget(GoToRoomAsync(room), Log, _lifetime.Token());
        });
    };
    addGo("1", 1);
    addGo("1M", Room::IRoomConfigsService::FirstTestRoomNumber);
    addGo("Set Room", std::nullopt);
    _roomStatus = CheatElements::AddNote(*Root(), "");
}

Task<> SagaCheatsTabHandler::GoToRoomAsync(int roomNumber) {
    const bool hasEntered = co_await _room->EnterAsync(roomNumber, _lifetime.Token());
    const auto problem =
        hasEntered ? "" : Text::Format("Can't change room to {0}: room config is not loaded", roomNumber);
    // The tab may have been rebuilt or closed while the room was loading, so the label may be
    // gone. After a success, the empty text clears an earlier problem.
    if (_roomStatus) {
        _roomStatus->Text = problem;
    }
    if (!hasEntered) {
        ErrorHandler::Report(Errors::Saga::CheatRoomConfigNotLoadedWarning, problem);
    }
}

void SagaCheatsTabHandler::BuildMoveToScene() {
    AddSectionHeader("Move to Scene");
    for (const auto& scene : _saga->Scenes()) {
        const auto key = scene->Id + "_Name";
        // An island without a translated name is listed by its id.
        AddButton(Text::Format("{0}. {1}{2}", scene->Number,
                               Localization::Has("Saga", key) ? Localization::Text("Saga", key) : scene->Id,
                               scene->Id == _progression->CurrentSceneId() ? " (current)" : ""),
                  [this, id = scene->Id] { MoveToScene(id); });
    }
}

void SagaCheatsTabHandler::MoveToScene(const std::string& sceneId) {
    if (_cheat->TryMoveToScene(sceneId)) {
        Log->Info("Cheat: moved to scene '" + sceneId + "'");
    } else {
        Log->Warn("Cheat: scene '" + sceneId + "' is not on the saga map");
    }
}

void SagaCheatsTabHandler::BuildInfo() {
    AddSectionHeader("Info");
    CheatElements::AddValue(*Root(), "Saga Scene Count",
                            _saga->IsInitialized() ? Text::From(_saga->ScenesCount()) : "<not initialized>");
    CheatElements::AddNote(*Root(), "Saga Progression JSON");
    CheatElements::AddLongText(*Root(), Json::WriteIndented(_progression->Progression()));
    AddButton("Refresh Info", [this] { Rebuild(); });

    AddSectionHeader("Dev");
    AddButton("Dump Saga Model", [this] { Log->Info("SagaModel: " + Json::Write(_saga->Scenes())); });
    AddButton("Dump Saga Progression",
              [this] { Log->Info("SagaProgression: " + Json::Write(_progression->Progression())); });
}

void SagaCheatsTabHandler::RestartCurrentScene() {
    _progression->RestartCurrentScene();
    _save->Execute();
    _cheat->ShowCurrentScene(_progression->CurrentSceneId());
}

Task<> SagaCheatsTabHandler::CompleteAllScenesAsync() {
    // The loop moves the current scene along, so the starting one is noted here to be shown again
    // at the end.
    const auto before = _progression->CurrentSceneId();
    // Each pass completes what is there and then fetches one more scene. The count runs from 0 to
    // 16: up to 16 fetches, and a last pass that only completes and checks.
    for (int fetched = 0; fetched <= MaxFetchedScenes; fetched++) {
        CompleteDownloadedScenes();
        _save->Execute();
        const auto next = _completion->GetNextUncompletedSceneId();
        if (_completion->IsAllContentCompleted()) {
            Log->Info("Cheat: completed all areas");
            break;
        }
        if (!next || fetched == MaxFetchedScenes) {
            Log->Warn("Cheat: stopped before all areas completed");
            break;
        }
        // Items come only when the player is near, so the player is moved to the next scene, and
        // that is saved, before the refresh asks for it.
        _progression->SetCurrentScene(*next);
        _save->Execute();
        _refresh->Execute();
        if (!co_await WaitForSceneItemsAsync(*next)) {
            Log->Warn("Cheat: timed out waiting for scene '" + *next + "' after refresh");
            break;
        }
    }
    _cheat->ShowCurrentScene(before);
    Rebuild();
}

void SagaCheatsTabHandler::CompleteDownloadedScenes() {
    std::string last;
    // Goes through a copy of the list, so that completing a scene can't disturb the loop if it
    // changes the model.
    for (const auto& scene : SagaScenes(_saga->Scenes())) {
        // No items means that they haven't been downloaded, so there is nothing to complete yet.
        if (!scene->Items.empty()) {
            _cheat->CompleteScene(*scene);
            last = scene->Id;
        }
    }
    if (!last.empty()) {
        _progression->SetCurrentScene(last);
    }
}

Task<bool> SagaCheatsTabHandler::WaitForSceneItemsAsync(std::string sceneId) {
    const auto& loop = FrameLoop::Current();
    const double latest = loop.Scaled() + SceneItemsTimeout;
    for (;;) {
        // Looked up anew each frame, because an update puts new scene data into the model. Looking
        // before checking the time means that items already there are found without waiting a
        // frame.
        const auto scene = _saga->GetSagaSceneData(sceneId);
        if (scene && !scene->Items.empty()) {
            co_return true;
        }
        if (loop.Scaled() >= latest) {
            co_return false;
        }
        co_await NextFrame(_lifetime.Token());
    }
}

void SagaCheatsTabHandler::SimulateNewScenes() {
    Ref<const SagaSceneData> likeness;
    int number = 0;
    for (const auto& scene : _saga->Scenes()) {
        // Earlier simulated islands don't count, so pressing the button again gives the same
        // numbers. The highest number and the model to copy may come from different islands: if 12
        // is the last but only 10 has items, the new ones are 13, 14 and 15 and look like 10.
        if (!IsSimulated(scene)) {
            number = std::max(number, scene->Number);
            likeness = scene->Items.empty() ? likeness : scene;
        }
    }
    if (!likeness) {
        Log->Warn("Cheat: cannot simulate new areas without a downloaded non-cheat scene to reuse assets from");
        return;
    }
    const auto reward = _rewards->GetRewardContent(SagaRewardUtils::RewardId(likeness->Id));
    _simulatedScenes.clear();
    for (int i = 1; i <= SimulatedScenesCount; i++) {
        auto scene = *likeness;
        scene.Number = number + i;
        scene.Id = std::string(CheatSceneIdPrefix) + Text::From(scene.Number);
        // Rewards are registered by scene id, so each copy needs its own entry under its new id.
        _rewards->SetRewardContent(SagaRewardUtils::RewardId(scene.Id), reward);
        _simulatedScenes.push_back(std::make_shared<const SagaSceneData>(std::move(scene)));
    }
    // The islands go on the map first, so that the scene made current below can be found there.
    ApplySimulatedScenes();
    const auto before = _progression->CurrentSceneId();
    _progression->SetCurrentScene(_simulatedScenes.front()->Id);
    _cheat->ShowCurrentScene(before);
    Log->Info(Text::Format("Simulated {0} new areas: {1} to {2}", SimulatedScenesCount, _simulatedScenes.front()->Id,
                           _simulatedScenes.back()->Id));
}

void SagaCheatsTabHandler::ApplySimulatedScenes() {
    auto scenes = _saga->Scenes();
    // Old simulated islands go before the present ones are added, so calling this repeatedly
    // leaves no duplicates.
    std::erase_if(scenes, IsSimulated);
    std::ranges::copy(_simulatedScenes, std::back_inserter(scenes));
    _saga->Update(std::move(scenes));
}

void SagaCheatsTabHandler::OnSagaChanged() {
    // Also true when nothing is simulated, and then the tab is just rebuilt. After islands have
    // been added again, the next Changed() finds them all here, which ends the cycle.
    const bool areOnMap = std::ranges::all_of(
        _simulatedScenes, [this](const auto& scene) { return _saga->GetSagaSceneData(scene->Id) != nullptr; });
    if (areOnMap) {
        Rebuild();
    } else {
        // The server's map has replaced the simulated islands. Adding them again raises Changed() once more.
        ApplySimulatedScenes();
    }
}

}  // namespace Kavo::Features::Saga
