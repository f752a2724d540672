/*
 * Lets a test or a tester take the network away without touching the device. NetworkSimulator
 * holds the mode, and two wrappers ask it: one joins it with the polled state of the device, the
 * other stops calls before they reach HttpClient. Both react to NoNetwork alone, so for them
 * RoundSyncFails is the same as Online.
 */
#pragma once

#include "Kavo/Core/Network/HttpClient.h"
#include "Kavo/Core/Network/NetworkStatusMonitor.h"

namespace Kavo::Core {

// A new mode has to be added to the description below as well, or Boost.Describe doesn't know it.
enum class SimulatedNetworkMode : std::int32_t { Online, NoNetwork, RoundSyncFails };
BOOST_DESCRIBE_ENUM(SimulatedNetworkMode, Online, NoNetwork, RoundSyncFails)

// Lets testers worsen the network of the device.
class INetworkSimulator {
public:
    virtual ~INetworkSimulator() = default;
    virtual Event<SimulatedNetworkMode>& ModeChanged() = 0;
    virtual SimulatedNetworkMode Mode() const = 0;
    virtual void SetMode(SimulatedNetworkMode mode) = 0;
};

class NetworkSimulator final : public Object, public INetworkSimulator {
public:
    Event<SimulatedNetworkMode>& ModeChanged() override { return _modeChanged; }
    SimulatedNetworkMode Mode() const override { return _mode; }
    // Setting the current mode again raises nothing. The new mode is stored before the event, so a
    // listener that asks Mode() already gets it.
    void SetMode(SimulatedNetworkMode mode) override {
        if (std::exchange(_mode, mode) != mode) {
            _modeChanged.Raise(mode);
        }
    }

private:
    SimulatedNetworkMode _mode = SimulatedNetworkMode::Online;
    Event<SimulatedNetworkMode> _modeChanged;
};

// The availability of the device's network, as far as the simulator lets it through. Changed only tells of real
// changes.
class SimulatedNetworkAvailability final : public Object, public INetworkAvailability {
public:
    SimulatedNetworkAvailability(Ref<NetworkStatusMonitor> network, Ref<INetworkSimulator> simulator)
        : _network(std::move(network)), _simulator(std::move(simulator)) {}

    // Worked out afresh on each call, so it is right even before Created and after Dispose.
    // Changed is silent at those times.
    bool IsAvailable() const override {
        return _network->IsAvailable() && _simulator->Mode() != SimulatedNetworkMode::NoNetwork;
    }
    Event<bool>& Changed() override { return _changed; }

    void Created() override {
        // Both events lead to the same Update, which ignores their values and asks IsAvailable:
        // neither source alone knows the result.
        auto update = [](SimulatedNetworkAvailability* self, const auto&) { self->Update(); };
        _networkChanged = _network->Changed().Subscribe(this, update);
        _modeChanged = _simulator->ModeChanged().Subscribe(this, update);
    }
    void Dispose() override {
        _networkChanged.Reset();
        _modeChanged.Reset();
    }

private:
    void Update() {
        const auto isAvailable = IsAvailable();
        // Going from mobile data to a local network raises the monitor's event with true again,
        // and this comparison holds it back. Switching from RoundSyncFails to Online is held back
        // in the same way.
        if (std::exchange(_lastIsAvailable, isAvailable) != isAvailable) {
            _changed.Raise(isAvailable);
        }
    }

    Ref<NetworkStatusMonitor> _network;
    Ref<INetworkSimulator> _simulator;
    // Empty until the first Update, so the first result is told whatever it is.
    std::optional<bool> _lastIsAvailable;
    Event<bool> _changed;
    Subscription _networkChanged;
    Subscription _modeChanged;
};

// Fails calls at once while the simulator takes the network away.
class SimulatedNetworkHttpClient final : public Object, public IHttpClient {
public:
    SimulatedNetworkHttpClient(Ref<HttpClient> client, Ref<INetworkSimulator> simulator)
        : _client(std::move(client)), _simulator(std::move(simulator)) {}

    // Not a coroutine: without a network the error is thrown by the call itself, before there is a
    // task. A caller that is a coroutine ends with it as usual. Calls already handed on are not
    // stopped when the mode changes.
    Task<HttpResponse> GetStringResponseAsync(HttpRequest request, RequestOptions options,
                                              CancellationToken token) override {
        ThrowWithoutNetwork();
        return _client->GetStringResponseAsync(std::move(request), std::move(options), std::move(token));
    }
    Task<Ref<HttpReply>> SendRequestAsync(HttpRequest request, RequestOptions options,
                                          CancellationToken token) override {
        ThrowWithoutNetwork();
        return _client->SendRequestAsync(std::move(request), std::move(options), std::move(token));
    }

private:
    void ThrowWithoutNetwork() const {
        if (_simulator->Mode() == SimulatedNetworkMode::NoNetwork) {
            throw NoResponseError("Simulated network failure: NoNetwork.");
        }
    }

    const Ref<HttpClient> _client;
    const Ref<INetworkSimulator> _simulator;
};

}  // namespace Kavo::Core
