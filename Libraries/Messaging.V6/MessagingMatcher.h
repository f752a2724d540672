#pragma once

#include "Libraries/Corbel.V6/Http/ICorbelHttpClient.h"
#include "Libraries/Corbel.V6/Utils/TimeoutExecutor.h"

namespace Messaging::V6 {

using namespace Corbel::V6;

// The app's function for the matching parameters has failed.
class MatchingParametersProducerException : public Exception {
public:
    explicit MatchingParametersProducerException(std::exception_ptr cause)
        : Exception("Exception in matching parameters producer", std::move(cause)) {}
    const char* TypeName() const noexcept override { return "MatchingParametersProducerException"; }
};

// The messaging service hasn't said where to connect.
class MessagingMatchingApiException : public Exception {
public:
    explicit MessagingMatchingApiException(std::exception_ptr cause)
        : Exception("Messaging api exception", std::move(cause)) {}
    const char* TypeName() const noexcept override { return "MessagingMatchingApiException"; }
};

// The server to connect to, and what it needs to know.
struct MessagingMatch {
    std::string Address;
    std::string Destination;
    std::string Token;
};

// Gives the headers for the request to the messaging service. It is called on the client's task runner, and may end on
// any thread.
using GetMatchingParameters = std::function<Task<OrderedMap<std::string, std::string>>(CancellationToken token)>;

// Asks the messaging service for a server before each new connection. It doesn't repeat a failed request.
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
