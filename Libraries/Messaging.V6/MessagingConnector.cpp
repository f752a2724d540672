#include "Libraries/Messaging.V6/MessagingConnector.h"

#include "Libraries/Corbel.V6/Streams/Codecs/StreamCodec.h"

namespace Messaging::V6 {

namespace {

class Codec : public IStreamCodecHandler<MessagingMessage, CorbelMessage> {
public:
    Codec(Ref<const CorbelLogger> log, Ref<MessagingObserver> observer)
        : _log(std::move(log)), _observer(std::move(observer)) {}
    CorbelMessage Encode(const MessagingMessage& message) override { return message; }
    MessagingMessage Decode(const CorbelMessage& message) override { return MessagingMessage(message); }
    void HandleDecodeFailure(const CorbelMessage& message, const std::exception_ptr& exception) override {
        _log->Warn("Exception on decoding of a message with id " + message.Id + ". Message has been skipped",
                   exception);
        _observer->OnMessageDecodeFailed(exception);
    }

private:
    const Ref<const CorbelLogger> _log;
    const Ref<MessagingObserver> _observer;
};

}  // namespace

Task<Ref<IStream<MessagingMessage>>> MessagingConnector::Connect(CancellationToken token) {
    while (true) {
        _services.Observer->OnConnect();
        auto attempt = co_await Settled(TryToConnect(token));
        if (attempt.IsCompleted()) {
            _services.Observer->OnConnected();
            _client = attempt.Value();
            co_return Make<StreamCodec<MessagingMessage, CorbelMessage>>(
                _services.LoggerFactory, std::make_shared<Codec>(_log, _services.Observer), _client);
        }
        token.ThrowIfCancelled();
        _services.Observer->OnConnectFailed(attempt.Error());
        _log->Debug("Connect attempt failed", attempt.Error());
        co_await _services.Delays->Delay(_retryDelay, token);
    }
}

Task<Ref<ICorbelClient>> MessagingConnector::TryToConnect(CancellationToken token) {
    co_await _services.Network->Activation(token);
    auto match = co_await _services.Matcher->Match(token);
    ConnectionSettings settings(match.Address, match.Destination);
    settings.AccessToken = match.Token;
    settings.TenantId = _tenantId;
    settings.ClientInfo = _clientInfo;
    settings.ExtraParams = {{"protocol-version", "2"}};
    auto client = _services.Clients->Create(std::move(settings));
    auto started = co_await Settled(client->Start(token));
    if (!started.IsCompleted()) {
        _log->Warn("Exception on corbel connection attempt. Dispose failed corbel client", started.Error());
        (void)co_await Settled(client->DisposeAsync());
    }
    started.Rethrow();
    co_return client;
}

Task<bool> MessagingConnector::Reuse(CancellationToken token) {
    auto client = _client;
    if (!client) {
        co_return false;
    }
    co_await client->Start(std::move(token));
    co_return true;
}

}  // namespace Messaging::V6
