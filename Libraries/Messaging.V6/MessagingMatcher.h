#pragma once

#include "Libraries/Corbel.V6/Http/ICorbelHttpClient.h"
#include "Libraries/Corbel.V6/Utils/TimeoutExecutor.h"

namespace Messaging::V6 {

using namespace Corbel::V6;

// The host didn't say who it is.
class MatchingParametersProducerException : public Exception {
public:
    explicit MatchingParametersProducerException(std::exception_ptr cause)
        : Exception("Exception in matching parameters producer", std::move(cause)) {}
    const char* TypeName() const noexcept override { return "MatchingParametersProducerException"; }
};

// The messaging service didn't say where to connect.
class MessagingMatchingApiException : public Exception {
public:
    explicit MessagingMatchingApiException(std::exception_ptr cause)
        : Exception("Messaging api exception", std::move(cause)) {}
    const char* TypeName() const noexcept override { return "MessagingMatchingApiException"; }
};

// Where a client connects to, and with what.
struct MessagingMatch {
    std::string Address;
    std::string Destination;
    std::string Token;
};

// Sent as headers of the request. Called on the client's task runner, and may end on any thread.
using GetMatchingParameters = std::function<Task<OrderedMap<std::string, std::string>>(CancellationToken token)>;

// Asks the messaging service for a server, before each new connection. Never tries again by itself.
class MessagingMatcher : public Object {
public:
    MessagingMatcher(std::string serviceUrl, GetMatchingParameters getParameters, TimeSpan parametersTimeout,
                     Ref<TimeoutExecutor> timeoutExecutor, Ref<ICorbelHttpClient> httpClient)
        : _url(std::move(serviceUrl) + "/public/match"),
          _getParameters(std::move(getParameters)),
          _parametersTimeout(parametersTimeout),
          _timeoutExecutor(std::move(timeoutExecutor)),
          _httpClient(std::move(httpClient)) {}

    Task<MessagingMatch> Match(CancellationToken token);

private:
    Task<MessagingMatch> Ask(OrderedMap<std::string, std::string> parameters, CancellationToken token);

    const std::string _url;
    const GetMatchingParameters _getParameters;
    const TimeSpan _parametersTimeout;
    const Ref<TimeoutExecutor> _timeoutExecutor;
    const Ref<ICorbelHttpClient> _httpClient;
};

}  // namespace Messaging::V6
