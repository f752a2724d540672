/*
 * Runs the sound and music services in a simulated game whose time the tests step by hand, with
 * silent sounds of one second and a small catalogue of their own. A test starts requests, steps
 * time on and compares Playing, which lists the sources heard with their volumes, or the captured
 * log. The fixture is made anew for each test, but the turns of PickKey are static and carry over
 * between tests in one process. One test loads the game's own catalogue instead and checks that
 * its cues have sounds.
 */
#include <gmock/gmock.h>

#include "Engine/Testing/TestGame.h"

#include "Kavo/Core/Assets/AssetLoader.h"
#include "Kavo/Core/Audio/AudioCueIds.h"
#include "Kavo/Core/Audio/AudioService.h"
#include "Kavo/Core/Audio/BackgroundMusicService.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Core {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Silence of a length in seconds, as a WAV file.
std::string Wave(double seconds) {
    // A sample is one byte, so a second takes 100 bytes.
    constexpr std::uint32_t rate = 100;
    const auto size = static_cast<std::uint32_t>(seconds * rate);
    std::string bytes = "RIFF    WAVEfmt ";
    // Appends the lowest byte first, as WAV wants it: add(100, 4) gives the bytes 100, 0, 0, 0.
    const auto add = [&](std::uint32_t number, int count) {
        for (int i = 0; i < count; i++) {
            bytes += static_cast<char>(number >> (8 * i));
        }
    };
    add(16, 4);
    // Two fields of 16 bits in one number: the low half is format 1, which is PCM, the high half
    // is 1 channel.
    add(0x10001, 4);
    add(rate, 4);
    // Bytes a second, the same as samples a second at one byte each.
    add(rate, 4);
    // Two fields again: 1 byte a block in the low half, 8 bits a sample in the high half.
    add(0x80001, 4);
    bytes += "data";
    add(size, 4);
    // Samples of 8 bits are unsigned, so silence is the middle value 0x80 and not 0.
    return bytes + std::string(size, '\x80');
}

template <class T>
T ValueOf(const Task<T>& task) {
    // Doesn't wait: the task must have its result by now, so callers step the game first.
    return task.State()->Value.value();
}

// The members are made before the constructor's body runs, in the order of their declaration: the
// game first, then the loader and the catalogue, which both services take.
struct AudioTest : testing::Test {
    AudioTest() {
        for (const auto* name : {"a", "b", "c", "island", "round"}) {
            Assets::Add(name, Wave(1));
        }
    }
    ~AudioTest() override {
        // The services go before the loader that they were given.
        for (const auto& service : std::initializer_list<Ref<Object>>{Sounds, MusicService, Loader}) {
            service->Dispose();
        }
    }

    TestGame Game;
    const Ref<AssetLoader> Loader = Make<AssetLoader>();
    // Holds good cues and awkward ones: a second Tap that must lose to the first, a cue with an
    // empty id that must not be found, and the key "missing", for which no sound is added.
    const Ref<AudioCatalog> Catalog = Make<AudioCatalog>(std::make_shared<AudioCues>(
        AudioCues{{{.Id = "Tap", .Keys = {"a"}, .Volume = 0.5f},
                   {.Id = "Tap", .Keys = {"b"}},
                   {.Id = "Turns", .Keys = {"a", "b", "c"}},
                   {.Id = "Late", .Keys = {"c"}},
                   {.Id = "Waves", .Keys = {"a"}, .IsLooping = true},
                   {.Id = "Gone", .Keys = {"missing"}},
                   {.Id = "Empty"},
                   {.Id = "", .Keys = {"a"}},
                   {.Id = "Island", .Group = AudioGroup::Music, .Keys = {"island"}, .Volume = 0.8f, .IsLooping = true},
                   {.Id = "Round", .Group = AudioGroup::Music, .Keys = {"round"}, .IsLooping = true},
                   {.Id = "Tracks", .Group = AudioGroup::Music, .Keys = {"island", "round"}},
                   {.Id = "Lost", .Group = AudioGroup::Music, .Keys = {"missing"}}}}));
    const Ref<SoundService> Sounds = Make<SoundService>(Loader, Catalog);
    const Ref<BackgroundMusicService> MusicService = Make<BackgroundMusicService>(Loader, Catalog);
    const Ref<IBackgroundMusicService> Music = MusicService;
    const Annalo::CapturedLog Log;

