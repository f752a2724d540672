#pragma once

#include "Kavo/Core/Network/INetworkAvailability.h"
#include "Kavo/Core/Network/NetworkStatus.h"
#include "Kavo/Core/TimerService/ITimerService.h"
#include "Libraries/ClientLibraries.Common/INetworkStateMonitor.h"

namespace Kavo::Core {

using ClientLibraries::Common::INetworkStateMonitor;

// Asks the device for its network once a second. The infrastructure starts and ends this with the app scope; before
// that, each question goes to the device directly.
class NetworkStatusMonitor final : public Object, public INetworkAvailability {
public:
    explicit NetworkStatusMonitor(Ref<ITimerService> timers) : _timers(std::move(timers)) {}

    void Initialize();
    void PollNetworkStatus();
    void Dispose() override;

    NetworkStatus Status() const;
    Event<NetworkStatus>& NetworkStatusChanged() { return _statusChanged; }
    bool IsAvailable() const override { return Status().IsReachable(); }
    Event<bool>& Changed() override { return _changed; }

private:
    Ref<ITimerService> _timers;
    std::optional<NetworkStatus> _status;
    Event<NetworkStatus> _statusChanged;
    Event<bool> _changed;
    Subscription _ticked;
};

// Tells the service libraries when the network comes or goes.
class NetworkStateMonitor final : public Object, public INetworkStateMonitor {
public:
    explicit NetworkStateMonitor(Ref<NetworkStatusMonitor> network) : _network(std::move(network)) {}

    Event<bool>& NetworkAvailableChanged() override { return _changed; }

    void Created() override;
    void Dispose() override { _statusChanged.Reset(); }

private:
    void OnStatusChanged(const NetworkStatus& status) { _changed.RaiseReporting(status.IsReachable()); }

    Ref<NetworkStatusMonitor> _network;
    Event<bool> _changed;
    Subscription _statusChanged;
};

}  // namespace Kavo::Core
