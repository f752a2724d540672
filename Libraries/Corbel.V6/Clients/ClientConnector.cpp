#include "Libraries/Corbel.V6/Clients/ClientConnector.h"

namespace Corbel::V6 {

Task<Ref<ICorbelClient>> ClientConnector::ConnectUntilSuccess(CancellationToken token) {
    while (true) {
        _services.Observer->OnConnect();
        auto attempt = co_await Settled(TryToConnect(token));
        if (attempt.IsCompleted()) {
            co_return attempt.Value();
        }
        token.ThrowIfCancelled();
        _services.Observer->OnConnectFailed(attempt.Error());
        _log->Debug("Connect attempt failed", attempt.Error());
        co_await _services.Delays->Delay(_retryDelay, token);
    }
}

Task<Ref<ICorbelClient>> ClientConnector::TryToConnect(CancellationToken token) {
    co_await _services.Network->Activation(token);
    auto connection = _services.Connections->Create(co_await FindServer(token));
    auto started = co_await Settled(connection->Start(token));
    if (!started.IsCompleted()) {
        _log->Warn("Exception on corbel connection attempt. Dispose failed corbel client", started.Error());
        (void)co_await Settled(connection->DisposeAsync());
    }
    started.Rethrow();
    co_return connection;
}

}  // namespace Corbel::V6
