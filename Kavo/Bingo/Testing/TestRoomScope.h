#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Audio/AudioPlaybackService.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Testing/TestRoom.h"
#include "Kavo/Core/Testing/TestScene.h"
#include "Kavo/Core/Vibration/IVibrationSystem.h"

namespace Kavo::Bingo {

// Remembers the cues that a room plays, and is silent.
class TestRoomSounds final : public Object, public Room::IAudioPlaybackService {
public:
    Task<> PreloadAsync(std::vector<std::string>, CancellationToken) override { return ReadyTask(); }
    void Play(const std::string& cueId) override { Played.push_back(cueId); }
    Task<> FadeOutAndStopAmbientAsync(std::string, int, CancellationToken) override { return ReadyTask(); }

    std::vector<std::string> Played;
};

class TestVibration final : public Object, public IVibrationSystem {
public:
    void Vibrate(VibrationRequest) override { Pulses++; }
    void SetEnabled(bool) override {}

    int Pulses = 0;
};

// The root scene with the services that every room has, for tests of modules:
//
//     TestRoomScope room([](ContainerBuilder& builder) {
//         Make<XToGoModule>()->Load(builder);
//         XToGoModule::LoadAtBootstrap(builder);
//     });
//     room.Root->Execute<XToGoModuleController>();
//     room.Bus->Publish(Room::CardsReadyEvent{cards});
//     EXPECT_THAT(room.Sounds->Played, ElementsAre("XToGo"));
class TestRoomScope : public TestScene {
public:
    explicit TestRoomScope(const Installer& installer = {});

    const Ref<Room::IBingoRoomEventBus> Bus = Resolve<Room::IBingoRoomEventBus>();
    const Ref<Room::TestRoom> Layout = Resolve<Room::TestRoom>();
    const Ref<TestRoomSounds> Sounds = Resolve<TestRoomSounds>();
    const Ref<TestVibration> Vibration = Resolve<TestVibration>();
};

}  // namespace Kavo::Bingo
