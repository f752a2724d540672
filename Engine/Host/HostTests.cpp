/*
 * Checks sounds, pausing, whole runs of the host and the desktop device. Tests with a TestGame
 * step its frames by hand and look at the state in between, while the host tests call RunHost,
 * which makes its own loop and comes back once the game has ended. They work on state of the whole
 * process, such as the current window, mixer and preferences, so a test that breaks such state has
 * to put it back.
 */
#include <SDL.h>
#include <SDL_mixer.h>
#include <gmock/gmock.h>

#include "Base/Files.h"
#include "Base/Testing/CapturedErrors.h"
#include "Engine/Audio/AudioMixer.h"
#include "Engine/Console.h"
#include "Engine/Host/DesktopDevice.h"
#include "Engine/Host/Host.h"
#include "Engine/Host/Window.h"
#include "Engine/Preferences.h"
#include "Engine/Testing/TestGame.h"

namespace Engine {

// Silence in 16 bits, one channel.
static std::string Wave(double seconds) {
    constexpr std::uint32_t Rate = 8000;
    // Two bytes for each sample: half a second is 4000 samples, so 8000 bytes.
    auto size = static_cast<std::uint32_t>(seconds * Rate) * 2;
    // Writes the lowest byte first, as WAV files want it: 8000 is 0x1F40 and becomes 40 1F 00 00
    // in four bytes.
    auto number = [](std::uint32_t value, int bytes) {
        std::string text;
        for (int i = 0; i < bytes; i++) {
            text += static_cast<char>(value >> (8 * i));
        }
        return text;
    };
    // The 36 are the header's 44 bytes without the first 8, which the RIFF size doesn't count.
    return "RIFF" + number(36 + size, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(1, 2) + number(Rate, 4) +
           number(Rate * 2, 4) + number(2, 2) + number(16, 2) + "data" + number(size, 4) + std::string(size, '\0');
}

TEST(AudioSourceTests, SoundsLastTheirLengthWithoutADevice) {
    TestGame game;
    auto source = SceneObject::Create("Source")->Add<AudioSource>();
    source->Clip = std::make_shared<Sound>(Wave(0.5));
    source->Play();
    // Taking the clip away doesn't end what already plays.
    source->Clip = nullptr;
    // Sounds go on in real time even if the game's time stands still: after 0.4 s of 0.5 s the
    // source still plays, after 0.6 s it doesn't.
    game.Loop.SetTimeScale(0);
    game.Step(0.4);
    EXPECT_TRUE(source->IsPlaying());
    game.Step(0.2);
    EXPECT_FALSE(source->IsPlaying());

    source->Clip = std::make_shared<Sound>(Wave(0.1));
    source->Loop = true;
    source->Play();
    // Ten times the length of the clip, so only the loop can keep the source playing.
    game.Step(1);
    EXPECT_TRUE(source->IsPlaying());
    source->Owner().SetActive(false);
    EXPECT_FALSE(source->IsPlaying());

    EXPECT_THROW(Sound("no sound"), ArgumentError);
    // The right marks aren't enough if nothing follows them.
    EXPECT_THROW(Sound("RIFF0000WAVE"), ArgumentError);
}

TEST(AudioSourceTests, SoundsReachTheDeviceOnceTheyAreDecoded) {
    // SDL's dummy driver needs no sound card. It has to be chosen before the device is opened.
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    TestGame game;
    AudioMixer::Current().OpenDevice();
    std::vector<Handle<AudioSource>> sources;
    const auto sound = std::make_shared<Sound>(Wave(5));
    for (int i = 0; i < 3; i++) {
        sources.push_back(SceneObject::Create("Source")->Add<AudioSource>());
        sources.back()->Clip = sound;
        sources.back()->Play();
    }
    // Stopped before a frame could hand its sound to the device, so two of the three are heard
    // below.
    sources[1]->Stop();
    game.Step(0.1);
    EXPECT_EQ(Mix_Playing(-1), 2);
    // The sound is decoded by now, so it reaches the device without another frame.
    sources[1]->Play();
    EXPECT_EQ(Mix_Playing(-1), 3);
    sources[0]->Owner().SetActive(false);
    EXPECT_EQ(Mix_Playing(-1), 2);
}

TEST(AudioSourceTests, TheDeviceIsBehindTheGameAndPlaysASoundToItsEnd) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    TestGame game;
    AudioMixer::Current().OpenDevice();
    auto source = SceneObject::Create("Source")->Add<AudioSource>();
    const auto play = [&](Ref<const Sound> sound) {
        source->Clip = std::move(sound);
        source->Play();
    };
    // The sound is decoded during a frame that lasts longer than the sound.
    const auto sound = std::make_shared<Sound>(Wave(30));
    play(sound);
    // One frame of 31 s outlasts the 30 s of sound, and yet the device gets to play it.
    game.StepFrame(31);
    EXPECT_EQ(Mix_Playing(-1), 1);
    game.StepFrame();
    // By the game's time the sound is over, but the device started later and is still playing it.
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_EQ(Mix_Playing(-1), 1);
    // Stopping ends only what the source plays now.
    play(sound);
    game.StepFrame();
    // The rest of the first sound and the second one play side by side.
    EXPECT_EQ(Mix_Playing(-1), 2);
    source->Stop();
    EXPECT_EQ(Mix_Playing(-1), 1);

    // What starts while the app is paused waits for its return.
    Window::Current().Pause();
    play(std::make_shared<Sound>(Wave(30)));
    game.StepFrame();
    // SDL_mixer counts paused channels as playing too, so both numbers are 2: the older sound and
    // the one that waits.
    EXPECT_EQ(Mix_Playing(-1), 2);
    EXPECT_EQ(Mix_Paused(-1), 2);
    Window::Current().Resume();
    EXPECT_EQ(Mix_Paused(-1), 0);
}

TEST(WindowTests, APausedAppStandsStillAndTellsOnce) {
    TestGame game;
    auto& window = Window::Current();
    std::string journal;
    // Subscribed first and throws, to show that the next subscriber is still told.
    auto failing = window.Paused.Subscribe([] { throw IoError("disk full"); });
    auto paused = window.Paused.Subscribe([&] { journal += "paused "; });
    auto resumed = window.Resumed.Subscribe([&] { journal += "resumed "; });
    auto focus = window.FocusChanged.Subscribe([&](bool has) { journal += has ? "focus " : "no focus "; });

    window.Focus(false);
    window.Pause();
    window.Pause();
    game.Step(1);
    // A whole second of steps adds nothing to the loop's time while the app is paused.
    EXPECT_EQ(game.Loop.Unscaled(), 0);
    {
        auto hold = window.HoldSuspend();
        EXPECT_TRUE(window.IsSuspendHeld());
    }
    EXPECT_FALSE(window.IsSuspendHeld());
    window.Resume();
    window.Focus(true);
    game.Step(1);
    EXPECT_NEAR(game.Loop.Unscaled(), 1, 0.001);
    EXPECT_EQ(journal, "no focus paused resumed focus ");
    // One error for two calls of Pause: the second call raised nothing.
    EXPECT_EQ(TestGame::TakeErrors().size(), 1u);
}

TEST(HostTests, EscapeEndsNoGame) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    // Without this hint the host takes the offscreen driver for a missing display and throws.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    int frames = 0;
    // Lives outside the start function, or the counting would end as soon as that returns.
    Subscription counting;
    RunHost({}, [&] {
        Window::Current().BackLeavesApp = true;
        SDL_Event escape{};
        escape.type = SDL_KEYDOWN;
        escape.key.keysym.sym = SDLK_ESCAPE;
        // Pushed during the first frame, so the window's loop takes it before the next one. The
        // game has to go on to its fifth frame regardless.
        SDL_PushEvent(&escape);
        counting = FrameLoop::Current().Add(Stage::Update, 0, [&] {
            if (++frames == 5) {
                // Ends the counting before quitting, because the host may run further frames while
                // it closes.
                counting.Reset();
                Window::Current().Quit();
            }
        });
        return Make<Object>();
    });
    EXPECT_EQ(frames, 5);
}

