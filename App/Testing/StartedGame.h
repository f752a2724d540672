#pragma once

#include "App/RootLifetimeScope.h"
#include "App/Testing/RunCommand.h"
#include "App/Testing/Terms.h"
#include "Backend/Server.h"
#include "Base/SteppedClock.h"
#include "Engine/Localization/Localization.h"
#include "Engine/Preferences.h"
#include "Engine/Scene/Scene.h"

namespace App {

// The whole game in the lobby, on a stepped clock. It is for benchmarks, which have no TestApp. `features` names those
// that the server hands out.
class StartedGame {
public:
    explicit StartedGame(std::vector<std::string> features, DeveloperTools tools = DeveloperTools::None) {
        // Forgets the preferences of an earlier game in this process.
        Preferences::Current() = {};
        std::filesystem::remove_all(_folder);
        setenv("KAVO_DATA", (_folder / "game").c_str(), 1);
        Localization::Start("en");
        _backend->HandOut(std::move(features));
        SkipWelcomeRound();
        AcceptTerms();
        _root = Make<RootLifetimeScope>(_backend->Url(), _commands, "", tools);
        _loop.Step(2);
    }
    ~StartedGame() {
        _root->Dispose();
        _loop.Step(0.1);
        _world->Dispose();
        Assets::Close();
        std::filesystem::remove_all(_folder);
    }

protected:
    const std::filesystem::path _folder = std::filesystem::temp_directory_path() / "kavo-benchmark";
    FrameLoop _loop{Make<SteppedClock>(UtcTime(Seconds(1'767'600'000)))};
    const Ref<Scene> _world = Make<Scene>(_loop);
    const Ref<Backend::Server> _backend = Make<Backend::Server>(_folder / "backend", _loop.Clock(), _loop.Delays());
    const Ref<Kavo::Cheats::CommandScopeHolder> _commands = Make<Kavo::Cheats::CommandScopeHolder>();
    Ref<RootLifetimeScope> _root;
};

}  // namespace App
