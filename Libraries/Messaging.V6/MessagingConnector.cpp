/*
 * Supplies the messaging part of connecting: where the server is, and which connection to keep for
 * the next start.
 */
#include "Libraries/Messaging.V6/MessagingConnector.h"

namespace Messaging::V6 {

Task<Ref<IStream<MessagingMessage>>> MessagingConnector::Connect(CancellationToken token) {
    // Set only after success, so an interrupted attempt leaves nothing new for Reuse().
    _connection = co_await ConnectUntilSuccess(std::move(token));
    _observer->OnConnected();
    co_return MessagesOf<MessagingMessage>(_connection);
}

Task<ConnectionSettings> MessagingConnector::FindServer(CancellationToken token) {
    auto match = co_await _matcher->Match(std::move(token));
    ConnectionSettings settings(match.Address, match.Destination);
    settings.AccessToken = match.Token;
    settings.TenantId = _tenantId;
    settings.ClientInfo = _clientInfo;
    settings.ExtraParams = {{"protocol-version", "2"}};
    co_return settings;
}

Task<bool> MessagingConnector::Reuse(CancellationToken token) {
    // The local reference keeps the connection alive if ForgetConnection() runs during the start.
    auto connection = _connection;
    if (!connection) {
        co_return false;
    }
    co_await connection->Start(std::move(token));
    co_return true;
}

}  // namespace Messaging::V6
