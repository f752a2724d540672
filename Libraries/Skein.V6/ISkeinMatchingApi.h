#pragma once

#include "Base/Json.h"

namespace Skein::V6 {

using namespace Base;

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

// Finds a game. Any failure will do.
class ISkeinMatchingApi {
public:
    virtual ~ISkeinMatchingApi() = default;
    virtual Task<SkeinMatch> MatchAsync(SkeinStartOptions options, CancellationToken token) = 0;
};

}  // namespace Skein::V6
