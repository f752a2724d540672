#include "Engine/Host/Host.h"

#include <SDL.h>

#include <csignal>
#include <optional>
#include <thread>

#include "Base/Files.h"
#include "Base/SteppedClock.h"
#include "Engine/Audio/AudioMixer.h"
#include "Engine/Console.h"
#include "Engine/Drawing/Renderer.h"
#include "Engine/Frames/FrameLoop.h"
#include "Engine/Host/Window.h"
#include "Engine/Preferences.h"
#include "Engine/UI/Capture.h"
#include "Engine/UI/Screen.h"

namespace Engine {

namespace {

constexpr double LongestGoodbye = 3;

// Ctrl+C and a friendly kill close the game like its window.
volatile std::sig_atomic_t wasAskedToEnd = 0;

void AskToEnd(int) {
    wasAskedToEnd = 1;
}

class Game {
public:
    explicit Game(const HostOptions& options) : _scene(Make<Scene>(FrameLoop::Current())), _running(options.Running) {
        Screen::Current().SetSize({static_cast<float>(options.Width), static_cast<float>(options.Height)});
        Window::Current().LaunchLink = options.Link;
        std::signal(SIGINT, AskToEnd);
        std::signal(SIGTERM, AskToEnd);
    }
    ~Game() {
        RunReporting([this] { _scene->Dispose(); });
        RunReporting([] { Preferences::Current().Save(); });
    }

    void StartWith(const std::function<Ref<Object>()>& start) {
        _starting = FrameLoop::Current().Add(Stage::Update, 0, [this, &start] {
            _starting.Reset();
            try {
                _game = start();
            } catch (...) {
                _failure = std::current_exception();
            }
        });
    }

    // Raises the links of other starts of the program. Returns whether there was another start.
    bool TakeLinks() {
        // Before the game has begun, nobody would hear the links.
        const auto links = _running && _game ? _running->TakeLinks() : std::vector<std::string>();
        for (const auto& link : links) {
            if (!link.empty()) {
                RunReporting([&] { Window::Current().LinkActivated.Raise(link); });
            }
        }
        return !links.empty();
    }

    bool GoesOn() const { return !Window::Current().IsQuitting() && !wasAskedToEnd && !_failure; }

