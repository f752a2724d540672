/*
 * Checks who is told what when the device's network or the simulated mode changes. The monitor,
 * the libraries' view and the simulated availability each write to one shared list, so the tests
 * see the order across all three as well as the number of events.
 */
#include <gmock/gmock.h>

#include "Engine/Testing/TestGame.h"
#include "Kavo/Core/Network/NetworkSimulator.h"
#include "Kavo/Core/TimerService/TimerService.h"

namespace Kavo::Core {

using testing::ElementsAre;
using testing::IsEmpty;

class NetworkTests : public testing::Test {
protected:
    // One test has disposed the monitor by then, so Dispose must bear a second call.
    ~NetworkTests() override { _monitor->Dispose(); }

    std::vector<std::string> ToldWith(Reachability reachability) {
        _device->Reached = reachability;
        // A little more than the second between two polls, so that one surely falls into the step.
        _game.Step(1.1);
        return std::exchange(_told, {});
    }

    TestGame _game;
    const Ref<DesktopDevice> _device = _game.Data.Device;
    const Ref<TimerService> _timers = Make<TimerService>();
    const Ref<NetworkStatusMonitor> _monitor = Make<NetworkStatusMonitor>(_timers);
    const Ref<NetworkStateMonitor> _state = Make<NetworkStateMonitor>(_monitor);
    const Ref<NetworkSimulator> _simulator = Make<NetworkSimulator>();
    const Ref<SimulatedNetworkAvailability> _simulated = Make<SimulatedNetworkAvailability>(_monitor, _simulator);

    std::vector<std::string> _told;
    // Subscribed after the simulated availability has subscribed to the same event, which is why
    // "simulated" comes before the plain word in the lists below. The list of words is declared
    // first because the handlers write to it.
    Subscription _availability = _monitor->Changed().Subscribe(
        [this](bool isAvailable) { _told.push_back(isAvailable ? "available" : "gone"); });
    Subscription _libraries = _state->NetworkAvailableChanged().Subscribe(
        [this](bool isAvailable) { _told.push_back(isAvailable ? "library: available" : "library: gone"); });
    Subscription _simulation = _simulated->Changed().Subscribe(
        [this](bool isAvailable) { _told.push_back(isAvailable ? "simulated: available" : "simulated: gone"); });
};

TEST_F(NetworkTests, TellsEachChangeOnceASecond) {
    _device->Reached = Reachability::None;
    EXPECT_FALSE(_monitor->IsAvailable()) << "Asked before it polls, it answers for the device.";
    _monitor->Initialize();
    // No time has passed: these come from the poll within Initialize. It tells of the missing
    // network although nothing was known before.
    EXPECT_THAT(std::exchange(_told, {}), ElementsAre("library: gone", "simulated: gone", "gone"));
    EXPECT_THAT(ToldWith(Reachability::None), IsEmpty());
    EXPECT_THAT(ToldWith(Reachability::Carrier),
                ElementsAre("library: available", "simulated: available", "available"));
    // The device changes to another network. Only the simulated availability doesn't tell of that.
    EXPECT_THAT(ToldWith(Reachability::Local), ElementsAre("library: available", "available"));
    EXPECT_EQ(_monitor->Status(), NetworkStatus::NonMetered());
    _monitor->Dispose();
    // The timer is gone, so the device's change goes unnoticed.
    EXPECT_THAT(ToldWith(Reachability::None), IsEmpty());
}

TEST_F(NetworkTests, CanBeSimulatedAway) {
    _monitor->Initialize();
    // Drops what the first poll told, so that only the effects of the mode remain.
    _told.clear();
    for (const auto mode : {SimulatedNetworkMode::NoNetwork, SimulatedNetworkMode::NoNetwork,
                            SimulatedNetworkMode::RoundSyncFails, SimulatedNetworkMode::Online}) {
        _simulator->SetMode(mode);
    }
    // Four settings give two events: the repeated NoNetwork isn't a change of mode, and going from
    // RoundSyncFails to Online doesn't change the availability. The monitor itself knows nothing
    // of the simulator and stays available.
    EXPECT_THAT(_told, ElementsAre("simulated: gone", "simulated: available"));
    EXPECT_TRUE(_monitor->IsAvailable());
}

}  // namespace Kavo::Core
