/*
 * Asks the app for parameters, sends them as headers to the messaging service and checks the
 * answer. Each of the two steps has its own exception type, so that a log tells whether the app or
 * the service failed.
 */
#include "Libraries/Messaging.V6/MessagingMatcher.h"

#include "Libraries/Corbel.V6/Utils/Validation.h"

namespace Messaging::V6 {

namespace {

struct MatchAnswer {
    std::optional<std::string> address;
    std::optional<std::string> destination;
    std::optional<std::string> token;
};
BOOST_DESCRIBE_STRUCT(MatchAnswer, (), (address, destination, token))

}  // namespace

Task<MessagingMatch> MessagingMatcher::Match(CancellationToken token) {
    auto parameters =
        co_await Settled(_timeoutExecutor->Execute("GetMatchingParameters", _getParameters, _parametersTimeout, token));
    // Comes before the check for failure, so that a cancelled caller sees a cancellation and not a
    // failed producer. The same holds after the request.
    token.ThrowIfCancelled();
    if (!parameters.IsCompleted()) {
        throw MatchingParametersProducerException(parameters.Error());
    }
    auto match = co_await Settled(Ask(parameters.Value(), token));
    token.ThrowIfCancelled();
    if (!match.IsCompleted()) {
        throw MessagingMatchingApiException(match.Error());
    }
    co_return match.Value();
}

Task<MessagingMatch> MessagingMatcher::Ask(OrderedMap<std::string, std::string> parameters, CancellationToken token) {
    HttpRequest request{.Method = "POST", .Url = _url};
    for (const auto& [name, value] : parameters) {
        request.Headers.Add(name, value);
    }
    auto answer = (co_await _httpClient->SendAsync<MatchAnswer>(std::move(request), std::move(token))).Content;
    // A blank or absent field fails here, before the values are read below, and Match() reports it
    // as a failure of the service.
    NotBlank(answer.address, "address");
    NotBlank(answer.destination, "destination");
    NotBlank(answer.token, "token");
    co_return MessagingMatch{*answer.address, *answer.destination, *answer.token};
}

}  // namespace Messaging::V6
