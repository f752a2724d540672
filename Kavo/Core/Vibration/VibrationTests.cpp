#include <gmock/gmock.h>

#include "Engine/Host/Vibrator.h"
#include "Engine/UI/Testing/TestCanvas.h"

#include "Kavo/Core/Vibration/HapticComponents.h"
#include "Kavo/Core/Vibration/VibrationSystem.h"

namespace Kavo::Core {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Pulsed = Vibrator::Pulsed;

struct VibrationTest : testing::Test, TestCanvas {
    VibrationTest() { Vibrator::Current() = {}; }
    ~VibrationTest() override {
        if (_system) {
            _system->Dispose();
        }
        Vibrator::Current() = {};
    }
    IVibrationSystem& Start() {
        _system = Make<VibrationSystem>();
        return *_system;
    }
    static std::vector<Pulsed> Take() { return Vibrator::Current().TakePulses(); }

private:
    Ref<VibrationSystem> _system;
};

TEST_F(VibrationTest, EachKindHasItsPulse) {
    const auto nan = std::numeric_limits<float>::quiet_NaN();
    const struct {
        bool HasAmplitude;
        VibrationRequest Request;
        std::vector<Pulsed> Expected;
    } cases[] = {
        {true, VibrationRequest::Soft(), {{30, 5}}},
        {true, VibrationRequest::Light(), {{20, 10}}},
        {true, VibrationRequest::Medium(), {{25, 40}}},
        {true, VibrationRequest::Rigid(), {{10, 80}}},
        {true, VibrationRequest::Hard().WithIntensity(0.5f), {{30, 50}}},
        {true, VibrationRequest::Hard().WithIntensity(3), {{30, 255}}},
        {true, VibrationRequest::Hard().WithIntensity(0), {{30, 1}}},
        {true, VibrationRequest::Hard().WithIntensity(nan), {{30, 1}}},
        {false, VibrationRequest::Hard().WithIntensity(2), {{98, 1}}},
        {false, VibrationRequest::Hard().WithIntensity(0), {{1, 1}}},
        {false, VibrationRequest::Hard().WithIntensity(500), {{10000, 1}}},
        {true, {static_cast<VibrationType>(5)}, {}},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(static_cast<int>(one.Request.Type));
        Vibrator::Current().HasAmplitude = one.HasAmplitude;
        Start().Vibrate(one.Request);
        EXPECT_EQ(Take(), one.Expected);
    }
    Vibrator::Current().CanVibrate = false;
    Start().Vibrate(VibrationRequest::Hard());
    EXPECT_THAT(Take(), IsEmpty());
}

TEST_F(VibrationTest, PulsesDoNotRunIntoEachOther) {
    auto& system = Start();
    Game.StepFrame(0.04);
    system.Vibrate(VibrationRequest::Medium());
    system.Vibrate(VibrationRequest::Hard());
    EXPECT_THAT(Take(), ElementsAre(Pulsed{25, 40})) << "One a frame.";
    Game.StepFrame(0.029);
    system.Vibrate(VibrationRequest::Hard());
    EXPECT_THAT(Take(), IsEmpty()) << "25 ms, and 5 to come to rest.";
    Game.StepFrame(0.002);
    system.Vibrate(VibrationRequest::Hard());
    EXPECT_THAT(Take(), ElementsAre(Pulsed{30, 100}));
}

TEST_F(VibrationTest, TheSwitchActsOnControlsToo) {
    auto button = Put<Shape>("Play", {0, 0, 200, 100})->Owner().Add<Button>();
    button->Owner().Add<HapticButton>()->Type = VibrationType::Light;
    auto tap = [&] {
        Game.StepFrame(0.1);
        Game.Tap("Play");
        return Take();
    };
    EXPECT_THAT(tap(), IsEmpty()) << "There is no vibration system yet.";
    auto& system = Start();
    EXPECT_THAT(tap(), ElementsAre(Pulsed{20, 10}));
    system.SetEnabled(false);
    EXPECT_THAT(tap(), IsEmpty());
    system.SetEnabled(true);

    auto flourish = Put("Flourish", {});
    flourish->SetActive(false);
    flourish->Add<HapticTriggerComponent>()->TriggerOnEnable = true;
    flourish->SetActive(true);
    EXPECT_THAT(Take(), ElementsAre(Pulsed{30, 5}));
}

}  // namespace
}  // namespace Kavo::Core