TEST(HostTests, AHeadlessRunEndsItsGameWhileFramesStillRun) {
    struct Guest : Object {
        explicit Guest(std::string& journal) : Journal(journal) {}
        void Created() override { Forget(LiveAsync()); }
        void Dispose() override {
            Journal += "disposed ";
            Life.Cancel();
        }
        Task<> LiveAsync() {
            // The cancellation mustn't leave the task as an error here, or the goodbye below would
            // be skipped.
            co_await Quietly(UntilCancelled(Life.Token()));
            co_await Delay(0.1);
            Journal += "said goodbye ";
        }
        // A reference to the test's own string, which can still be read when the guest is gone.
        std::string& Journal;
        CancellationSource Life;
    };
    std::string journal;
    // The process id keeps test runs at the same time from writing the same file.
    auto picture = std::filesystem::temp_directory_path() / ("kavo-host-" + std::to_string(getpid()) + ".png");
    RunHost({.Width = 90, .Height = 160, .IsHeadless = true, .Seconds = 0.5, .Screenshot = picture},
            [&] { return Make<Guest>(journal); });
    EXPECT_EQ(journal, "disposed said goodbye ");
    EXPECT_THAT(Files::Read(picture), testing::StartsWith("\x89PNG"));
    Files::Delete(picture);
    EXPECT_EQ(LiveCoroutines(), 0u);
}

