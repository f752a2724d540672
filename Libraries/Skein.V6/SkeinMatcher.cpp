#include "Libraries/Skein.V6/SkeinMatcher.h"

#include "Libraries/Corbel.V6/Utils/Validation.h"
#include "Libraries/Skein.V6/SkeinExceptions.h"

namespace Skein::V6 {

namespace {

struct MatchBody {
    std::string gameType;
    OrderedMap<std::string, JsonValue> params;
};
BOOST_DESCRIBE_STRUCT(MatchBody, (), (gameType, params))

struct MatchPayload {
    std::optional<std::string> gameId;
    std::optional<std::string> gameServerAddress;
    std::optional<std::string> gameAccessToken;
};
BOOST_DESCRIBE_STRUCT(MatchPayload, (), (gameId, gameServerAddress, gameAccessToken))

struct MatchAnswer {
    int status = 0;
    bool success = false;
    std::optional<MatchPayload> payload;
};
BOOST_DESCRIBE_STRUCT(MatchAnswer, (), (status, success, payload))

}  // namespace

Task<SkeinMatch> SkeinMatcher::Match(CancellationToken token) {
    auto match = co_await Settled(_api->MatchAsync(_options, token));
    token.ThrowIfCancelled();
    if (!match.IsCompleted()) {
        throw SkeinMatchingApiException(match.Error());
    }
    co_return match.Value();
}

Task<SkeinMatch> SkeinMatchingApi::MatchAsync(SkeinStartOptions options, CancellationToken token) {
    HttpRequest request{
        .Method = "POST",
        .Url = _url,
        .Body = HttpBody{.Content = Json::Write(MatchBody{options.GameType, options.MatchingParameters}),
                         .ContentType = "application/json"}};
    const auto answer = (co_await _httpClient->SendAsync<MatchAnswer>(std::move(request), std::move(token))).Content;
    if (!answer.success) {
        const CorbelIncident unknown{"Unknown", "Unknown"};
        if (answer.status == 401) {
            throw CorbelUnauthorizedHttpException("POST", _url, unknown);
        }
        throw CorbelStatusHttpException("POST", _url, answer.status, unknown);
    }
    NotNull(answer.payload, "payload");
    const auto& [gameId, gameServerAddress, gameAccessToken] = *answer.payload;
    NotBlank(gameServerAddress, "gameServerAddress");
    NotBlank(gameId, "gameId");
    NotBlank(gameAccessToken, "gameAccessToken");
    co_return SkeinMatch{*gameId, *gameServerAddress, *gameAccessToken};
}

}  // namespace Skein::V6
