#include "Kavo/Features/Saga/Cheats/SagaCheatsTabHandler.h"

#include "Kavo/Features/Saga/Animations/SagaAnimations.h"

namespace Kavo::Features::Saga {

static const ClassLogger Log("SagaCheatsTabHandler");

void SagaCheatsTabHandler::BuildContent() {
    if (!_saga->IsInitialized()) {
        CheatElements::AddNote(*Root(), "The islands are not there yet.");
        AddButton("Refresh Info", [this] { Rebuild(); });
        return;
    }
    AddSectionHeader("Progress");
    AddButton("Restart Current Scene", [this] { RestartCurrentScene(); });
    AddButton("Complete Current Scene (Unclaimed)", [this] {
        _cheat->CompleteCurrentSceneUnclaimed();
        Rebuild();
    });
    AddSectionHeader("Move to Scene");
    for (const auto& scene : _saga->Scenes()) {
        const auto isCurrent = scene->Id == _progression->CurrentSceneId();
        AddButton(Text::Format("{0}. {1}{2}", scene->Number, scene->Id, isCurrent ? " (current)" : ""),
                  [this, id = scene->Id] {
                      _cheat->TryMoveToScene(id);
                      Rebuild();
                  });
    }
    AddSectionHeader("Info");
    CheatElements::AddLongText(*Root(), Json::WriteIndented(_progression->Progression()));
    AddButton("Refresh Info", [this] { Rebuild(); });
}

void SagaCheatsTabHandler::RestartCurrentScene() {
    _progression->RestartCurrentScene();
    _save->Execute();
    Forget(_animations->AnimateAsync(SagaSceneResetAnimation{}), Log, {});
    Rebuild();
}

}  // namespace Kavo::Features::Saga