// Leaves a delay that nobody cancels, and counts the frames after its end.
class ForgetfulGuest : public Object {
public:
    // Longer than the 3 s for which the host waits at most, so it isn't worth waiting for.
    void Created() override { Forget(Delay(60)); }
    void Dispose() override {
        // Added only when the game is disposed, so it counts the frames of closing and none
        // before.
        Counting = FrameLoop::Current().Add(Stage::Update, 0, [] { Frames++; });
    }
    // Static, because the host lets go of the guest before these frames run.
    static inline int Frames = 0;
    static inline Subscription Counting;
};

TEST(HostTests, ClosingWaitsForNoForgottenDelay) {
    RunHost({.IsHeadless = true, .Seconds = 0.1}, [] { return Make<ForgetfulGuest>(); });
    ForgetfulGuest::Counting.Reset();
    // Waiting the full 3 s would take about 180 frames of 1/60 s. The host stops after two idle
    // ones, and 10 leaves some room.
    EXPECT_LT(ForgetfulGuest::Frames, 10);
}

TEST(HostTests, SettingsThatCannotBeSavedAreReported) {
    auto& preferences = Preferences::Current();
    // No folder can be made there, so saving has to fail.
    preferences.Open("/proc/none/preferences.json");
    // Static, so that the handler can reach it without a capture and stay a plain function
    // pointer.
    static int errors;
    errors = 0;
    auto* before = SetUnhandledErrorHandler([](const std::exception_ptr&) { errors++; });
    RunHost({.IsHeadless = true, .Seconds = 0.1}, [&] {
        preferences.Set("name", "Ann");
        return nullptr;
    });
    SetUnhandledErrorHandler(before);
    // The host saves the preferences when the game is torn down, and reports the failure instead
    // of throwing it.
    EXPECT_EQ(errors, 1);
    // Forgets the impossible path and the name, which later tests would otherwise find.
    preferences = {};
}

TEST(HostTests, AHeadlessRunFailsForAnErrorThatWasOnlyWrittenDown) {
    const CapturedErrors errors;
    // The game itself starts without a failure. The host counts the error line and throws after
    // the run.
    EXPECT_THROW(RunHost({.IsHeadless = true, .Seconds = 0.1},
                         []() -> Ref<Object> {
                             Console::Error("no lobby");
                             return nullptr;
                         }),
                 InvalidOperationError);
    EXPECT_THAT(errors.Lines(), testing::ElementsAre("ERROR|Engine|no lobby"));
}

TEST(HostTests, AGameThatCannotStartEndsTheRun) {
    // What the start throws is kept until the frames have ended, and thrown from there with its
    // own type.
    EXPECT_THROW(RunHost({.IsHeadless = true}, []() -> Ref<Object> { throw IoError("no disk"); }), IoError);
    EXPECT_THROW(RunHost({.IsHeadless = true},
                         []() -> Ref<Object> {
                             // The other way to fail: the start returns, but the window quits with
                             // an error.
                             Window::Current().Quit(std::make_exception_ptr(IoError("no disk")));
                             return nullptr;
                         }),
                 IoError);
}

TEST(DeviceTests, ADesktopOpensOnlyWhatABrowserShows) {
    TestGame game;
    DesktopDevice device;
    // Has to come first, or the test would start a real browser.
    device.OpensUrls = false;
    device.OpenUrl("https://kavo.example");
    // Goes before the locale, so the answer doesn't depend on the machine.
    device.Speaks = "German";
    EXPECT_EQ(device.Language(), "German");
    device.Notify({.Id = 1, .Title = "Come back"});
    // The same id, so it takes the place of the first one.
    device.Notify({.Id = 1, .Title = "Come back soon"});
    ASSERT_EQ(device.Notifications.size(), 1u);
    EXPECT_EQ(device.Notifications[0].Title, "Come back soon");
    EXPECT_EQ(device.ScreenSize(), Vector2(1080, 1920));
}

}  // namespace Engine
