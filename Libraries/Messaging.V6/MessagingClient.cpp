/*
 * Builds the path of a message: from the connector through a stream that restarts after failures
 * to a stream that hands it to the subscriptions. Confirmations go back through the same outer
 * stream. Beside this, a loop reports loopbacks to the observer while the client is wanted, if
 * loopback is enabled. Created has to run before use, since it connects the confirmations and the
 * test subscription.
 */
#include "Libraries/Messaging.V6/MessagingClient.h"

#include "Libraries/Corbel.V6/Streams/Decorators/ResilientStream.h"
#include "Libraries/Corbel.V6/Streams/StreamBuilder.h"

namespace Messaging::V6 {

namespace {

// Takes the test messages that the server sends now and then. Their content doesn't matter.
class TestMessages : public ISubscription<MessagingMessage> {
public:
    explicit TestMessages(const Ref<IAlertEventHandler>& alerts) : _alerts(alerts) {}
    const std::string& MessageType() const override { return _type; }
    Task<> HandleAsync(MessagingMessage) override {
        // Empty if alerting is off or the handler is gone; the message is then dropped.
        if (auto alerts = _alerts.lock()) {
            alerts->HandleEvent("LoopbackReceived");
        }
        return ReadyTask();
    }

private:
    const std::string _type = "test_messaging_client";
    const Weak<IAlertEventHandler> _alerts;
};

Ref<IStream<MessagingMessage>> MakeStream(const ClientParts& parts, Ref<MessagingConnector> connector,
                                          TimeSpan retryDelay) {
    return StreamBuilder(parts.LoggerFactory)
        .WithSource<MessagingMessage>(std::move(connector))
        .WithDecorator([&](Ref<IRestartableStream<MessagingMessage>> inner) -> Ref<IStream<MessagingMessage>> {
            return Make<ResilientStream<MessagingMessage>>(parts.LoggerFactory, parts.Delays, std::move(inner),
                                                           ResilienceSettings{.DelayBeforeRestart = retryDelay});
        })
        .Build();
}

}  // namespace

// Members are initialized in the order of their declaration, and the later ones use the earlier:
// the connector needs _observer, and the stream needs _connector and _subscriptions. The parts are
// read through Parts(), because the parameter has been moved into the base.
MessagingClient::MessagingClient(ClientParts parts, const MessagingClientSettings& settings, Services services)
    : ClientBase(std::move(parts)),
      _observer(std::move(services.Observer)),
      _connector(Make<MessagingConnector>(ClientConnectorServices{Parts().LoggerFactory, Parts().Delays, Network(),
                                                                  std::move(services.Connections), _observer},
                                          std::move(services.Matcher), _observer, settings.ReconnectRetryDelay,
                                          settings.Connection.TenantId)),
      _subscriptions(std::move(services.Subscriptions)),
      _messages(Make<SubscribableStream<MessagingMessage>>(
          MakeStream(Parts(), _connector, settings.ReconnectRetryDelay), _subscriptions, Parts().Runner, _observer)),
      _confirmationObserver(settings.ConfirmationObserver),
      _tickInterval(settings.Diagnostics.IsLoopbackEnabled ? settings.Diagnostics.LoopbackInterval : TimeSpan::zero()) {
}

void MessagingClient::Created() {
    ClientBase::Created();
    Ref<IAlertEventHandler> alerts = Parts().Alerts;
    if (!alerts) {
        // Stands in when alerting is off, so the confirmations get a handler in either case.
        alerts = std::make_shared<NullAlertEventHandler>();
    }
    // Weak, because the stream is given the subscriptions and these get this function; a strong
    // reference could close a circle that keeps them all alive. Once the stream is gone, a reply
    // is dropped and counts as done.
    auto send = [messages = Weak<SubscribableStream<MessagingMessage>>(_messages)](MessagingMessage reply) {
        auto stream = messages.lock();
        return stream ? stream->WriteAsync(std::move(reply), {}) : ReadyTask();
    };
    _subscriptions->SetConfirmations(Make<MessagingConfirmations>(
        Parts().LoggerFactory, Parts().Runner, std::move(alerts), std::move(send), _confirmationObserver));
    _testMessages = _subscriptions->Add(std::make_shared<TestMessages>(Parts().Alerts), false);
}

Task<> MessagingClient::End() {
    // Ends the test subscription before the stream that serves it is disposed of.
    _testMessages.Reset();
    co_await _messages->DisposeAsync();
}

void MessagingClient::OnWanted(bool isWanted) {
    // Cancels the loop that may be running and leaves a fresh source for the next, so two calls
    // with true don't leave two loops ticking.
    std::exchange(_ticking, CancellationSource()).Cancel();
    // A zero interval means no loopback, and would make the loop run without a pause.
    if (isWanted && _tickInterval > TimeSpan::zero()) {
        Forget(Tick(_ticking.Token()));
    }
}

Task<> MessagingClient::Tick(CancellationToken token) {
    const auto& [clock, delays] = std::tie(Parts().Clock, Parts().Delays);
    // After a short pause, the next tick still comes at its time.
    if (_lastTick) {
        // With an interval of 10 s and a last tick at 100 s, a restart at 104 s waits 6 s. A
        // restart at 115 s would give -5 s, so it is raised to zero and ticks at once.
        co_await delays->Delay(std::max(*_lastTick + _tickInterval - clock->Elapsed(), TimeSpan::zero()), token);
    }
    while (true) {
        if (IsNetworkAvailable()) {
            _observer->OnLoopback();
        }
        // Also set without a network, so the rhythm goes on. It is a member because it has to
        // outlive this loop for the next one to read it.
        _lastTick = clock->Elapsed();
        co_await delays->Delay(_tickInterval, token);
    }
}

}  // namespace Messaging::V6