    // The sources that play, with their volumes in percent: "MusicSourceA 80".
    std::vector<std::string> Playing() const {
        std::vector<std::string> playing;
        for (const auto& root : Game.World->Roots()) {
            for (const auto& source : root->AllInChildren<AudioSource>()) {
                if (source->IsPlaying()) {
                    // Whole percents spare the tests from comparing floats, so 0.8f reads as 80.
                    playing.push_back(source->Owner().Name() + " " + std::to_string(RoundToInt(source->Volume * 100)));
                }
            }
        }
        return playing;
    }
};

TEST_F(AudioTest, ASoundPlaysOnceAFrameAndMakesRoomForTheNext) {
    auto first = Sounds->PlayAsync("Tap");
    auto second = Sounds->PlayAsync("Tap");
    Game.StepFrame();
    const auto handle = ValueOf(first);
    // The second request came in the same frame as the first, so it gives null.
    EXPECT_FALSE(ValueOf(second));
    EXPECT_THAT(Playing(), ElementsAre("AudioSource 50"));
    auto third = Sounds->PlayAsync("Tap");
    EXPECT_THAT(Playing(), ElementsAre("AudioSource 50", "AudioSource 50"));

    // The sounds last 1 s and their sources are let go after 1.1 s, so both are idle by now.
    Game.Step(1.2);
    EXPECT_THAT(Playing(), IsEmpty());
    Forget(Sounds->PlayAsync("Waves"));
    // The waves play on the source of an old handle, which must not reach them any more.
    handle->Stop();
    handle->SetVolume(0);
    Forget(handle->FadeOutAsync(100));
    Game.Step(5);
    EXPECT_THAT(Playing(), ElementsAre("AudioSource 100"));
    // Three sounds were started, but Waves took over an idle source, so there are two and not
    // three.
    EXPECT_EQ(Game.World->Find("[SoundService]")->Children().size(), 2u);
}

TEST_F(AudioTest, NoSourceIsLostToALongFrameOrAHurriedGame) {
    // With the sound in the cache, each play below starts at once and not after a load.
    Forget(Sounds->PreloadAsync({"Tap"}));
    Game.StepFrame();
    for (const float speed : {1.0f, 4.0f}) {
        Game.Loop.SetTimeScale(speed);
        for (int i = 0; i < 3; i++) {
            Forget(Sounds->PlayAsync("Tap"));
            // One round takes 0.95 + 0.2 + 0.1 = 1.25 s, enough for a sound of 1 s. At speed 4,
            // game time passes the delay of 1.1 s while the sound still plays, so the release has
            // to wait for the source.
            Game.StepFrame(0.95);
            Game.StepFrame(0.2);
            Game.Step(0.1);
        }
        // Had a round kept its source, the next play would have made a second one.
        EXPECT_EQ(Game.World->Find("[SoundService]")->Children().size(), 1u);
    }
}

TEST_F(AudioTest, SeveralSoundsOfACueTakeTurns) {
    std::vector<std::string> keys;
    for (int i = 0; i < 4; i++) {
        // The turns start at "a" only because no other test picks from this cue, as the counter
        // outlives the fixture.
        keys.push_back(Catalog->FindCue("Turns")->PickKey());
    }
    EXPECT_THAT(keys, ElementsAre("a", "b", "c", "a"));
    EXPECT_EQ(Catalog->FindCue("Tap")->PickKey(), "a");
    EXPECT_FALSE(Catalog->FindCue(""));
}

