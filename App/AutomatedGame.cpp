#include "App/AutomatedGame.h"

#include "Engine/Scene/Scene.h"

namespace App {

void MainScene::Load() {
    _coroutinesBefore = LiveCoroutines();
    _root = Make<RootLifetimeScope>(_serverUrl, _commands, _playGamesPlayer, _tools);
}

Task<> MainScene::UnloadAsync() {
    constexpr double LongestGoodbye = 3;
    // The request that awaits this call has coroutines of its own: up to three more than the request that loaded the
    // game.
    constexpr std::size_t OwnCoroutines = 3;
    Dispose();
    const auto& loop = FrameLoop::Current();
    const auto latest = loop.Real() + LongestGoodbye;
    while (LiveCoroutines() > _coroutinesBefore + OwnCoroutines && loop.Real() < latest) {
        co_await NextFrame();
    }
    for (const auto& object : std::vector(Scene::Current().Roots())) {
        Destroy(object.get());
    }
}

void MainScene::Dispose() {
    if (auto root = std::exchange(_root, nullptr)) {
        root->Dispose();
    }
}

void AutomatedGame::Created() {
    _server = TestAutomation::StartAutomation(_settings, _game, [game = _game] { return game->Commands(); });
    if (_startsGame) {
        _game->Load();
    }
}

void AutomatedGame::Dispose() {
    _server->Dispose();
    _game->Dispose();
}

}  // namespace App
