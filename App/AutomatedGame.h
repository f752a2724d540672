#pragma once

#include "App/RootLifetimeScope.h"
#include "TestAutomation/TestAutomationBootstrap.h"

namespace App {

// The game, which the sessions of the automation server start and end.
class MainScene final : public Object, public TestAutomation::IMainScene {
public:
    MainScene(std::string serverUrl, std::string playGamesPlayer, DeveloperTools tools)
        : _serverUrl(std::move(serverUrl)), _playGamesPlayer(std::move(playGamesPlayer)), _tools(tools) {}

    bool IsLoaded() const override { return _root != nullptr; }
    void Load() override;
    Task<> UnloadAsync() override;
    void Dispose() override;

    std::vector<Ref<TestAutomation::IAutomationCommand>> Commands() const { return _commands->GetCommands(); }

private:
    const std::string _serverUrl;
    const std::string _playGamesPlayer;
    const DeveloperTools _tools;
    Ref<Kavo::Cheats::CommandScopeHolder> _commands = Make<Kavo::Cheats::CommandScopeHolder>();
    Ref<RootLifetimeScope> _root;
    std::size_t _coroutinesBefore = 0;
};

// The game and the server through which a program plays it. The server starts before the game and is disposed before
// it. Between two sessions there may be no game at all.
class AutomatedGame final : public Object {
public:
    // If `startsGame` is false, the game waits for a session.
    AutomatedGame(TestAutomation::AutomationSettings settings, std::string serverUrl, bool startsGame,
                  std::string playGamesPlayer = "", DeveloperTools tools = DeveloperTools::Panel)
        : _settings(std::move(settings)),
          _startsGame(startsGame),
          _game(Make<MainScene>(std::move(serverUrl), std::move(playGamesPlayer), tools)) {}

    void Created() override;
    void Dispose() override;
    std::uint16_t Port() const { return _server->Port(); }

private:
    TestAutomation::AutomationSettings _settings;
    bool _startsGame;
    Ref<MainScene> _game;
    Ref<TestAutomation::AutomationServer> _server;
};

}  // namespace App
