#pragma once

#include "Base/Json.h"

namespace Skein::V6 {

using namespace Base;

// The game that the player wants. The service defines the parameters.
struct SkeinStartOptions {
    std::string GameType;
    OrderedMap<std::string, JsonValue> MatchingParameters;
};

// A running game and its server.
struct SkeinMatch {
    std::string GameId;
    std::string GameServerAddress;
    std::string GameAccessToken;
};

// Finds a game for the player. It may throw any exception.
class ISkeinMatchingApi {
public:
    virtual ~ISkeinMatchingApi() = default;
    virtual Task<SkeinMatch> MatchAsync(SkeinStartOptions options, CancellationToken token) = 0;
};

}  // namespace Skein::V6