TEST_F(AudioTest, WhatCantBePlayedIsReported) {
    // Each id fails for a different reason: unknown, of another group, without keys, and with a
    // key that can't be loaded.
    for (const auto* id : {"Nothing", "Island", "Empty", "Gone"}) {
        auto playing = Sounds->PlayAsync(id);
        Game.StepFrame();
        EXPECT_FALSE(ValueOf(playing));
    }
    Forget(Music->PlayAsync("Tap"));
    MusicService->Dispose();
    // The fixture disposes of both services again at its end, so a second Dispose has to be
    // harmless.
    Sounds->Dispose();
    Forget(Sounds->PlayAsync("Tap"));
    Forget(Music->PlayAsync("Island"));
    // One line for each failed request, in the order of the requests. The last two name the key
    // and not the cue: "a" for Tap.
    EXPECT_THAT(
        Log.Lines(),
        ElementsAre(HasSubstr("Audio cue not found in catalog: Nothing"),
                    HasSubstr("Audio cue Island does not belong to Sfx"), HasSubstr("Audio cue has no clips: Empty"),
                    HasSubstr("Failed to load addressable 'missing'"), HasSubstr("Music cue not found in catalog: Tap"),
                    HasSubstr("Attempting to play sound on disposed SoundService: a"),
                    HasSubstr("Attempting to play music on disposed BackgroundMusicService: island")));
}

TEST_F(AudioTest, ASoundFadesAndIsMuted) {
    auto playing = Sounds->PlayAsync("Waves");
    Game.StepFrame();
    const auto handle = ValueOf(playing);
    Forget(handle->FadeInAsync(1000));
    Game.Step(0.25);
    // A quarter of a linear fade of 1 s up to volume 1.
    EXPECT_THAT(Playing(), ElementsAre("AudioSource 25"));
    // The newer fade takes over.
    Forget(handle->FadeAsync(0.75f, 500));
    Game.Step(2);
    EXPECT_THAT(Playing(), ElementsAre("AudioSource 75"));
    CancellationSource cancelled;
    cancelled.Cancel();
    // A token that is cancelled beforehand makes the fade jump to its end. The source plays on at
    // volume 0, so Playing still lists it.
    Forget(handle->FadeOutAsync(500, cancelled.Token()));
    EXPECT_THAT(Playing(), ElementsAre("AudioSource 0"));

    Sounds->SetMuted(true);
    // Tap shares the sound "a" with Waves, so it starts at once, on a source made after the
    // muting. Both the old source and the new one must be mute.
    Forget(Sounds->PlayAsync("Tap"));
    const auto sources = Game.World->Find("[SoundService]")->AllInChildren<AudioSource>();
    EXPECT_EQ(sources.size(), 2u);
    EXPECT_TRUE(std::ranges::all_of(sources, [](const auto& source) { return source->Mute; }));
}

TEST_F(AudioTest, AContainerEndsWhatItPlayed) {
    const auto container = Sounds->CreateContainer();
    Forget(container->PreloadAsync({"Tap", "Waves"}));
    Game.StepFrame();
    Forget(container->PlayAsync("Waves"));
    Forget(Sounds->PlayAsync("Tap"));
    // The sound "c" wasn't preloaded, so it is still loading when the container ends. The request
    // must then give null and play nothing.
    auto late = container->PlayAsync("Late");
    EXPECT_EQ(Playing().size(), 2u);
    // This also unloads "a", which Tap is playing. Tap was started past the container and must go
    // on.
    container->Dispose();
    EXPECT_THAT(Playing(), ElementsAre("AudioSource 50"));
    Game.StepFrame();
    EXPECT_FALSE(ValueOf(late));
    EXPECT_THAT(Playing(), ElementsAre("AudioSource 50"));
}

