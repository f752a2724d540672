/*
 * Polls the device's connection by timer and raises events when the status differs from the last
 * one. Initialize starts the timer and polls once, each tick polls again, and Dispose ends it.
 * NetworkStateMonitor passes the changes on to the libraries.
 */
#include "Kavo/Core/Network/NetworkStatusMonitor.h"

#include "Engine/Host/Device.h"

namespace Kavo::Core {

namespace {

constexpr auto TimerId = "network-status-poll";

NetworkStatus StatusOfDevice() {
    switch (Device().Reachability()) {
        case Reachability::None:
            return NetworkStatus::NotReachable();
        case Reachability::Carrier:
            return NetworkStatus::Metered();
        case Reachability::Local:
            return NetworkStatus::NonMetered();
    }
    // Reached only with a value outside the three above.
    ThrowOutOfRange();
}

}  // namespace

void NetworkStatusMonitor::Initialize() {
    auto timer = _timers->CreateTimer(TimerId, TimerType::Unscaled, std::numeric_limits<std::int32_t>::max());
    _ticked = timer->TimerTicked.Subscribe(this, [](NetworkStatusMonitor* self, auto) { self->PollNetworkStatus(); });
    // Gives the status at once instead of at the first tick.
    PollNetworkStatus();
}

void NetworkStatusMonitor::Dispose() {
    _ticked.Reset();
    _timers->RemoveTimer(TimerId, false);
}

NetworkStatus NetworkStatusMonitor::Status() const {
    return _status ? *_status : StatusOfDevice();
}

void NetworkStatusMonitor::PollNetworkStatus() {
    const auto status = StatusOfDevice();
    // The status is empty before the first poll, so that poll always raises both events. The new
    // status is stored first, so that listeners who ask get it, and the libraries, which hang on
    // the first event, hear of it before the listeners of Changed.
    if (status != _status) {
        _status = status;
        _statusChanged.RaiseReporting(status);
        _changed.RaiseReporting(status.IsReachable());
    }
}

void NetworkStateMonitor::Created() {
    _statusChanged = _network->NetworkStatusChanged().Subscribe(this, &NetworkStateMonitor::OnStatusChanged);
}

}  // namespace Kavo::Core
