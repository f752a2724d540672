#pragma once

#include "App/DeveloperTools.h"
#include "Engine/Scene/SceneObject.h"
#include "Kavo/Cheats/CommandScopeHolder.h"

namespace App {

// What every root scope has, of the game and of scenes to try things in.
struct RootInstaller {
    // An instance of Scenes/Root.
    const SceneObject& Scene;

    void Install(ContainerBuilder& builder) const;
};

// What lives as long as the process: the scene that all views stand in, the scope of what it offers, and the tree of
// controllers. Disposing it ends the game at once; the scene stays for the last frames.
class RootLifetimeScope final : public Object {
public:
    // Where the game's servers are, with a "/" at its end; a holder for the commands of a game that is played by a
    // program; who is signed in with Play Games on this device; and what developers want to see.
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