TEST_F(AudioTest, MusicCrossFades) {
    Forget(Music->PlayAsync("Island"));
    Game.Step(0.5);
    EXPECT_THAT(Playing(), ElementsAre("MusicSourceA 80"));
    auto fading = Music->CrossFadeToAsync("Round");
    // The extra frame lets the new track load. Then the fade is half way: Island has gone from 80
    // to 40, Round from 0 to 50.
    Game.Step(0.3 + 1.0 / 60);
    EXPECT_THAT(Playing(), ElementsAre("MusicSourceA 40", "MusicSourceB 50"));
    EXPECT_EQ(Music->CurrentTrackKey(), "island");
    // A popup opens meanwhile.
    Forget(Music->DuckAsync(IBackgroundMusicService::PopupDuckScale));
    Game.Step(0.31);
    EXPECT_TRUE(fading.IsFinished());
    EXPECT_EQ(Music->CurrentTrackKey(), "round");
    Game.Step(0.3);
    // The popup came during the fade, and its lower level must hold for the track that took over.
    EXPECT_THAT(Playing(), ElementsAre("MusicSourceB 30"));
    Music->RestoreVolume(300);
    Game.Step(0.3);
    EXPECT_THAT(Playing(), ElementsAre("MusicSourceB 100"));

    Forget(Music->StopAsync(500));
    Game.Step(0.5);
    EXPECT_THAT(Playing(), IsEmpty());
    EXPECT_EQ(Music->CurrentTrackKey(), "");
    EXPECT_THAT(Log.Lines(), IsEmpty());
}

TEST(AudioCatalogTest, EveryCueHasItsSounds) {
    const TestGame game;
    const auto cues = Assets::Load<AudioCues>("Settings/AudioCatalog");
    const AudioCatalog catalog(cues);
    // These ids are put together at run time, so a gap in the catalogue would show only in play.
    for (int ball = 1; ball <= 75; ball++) {
        EXPECT_TRUE(catalog.FindCue(AudioCueIds::GetBallCueId(ball))) << ball;
    }
    // One number stands for each of the other two families.
    EXPECT_TRUE(catalog.FindCue(AudioCueIds::GetPlaceCueId(3)));
    EXPECT_TRUE(catalog.FindCue(AudioCueIds::GetInRoundPUChargerCueId(3)));
    for (const auto& cue : cues->Cues) {
        EXPECT_FALSE(cue.Keys.empty()) << cue.Id;
        for (const auto& key : cue.Keys) {
            EXPECT_GT(Assets::Load<Sound>(key)->Length(), 0) << cue.Id;
        }
    }
}

// Whatever was under way, only the music that was asked for last plays in the end, at its full level.
TEST_F(AudioTest, TheNewestRequestDecidesWhichMusicPlays) {
    using Request = void (*)(IBackgroundMusicService&, CancellationToken);
    // A plain function pointer for each request lets a case list them in a row. Only round passes
    // its token on, so cancelling affects no other request.
    const Request island = [](auto& music, auto) { music.CrossFadeTo("Island", 600); };
    const Request round = [](auto& music, auto token) { Forget(music.CrossFadeToAsync("Round", 600, token)); };
    const Request stop = [](auto& music, auto) { Forget(music.StopAsync(600)); };
    const Request silence = [](auto& music, auto) { Forget(music.FadeOutAsync(100)); };
    const struct {
        const char* What;
        std::vector<Request> Requests;
        // Seconds to run after each request. 0.2 falls within the fades of 600 ms but after the
        // one of 100 ms; 0 lets the next request come before the sound has loaded.
        double After;
        std::string Expected;
    } cases[] = {
        {"back to the old track during the fade", {round, island}, 0.2, "island"},
        {"back to the old track while the new one loads", {round, island}, 0, "island"},
        {"the same track twice", {round, round}, 0.2, "round"},
        {"a track that was fading out already", {round, island, round}, 0.2, "round"},
        {"a track that is being stopped", {stop, island}, 0.2, "island"},
        {"a track that was faded out", {silence, island}, 0.2, "island"},
        {"stopped while it changes", {round, stop}, 0.2, ""},
    };
    for (const auto& one : cases) {
        for (const bool isCancelled : {false, true}) {
            SCOPED_TRACE(one.What);
            // Each case starts from Island at its full level, whatever the last one left behind.
            Music->Stop();
            Forget(Music->PlayAsync("Island"));
            Game.Step(1);
            for (std::size_t i = 0; i < one.Requests.size(); i++) {
                // Every request has a source of its own, so cancelling an older one can't touch
                // the newest.
                CancellationSource room;
                one.Requests[i](*Music, room.Token());
                Game.Step(one.After);
                // The player leaves the room, which cancels the older request.
                if (isCancelled && i + 1 < one.Requests.size()) {
                    room.Cancel();
                }
            }
            Game.Step(1);
            EXPECT_EQ(Music->CurrentTrackKey(), one.Expected);
            // Counts the sources too: the track that lost must have stopped, not just gone quiet.
            EXPECT_EQ(Playing().size(), one.Expected.empty() ? 0u : 1u);
            EXPECT_EQ(Music->IsPlaying(), !one.Expected.empty());
            if (Music->IsPlaying()) {
                // The levels of the cues: 0.8 for Island, 1 for Round.
                EXPECT_THAT(Playing().front(), HasSubstr(one.Expected == "island" ? " 80" : " 100"));
            }
        }
    }
}

