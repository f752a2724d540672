#pragma once

#include "Libraries/Corbel.V6/Http/ICorbelHttpClient.h"

namespace Skein::V6 {

using namespace Corbel::V6;

// Which game is wanted. What the parameters may be, the service says.
struct SkeinStartOptions {
    std::string GameType;
    OrderedMap<std::string, JsonValue> MatchingParameters;
};

// A game that runs, and where.
struct SkeinMatch {
    std::string GameId;
    std::string GameServerAddress;
    std::string GameAccessToken;
};

// Asks the service for a game. Never tries again by itself.
class SkeinMatcher : public Object {
public:
    SkeinMatcher(std::string url, SkeinStartOptions options, Ref<ICorbelHttpClient> httpClient)
        : _url(std::move(url)), _options(std::move(options)), _httpClient(std::move(httpClient)) {}

    // What fails is a SkeinMatchingApiException.
    Task<SkeinMatch> Match(CancellationToken token);

private:
    Task<SkeinMatch> Ask(CancellationToken token);

    const std::string _url;
    const SkeinStartOptions _options;
    const Ref<ICorbelHttpClient> _httpClient;
};

}  // namespace Skein::V6
