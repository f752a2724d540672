/*
 * Carries messages over separate HTTP requests. Reading sends one poll after the other, splits
 * each answer into frames and hands out one payload per call from a queue, while writing posts
 * each message as a single frame. A Close frame stays at the head of the queue once it gets there,
 * and from then on both reading and writing throw. Timeouts of polls are tried again, and client
 * errors become a TransportInvalidRequestException.
 */
#include "Libraries/Corbel.V6/Transport/LongPollingTransport.h"

#include "Libraries/Corbel.V6/Streams/StreamBuilder.h"
#include "Libraries/Corbel.V6/Transport/LongPollingFrame.h"

namespace Corbel::V6 {

namespace {

// Reads the time limit of a poll from the server's offer, where it may be a number or a text.
TimeSpan PollingTimeout(const OfferedTransport& offer) {
    constexpr auto key = "getPollingTimeoutMs";
    auto value = offer.parameters.find(key);
    if (value == offer.parameters.end()) {
        // The constructor calls this, so an offer without a usable timeout fails when the stream
        // is created and not at the first poll.
        throw ArgumentError("offer", std::string("There is no value for key = '") + key + "'");
    }
    try {
        return std::chrono::milliseconds(Json::FromValue<int>(value->second));
    } catch (const JsonError&) {
        throw ArgumentError("offer",
                            "Can't convert value '" + Json::Write(value->second) + "' for key " + key + " to int");
    }
}

class LongPollingSourceHandler : public Object, public IStreamSourceHandler<std::string> {
public:
    LongPollingSourceHandler(const Ref<ICorbelLoggerFactory>& loggerFactory, TransportStreamRequest request,
                             Ref<LongPollingContext> context, Ref<ICorbelHttpClient> httpClient,
                             Ref<TimeoutExecutor> timeoutExecutor)
        : _log(loggerFactory->CreateTracked<LongPollingSourceHandler>()),
          _request(std::move(request)),
          _timeout(PollingTimeout(_request.Offer)),
          _context(std::move(context)),
          _httpClient(std::move(httpClient)),
          _timeoutExecutor(std::move(timeoutExecutor)) {}

    // There is nothing to open or close, because each request is a connection of its own.
    Task<> Start(CancellationToken) override { return ReadyTask(); }
    Task<> Stop(bool) override { return ReadyTask(); }
    Task<> DisposeAsync() override { return ReadyTask(); }

    Task<std::string> ReadAsync(CancellationToken token) override {
        // An answer may hold no frame that counts, and then the next poll follows at once.
        while (_received.empty()) {
            auto body = co_await Receive(token);
            // Counted only after an answer, so a read after a failed poll uses the same number
            // again.
            _context->RequestId++;
            std::ranges::move(LongPollingFrame::ReadAll(body), std::back_inserter(_received));
        }
        // Messages before a Close are delivered first: after an answer with a, b and Close, two
        // reads return a and b, and the third throws. The Close is never removed, so later reads
        // throw too.
        ThrowIfClosed();
        auto payload = std::move(_received.front().Payload);
        _received.pop_front();
        co_return payload;
    }

    Task<> WriteAsync(std::string item, CancellationToken token) override {
        // Notices a Close only when it is at the head of the queue, so writes still go out while
        // earlier messages wait to be read.
        ThrowIfClosed();
        HttpRequest request{.Method = "POST",
                            .Url = _request.Uri.Text(),
                            .Body = HttpBody{.Content = LongPollingFrame{.Payload = std::move(item)}.Write(),
                                             .ContentType = "application/octet-stream"}};
        // Settled keeps the error as a value, so that a refusal can be translated before anything
        // else is thrown on.
        auto outcome = co_await Settled(_httpClient->SendAsync(std::move(request), nullptr, std::move(token)));
        ThrowIfRefused("Long polling sender", outcome.Error());
        outcome.Rethrow();
    }

private:
    // Sends the next poll and returns the answer. A poll that times out is sent up to three times.
    Task<std::string> Receive(CancellationToken token) {
        constexpr int attempts = 3;
        auto address = _request.Uri;
        address.Query.emplace_back("rid", std::to_string(_context->RequestId));
        // One second longer than the limit of the executor below, so that the executor's comes
        // first. With an offer of 20000 ms, these are 21 and 20 seconds.
        HttpRequest request{.Url = address.Text(), .TimeLimit = _timeout + Seconds(1)};
        for (int attempt = 1; attempt <= attempts; attempt++) {
            auto outcome = co_await Settled(_timeoutExecutor->Execute(
                "LongPollingReceiver.Receive",
                [&](CancellationToken limited) {
                    // The request is copied and not moved, because the next attempt needs it
                    // again. All attempts carry the same rid.
                    return _httpClient->SendBufferAsync(request, &LongPollingFrame::IsWhole, std::move(limited));
                },
                _timeout, token));
            if (outcome.IsCompleted()) {
                co_return outcome.Value().Content;
            }
            ThrowIfRefused("Long polling", outcome.Error());
            // Only a timeout leads to another attempt; other errors go straight to the reader.
            if (!As<TimeoutError>(outcome.Error())) {
                outcome.Rethrow();
            }
            _log->DebugFormat("ConnectionId {0}: Timeout on long polling receive ({1} / {2})", _request.ConnectionId,
                              attempt, attempts);
        }
        // Reached when the third attempt has timed out as well, so with a limit of 20 seconds
        // after about a minute.
        throw TimeoutError("All " + std::to_string(attempts) + " retry attempts have been timed out");
    }

    static void ThrowIfRefused(const std::string& who, const std::exception_ptr& error) {
        const auto* status = As<CorbelStatusHttpException>(error);
        // After a successful write there is no error, and nothing happens here.
        if (status && status->IsClientError()) {
            throw TransportInvalidRequestException(
                TransportType::HttpLongPolling, who + " got status code '" + std::to_string(status->HttpCode()) + "'");
        }
    }

    void ThrowIfClosed() const {
        if (!_received.empty() && _received.front().Kind == LongPollingFrame::Type::Close) {
            throw StoppedException("Long polling stream has been closed by a server");
        }
    }

    const Ref<const CorbelLogger> _log;
    const TransportStreamRequest _request;
    // Must stay below _request, as members are initialized in the order of their declaration and
    // this one is computed from the offer in it.
    const TimeSpan _timeout;
    const Ref<LongPollingContext> _context;
    const Ref<ICorbelHttpClient> _httpClient;
    const Ref<TimeoutExecutor> _timeoutExecutor;
    // Frames that have arrived but have not been read yet, oldest first.
    std::deque<LongPollingFrame> _received;
};

}  // namespace

// Each stream gets the same context, so the numbers of the polls go on from one stream to the
// next.
Ref<IStream<std::string>> LongPollingTransportStreamFactory::CreateTransportStream(TransportStreamRequest request) {
    return StreamBuilder(_loggerFactory)
        .WithSource<std::string>(
            Make<LongPollingSourceHandler>(_loggerFactory, std::move(request), _context, _httpClient, _timeoutExecutor))
        .Build();
}

}  // namespace Corbel::V6