    // Runs further frames, because tasks only hear in a frame that they have to end.
    void End(const std::function<void()>& frame, const std::function<double()>& now) {
        Window::Current().Quitting.RaiseReporting();
        auto coroutines = LiveCoroutines();
        if (_game) {
            RunReporting([this] { _game->Dispose(); });
            _game = nullptr;
        }
        auto latest = now() + LongestGoodbye;
        // Coroutines with a longer wait, such as a delay that was forgotten, aren't waited for.
        auto mayGoOn = [&] { return !Workers::IsQuiet() || FrameLoop::Current().IsAwaited(latest - now()); };
        // Ends after two frames in which nothing was under way, because a task hears a worker's answer only in the next
        // frame.
        for (int idle = 0; coroutines > 0 && idle < 2 && now() < latest; idle = mayGoOn() ? 0 : idle + 1) {
            frame();
            coroutines = LiveCoroutines();
        }
        if (auto failure = _failure ? _failure : Window::Current().Failure()) {
            std::rethrow_exception(failure);
        }
    }

private:
    Ref<Scene> _scene;
    Ref<RunningGame> _running;
    Ref<Object> _game;
    Subscription _starting;
    std::exception_ptr _failure;
};

void WriteScreenshot(const std::string& file) {
    if (!file.empty()) {
        Painter painter;
        Renderer renderer;
        RebuildAllLayouts();
        Screen::Current().Paint(painter);
        Files::Write(file, renderer.Screenshot(painter));
    }
}

void RunHeadless(const HostOptions& options, const std::function<Ref<Object>()>& start) {
    auto clock = Make<SteppedClock>(std::chrono::time_point_cast<TimeSpan>(std::chrono::system_clock::now()));
    FrameLoop loop(clock);
    Game game(options);
    game.StartWith(start);
    constexpr double Frame = 1.0 / 60;
    for (double time = 0; time < options.Seconds && game.GoesOn(); time += Frame) {
        loop.RunFrame(Frame);
    }
    WriteScreenshot(options.Screenshot);
    game.End([&] { loop.RunFrame(Frame); }, [&] { return loop.Real(); });
}

// For games that are played from outside: nobody could tap a ball in a game that runs as fast as it can.
void RunHeadlessInRealTime(const HostOptions& options, const std::function<Ref<Object>()>& start) {
    FrameLoop loop;
    Game game(options);
    game.StartWith(start);
    auto last = loop.Real();
    const auto frame = [&] {
        constexpr double Frame = 1.0 / 60;
        auto now = loop.Real();
        loop.RunFrame(now - std::exchange(last, now));
        if (auto rest = Frame - (loop.Real() - now); rest > 0) {
            std::this_thread::sleep_for(std::chrono::duration<double>(rest));
        }
    };
    while (game.GoesOn()) {
        game.TakeLinks();
        frame();
    }
    WriteScreenshot(options.Screenshot);
    game.End(frame, [&] { return loop.Real(); });
}

// The real window: its events reach the scene, and the scene is shown in it.
class LiveWindow {
public:
    explicit LiveWindow(const HostOptions& options) {
        // SDL reports fingers as fingers only, and not as a mouse as well.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
        SDL_SetHint(SDL_HINT_VIDEO_HIGHDPI_DISABLED, "0");
        if (SDL_Init(SDL_INIT_VIDEO) != 0) {
            FailWithoutDisplay(SDL_GetError());
        }
        // Without a display SDL would show the window to nobody. That is only right if the driver was chosen on
        // purpose.
        if (!SDL_GetHint(SDL_HINT_VIDEODRIVER) && SDL_GetCurrentVideoDriver() == std::string_view("offscreen")) {
            SDL_Quit();
            FailWithoutDisplay("no DISPLAY or WAYLAND_DISPLAY");
        }
        _window = SDL_CreateWindow(options.Title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.Width,
                                   options.Height, SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
        if (!_window) {
            std::string reason = SDL_GetError();
            SDL_Quit();
            throw NotSupportedError("The window can't be opened: " + reason);
        }
        _renderer.emplace(_window);
    }
    ~LiveWindow() {
        _renderer.reset();
        SDL_DestroyWindow(_window);
        SDL_Quit();
    }

    void TakeEvents() {
        SDL_Event event;
        while (SDL_PollEvent(&event)) {
            Take(event);
        }
        auto& window = Window::Current();
        if (window.KeepsScreenOn == static_cast<bool>(SDL_IsScreenSaverEnabled())) {
            window.KeepsScreenOn ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
        }
        Screen::Current().SetSize(_renderer->Size());
    }

    // Brings the window to the front.
    void ComeForward() {
        SDL_RestoreWindow(_window);
        SDL_RaiseWindow(_window);
    }

    // Lets Capture use the painter and the renderer, for pictures of a part of the scene.
    void LendTools() { Capture::Current().Use(_painter, *_renderer); }

    // False if nothing has changed since the last time.
    bool Show() {
        Screen::Current().Paint(_painter);
        return _renderer->Show(_painter);
    }

private:
    [[noreturn]] static void FailWithoutDisplay(const std::string& reason) {
        throw NotSupportedError("There is no display to open a window on (" + reason +
                                "). --headless runs without one.");
    }

    void Take(const SDL_Event& event) {
        auto& window = Window::Current();
        auto& pointers = Screen::Current().Pointers();
        switch (event.type) {
            case SDL_QUIT:
                window.Quit();
                break;
            case SDL_MOUSEBUTTONDOWN:
                if (event.button.button == SDL_BUTTON_LEFT) {
                    pointers.Press(0, Point(event.button.x, event.button.y));
                }
                break;
            case SDL_MOUSEBUTTONUP:
                if (event.button.button == SDL_BUTTON_LEFT) {
                    pointers.Release(0, Point(event.button.x, event.button.y));
                }
                break;
            case SDL_MOUSEMOTION:
                pointers.Move(0, Point(event.motion.x, event.motion.y));
                break;
            case SDL_MOUSEWHEEL:
                pointers.Scroll(Point(event.wheel.mouseX, event.wheel.mouseY),
                                {event.wheel.preciseX, event.wheel.preciseY});
                break;
            case SDL_FINGERDOWN:
                pointers.Press(Finger(event.tfinger), Share(event.tfinger));
                break;
            case SDL_FINGERMOTION:
                pointers.Move(Finger(event.tfinger), Share(event.tfinger));
                break;
            case SDL_FINGERUP:
                pointers.Release(Finger(event.tfinger), Share(event.tfinger));
                break;
            case SDL_TEXTINPUT:
                pointers.Type(event.text.text);
                break;
            case SDL_KEYDOWN:
                if (event.key.keysym.sym == SDLK_BACKSPACE) {
                    pointers.Type("\b");
                } else if (event.key.keysym.sym == SDLK_RETURN || event.key.keysym.sym == SDLK_KP_ENTER) {
                    pointers.Type("\n");
                }
                if (event.key.repeat == 0) {
                    const bool isBack = event.key.keysym.sym == SDLK_ESCAPE || event.key.keysym.sym == SDLK_AC_BACK;
                    if (isBack && window.BackLeavesApp) {
                        SDL_MinimizeWindow(_window);
                    }
                    pointers.PressKey(SDL_GetKeyName(event.key.keysym.sym));
                }
                break;
            case SDL_WINDOWEVENT:
                if (event.window.event == SDL_WINDOWEVENT_EXPOSED) {
                    _renderer->ForgetShown();
                }
                TakeWindowEvent(event.window.event);
                break;
            case SDL_RENDER_DEVICE_RESET:
            case SDL_RENDER_TARGETS_RESET:
                _renderer->ForgetTextures();
                break;
            default:
                break;
        }
    }

    static void TakeWindowEvent(std::uint8_t event) {
        auto& window = Window::Current();
        if (event == SDL_WINDOWEVENT_FOCUS_GAINED || event == SDL_WINDOWEVENT_FOCUS_LOST) {
            window.Focus(event == SDL_WINDOWEVENT_FOCUS_GAINED);
        } else if (event == SDL_WINDOWEVENT_MINIMIZED) {
            window.Pause();
            RunReporting([] { Preferences::Current().Save(); });
        } else if (event == SDL_WINDOWEVENT_RESTORED) {
            window.Resume();
        }
    }

    // Window coordinates count from the top left, and may be larger units than pixels.
    Vector2 Point(int x, int y) const {
        int width = 1;
        int height = 1;
        SDL_GetWindowSize(_window, &width, &height);
        return Scaled(static_cast<float>(x) / static_cast<float>(width),
                      static_cast<float>(y) / static_cast<float>(height));
    }
    Vector2 Share(const SDL_TouchFingerEvent& finger) const { return Scaled(finger.x, finger.y); }
    static Vector2 Scaled(float x, float y) {
        auto size = Screen::Current().Size();
        return {x * size.X, (1 - y) * size.Y};
    }
    // Counts the fingers from 1, because the mouse is 0.
    static int Finger(const SDL_TouchFingerEvent& finger) { return static_cast<int>(finger.fingerId % 1'000'000) + 1; }

    SDL_Window* _window = nullptr;
    std::optional<Renderer> _renderer;
    Painter _painter;
};

void RunLive(const HostOptions& options, const std::function<Ref<Object>()>& start) {
    LiveWindow live(options);
    FrameLoop loop;
    Game game(options);
    live.LendTools();
    AudioMixer::Current().OpenDevice();
    game.StartWith(start);

    auto last = loop.Real();
    auto frame = [&] {
        auto now = loop.Real();
        loop.RunFrame(now - std::exchange(last, now));
    };
    double pausedSince = 0;
    while (game.GoesOn()) {
        auto began = loop.Real();
        RunReporting([&] { live.TakeEvents(); });
        if (game.TakeLinks()) {
            live.ComeForward();
        }
        auto& window = Window::Current();
        if (!window.IsPaused()) {
            pausedSince = began;
        } else if (!window.IsSuspendHeld() || began - pausedSince > LongestGoodbye) {
            // Nothing runs until the window is back; what happened meanwhile is no frame time.
            SDL_WaitEventTimeout(nullptr, 500);
            last = loop.Real();
            continue;
        }
        frame();
        bool isShown = false;
        if (!window.IsPaused()) {
            RunReporting([&] { isShown = live.Show(); });
        }
        auto rest = 1.0 / std::max(1, window.TargetFrameRate) - (loop.Real() - began);
        // Showing a frame has usually waited for the screen already, so a last millisecond isn't slept.
        auto early = isShown ? 0.001 : 0;
        if (rest > early) {
            std::this_thread::sleep_for(std::chrono::duration<double>(rest - early));
        }
    }
    game.End(frame, [&] { return loop.Real(); });
}

}  // namespace

void RunHost(const HostOptions& options, const std::function<Ref<Object>()>& start) {
    if (!options.IsHeadless) {
        RunLive(options, start);
        return;
    }
    int errors = 0;
    auto written = Console::Written().Subscribe([&](const std::string&, const std::string&, Console::Level level) {
        errors += level == Console::Level::Error;
    });
    options.KeepsRealTime ? RunHeadlessInRealTime(options, start) : RunHeadless(options, start);
    if (errors > 0) {
        throw InvalidOperationError("The run wrote errors: " + std::to_string(errors) + ".");
    }
}

}  // namespace Engine
