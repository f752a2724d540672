#pragma once

#include "Libraries/Corbel.V6/Connection/ICorbelConnectRetryStrategy.h"
#include "Libraries/Corbel.V6/Settings/TransportSettings.h"

namespace Corbel::V6 {

// How the clients of one factory behave. The factory takes a copy, so later changes do nothing.
struct CorbelClientSettings {
    TransportType PreferredTransport = TransportType::WebSocket;
    // Whether the other transport is tried when the preferred one fails.
    bool IsFallbackEnabled = true;
    // The number of attempts for each transport, at least 1.
    int TransportConnectRetryCount = 3;
    int FallbackTransportConnectRetryCount = 1;
    // The pause between attempts, and before each reconnect.
    TimeSpan ConnectRetryDelay = Seconds(1);
    // These strategies decide how often connecting and reconnecting is tried on all transports. Without a strategy, it
    // is tried once.
    Ref<ICorbelConnectRetryStrategy> ConnectRetryStrategy;
    Ref<ICorbelConnectRetryStrategy> ReconnectRetryStrategy;

    TransferMode PreferredTransferMode = TransferMode::Binary;
    ClientAckMode AckMode = ClientAckMode::Multiple;
    // Tells which messages are sent compressed. Without one, compression isn't offered.
    std::function<bool(const std::string& message)> CompressionPolicy;

    // The intervals that the client proposes to the server; zero for no heart-beats.
    TimeSpan SendHeartbeatInterval = TimeSpan::zero();
    TimeSpan ReceiveHeartbeatInterval = TimeSpan::zero();
    // The client sends a heart-beat after this part of the agreed interval.
    float HeartbeatTolerance = 0.75F;
    TimeSpan RequestTimeout = Seconds(10);
    std::string TenantId;

    TransportType FallbackTransport() const {
        return PreferredTransport == TransportType::WebSocket ? TransportType::HttpLongPolling
                                                              : TransportType::WebSocket;
    }
};

}  // namespace Corbel::V6