// A popup that opens and closes while tracks change.
TEST_F(AudioTest, TheNewestLevelCountsAndIsThatOfTheTrack) {
    Forget(Music->PlayAsync("Island"));
    Game.Step(0.5);
    // In one pass the level comes back once Round has taken over, in the other while the fade
    // still runs and Island is asked for again. Both must end at the cue's own level, without a
    // trace of the popup.
    for (const bool changesAgain : {false, true}) {
        Music->CrossFadeTo("Round");
        Game.Step(0.2);
        Forget(Music->DuckAsync(IBackgroundMusicService::PopupDuckScale));
        if (changesAgain) {
            Music->RestoreVolume(300);
            Music->CrossFadeTo("Island");
        } else {
            // Restores the volume in the very frame in which the new track takes over.
            while (Music->CurrentTrackKey() != "round") {
                Game.StepFrame();
            }
            Music->RestoreVolume(300);
        }
        Game.Step(1.5);
        EXPECT_THAT(Playing(), ElementsAre(HasSubstr(changesAgain ? " 80" : " 100")));
        // Puts Island back for the next pass, which starts from it.
        Music->Stop();
        Forget(Music->PlayAsync("Island"));
        Game.Step(0.5);
    }
}

TEST_F(AudioTest, WhicheverTrackOfSeveralComesItIsPreloaded) {
    Forget(Music->PreloadAsync("Tracks"));
    Game.StepFrame();
    // The two keys take turns, so two plays cover both, wherever the counter stands. No frame
    // passes before the check, so a track that wasn't preloaded would be missing.
    for (int turn = 0; turn < 2; turn++) {
        Music->Stop();
        Forget(Music->PlayAsync("Tracks"));
        EXPECT_EQ(Playing().size(), 1u);
    }
}

TEST_F(AudioTest, ARequestThatComesToNothingLeavesTheFadeAlone) {
    Forget(Music->PlayAsync("Island"));
    Game.Step(0.5);
    Music->CrossFadeTo("Round");
    Game.Step(0.2);
    // The cue exists but its sound doesn't, so the request fails only in loading, while the fade
    // to Round is under way.
    Music->CrossFadeTo("Lost");
    // With the 0.2 s before, 0.8 s in all, enough for Round to finish its fade.
    Game.Step(0.6);
    EXPECT_THAT(Playing(), ElementsAre("MusicSourceB 100"));
    EXPECT_EQ(Music->CurrentTrackKey(), "round");
}

}  // namespace
}  // namespace Kavo::Core
