#pragma once

#include "App/DeveloperTools.h"
#include "Engine/Scene/SceneObject.h"
#include "Kavo/Cheats/CommandScopeHolder.h"

namespace App {

// Registers what the game's root scope and those of developers' scenes have in common.
struct RootInstaller {
    // An instance of Scenes/Root.
    const SceneObject& Scene;

    void Install(ContainerBuilder& builder) const;
};

// Holds what lives as long as the process: the scene in which all views stand, the root scope with its services, and
// the tree of controllers. Disposing it ends the game at once; the scene stays for the last frames.
class RootLifetimeScope final : public Object {
public:
    // `serverUrl` ends with a "/". `commands` gets the commands of a game that is played by a program.
    // `playGamesPlayer` is signed in with Play Games on this device.
    explicit RootLifetimeScope(std::string serverUrl, Ref<Kavo::Cheats::CommandScopeHolder> commands = nullptr,
                               std::string playGamesPlayer = "", DeveloperTools tools = DeveloperTools::None)
        : _serverUrl(std::move(serverUrl)),
          _commands(std::move(commands)),
          _playGamesPlayer(std::move(playGamesPlayer)),
          _tools(tools) {}

    void Created() override;
    void Dispose() override;

private:
    void Install(ContainerBuilder& builder, const SceneObject& scene) const;
    void OnFocusChanged(bool hasFocus);

    const std::string _serverUrl;
    Ref<Kavo::Cheats::CommandScopeHolder> _commands;
    const std::string _playGamesPlayer;
    const DeveloperTools _tools;
    Ref<Resolver> _scope;
    Subscription _focusChanged;
};

}  // namespace App
