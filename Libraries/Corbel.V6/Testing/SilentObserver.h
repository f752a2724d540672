/*
 * Fills the places for observers and authorization in a client when a test has no interest in
 * them. The observer ignores what it is told, and the authorization answers at once without any
 * request.
 */
#pragma once

#include "Libraries/Corbel.V6/Auth/ICorbelAuthService.h"
#include "Libraries/Corbel.V6/Connection/ICorbelConnectRetryStrategy.h"
#include "Libraries/Corbel.V6/Events/ICorbelObserver.h"

namespace Corbel::V6 {

// For clients that nobody watches.
struct SilentObserver : ICorbelObserver, ICorbelConnectRetryHandler {
    void OnConnectCorbelCompleted() override {}
    void OnConnectCorbelFailed(const std::exception_ptr&) override {}
    void OnConnectionInterrupted(const std::exception_ptr&) override {}
    void OnConnectionRecovered() override {}
    void OnConnectPreferredTransport(TransportType) override {}
    void OnConnectPreferredTransportFailed(TransportType, const std::exception_ptr&) override {}
    void OnConnectFallbackTransport(TransportType) override {}
    void OnConnectFallbackTransportFailed(TransportType, const std::exception_ptr&) override {}
    void OnFallbackTransportConnected(TransportType, const std::exception_ptr&) override {}
    // Leaves the context as it is, so nothing about the retry is changed from here.
    void OnRetry(ICorbelConnectRetryContext&) override {}
    void OnSuccess() override {}
    void OnFailure(const std::exception_ptr&) override {}
    void OnCancelled() override {}
};

// For servers that ask for none, and have only WebSockets.
struct NoAuthorization : ICorbelAuthService {
    Task<AuthResponse> Authorize(ConnectionSettings, CancellationToken) override {
        // The only transport on offer has no parameters, which is enough for WebSockets, whereas
        // long polling would miss its timeout.
        return ReadyTask(AuthResponse{"session", {{"websocket"}}});
    }
    Task<AuthResponse> ProlongSession(ConnectionSettings, std::string, CancellationToken) override {
        // A default response, so prolonging a session succeeds but brings no new data.
        return ReadyTask(AuthResponse());
    }
};

}  // namespace Corbel::V6
