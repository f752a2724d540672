#include <iostream>

#include "App/AutomatedGame.h"
#include "App/Options.h"
#include "App/RootLifetimeScope.h"
#include "Backend/Server.h"
#include "Engine/Assets/Template.h"
#include "Engine/Console.h"
#include "Engine/Frames/FrameLoop.h"
#include "Engine/Host/Device.h"
#include "Engine/Host/Host.h"
#include "Engine/Localization/Localization.h"
#include "Engine/Preferences.h"

using namespace Engine;

namespace {

// Shows a scene from Assets/Scenes/ instead of the game.
class ShownScene : public Object {
public:
    explicit ShownScene(std::string name) : _name(std::move(name)) {}
    void Created() override { _scene = Instantiate(Assets::Load<Template<>>("Scenes/" + _name), nullptr); }
    void Dispose() override { Destroy(_scene); }

private:
    std::string _name;
    Handle<SceneObject> _scene;
};

// The back end keeps its records beside the game's data folder, so they stay when the game's data is deleted.
Ref<Backend::Server> StartBackend() {
    auto folder = (Device().DataFolder() / "").parent_path();
    folder += "-backend";
    auto& frames = FrameLoop::Current();
    auto backend = Make<Backend::Server>(std::move(folder), frames.Clock(), frames.Delays());
    Console::Info("The development back end is at " + backend->Url());
    return backend;
}

}  // namespace

int main(int count, char** values) {
    try {
        auto options = App::Options::Parse({values + 1, values + count});
        if (options.IsHelp) {
            std::cout << App::Options::Help();
            return 0;
        }
        // If a plain game runs already, a second start only brings it to the front. Headless and automated games and
        // single scenes need a process of their own.
        const bool isPlain = !options.IsHeadless && !options.IsAutomated && options.Scene.empty();
        const auto running =
            RunningGame::Begin(Device().DataFolder(), isPlain ? std::optional(options.Link) : std::nullopt);
        if (!running) {
            std::cout << "The game runs already.\n";
            return 0;
        }
        SetUnhandledErrorHandler([](const std::exception_ptr& error) { Console::Error(Describe(error)); });
        Preferences::Current().Open(Device().DataFolder() / "preferences.json");
        Localization::Start(Device().Language());
        // Declared outside of RunHost, so that the back end hears the game to its end.
        Ref<Backend::Server> backend;
        RunHost(
            {.Title = Device().ProductName(),
             .Width = options.Width,
             .Height = options.Height,
             .Link = options.Link,
             .Running = running,
             .IsHeadless = options.IsHeadless,
             .Seconds = options.Seconds,
             .KeepsRealTime = options.IsAutomated,
             .Screenshot = options.Screenshot},
            [&]() -> Ref<Object> {
                // With this scene name nothing is shown at first: a client of the automation server starts and ends the
                // game.
                const bool waitsForSession = options.IsAutomated && options.Scene == "EndToEndEditor";
                if (!options.Scene.empty() && !waitsForSession) {
                    return Make<ShownScene>(options.Scene);
                }
                if (options.Server.empty()) {
                    backend = StartBackend();
                    options.Server = backend->Url();
                }
                using App::DeveloperTools;
                if (options.IsAutomated) {
                    return Make<App::AutomatedGame>(
                        TestAutomation::AutomationSettings{.Address = options.AutomationHost,
                                                           .Port = static_cast<std::uint16_t>(options.AutomationPort)},
                        options.Server, !waitsForSession, options.PlayGamesPlayer,
                        options.HasCheats ? DeveloperTools::PanelAndBuild : DeveloperTools::Panel);
                }
                return Make<App::RootLifetimeScope>(
                    options.Server, nullptr, options.PlayGamesPlayer,
                    options.HasCheats ? DeveloperTools::PanelAndBuild : DeveloperTools::None);
            });
    } catch (const std::exception&) {
        std::cerr << Describe(std::current_exception()) << "\n";
        return 1;
    }
    return 0;
}
