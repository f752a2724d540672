/*
 * Translates HTTP requests into calls of Friends. Each handler makes a Friends object for the
 * player who calls, which loads his record, and lets one method do the work. Refusals thrown there
 * or here are not caught, and the changing routes answer with nothing.
 */
#include "Backend/Friends.h"

// The routes with which players search for each other, send and answer requests, and end friendships.
namespace Backend {

namespace {

struct Other {
    std::string userId;
};
BOOST_DESCRIBE_STRUCT(Other, (), (userId))

template <void (Friends::*Action)(const std::string& player)>
Answer Do(const Call& call) {
    Friends friends(call);
    (friends.*Action)(call.Body<Other>().userId);
    return {};
}

Answer Search(const Call& call) {
    const auto player = call.Http.QueryValue("targetUserId").value_or("");
    // Looking for oneself ends like looking for an unknown player, in a 404. A missing parameter
    // is treated as an empty id.
    const auto found = player == call.Player ? JsonValue() : Friends(call).Describe(player);
    if (found.is_null()) {
        throw Refusal(404, "user_not_found", "There is no such player.");
    }
    return found;
}

Answer Delete(const Call& call) {
    Friends(call).Part(call.PathParts.at(0));
    return {};
}

// Suggestions need no actions of their own: accepting one sends a request, and declining one is
// Part, which removes the player from whatever list he is in.
const Service service({
    {"GET", "/friends-center-service/public/v1/friends/search", Access::Player, &Search},
    {"POST", "/friends-center-service/public/v1/friends/requests", Access::Player, &Do<&Friends::Ask>},
    {"POST", "/friends-center-service/public/v1/friends/requests/accept", Access::Player, &Do<&Friends::Accept>},
    {"POST", "/friends-center-service/public/v1/friends/requests/decline", Access::Player, &Do<&Friends::Part>},
    {"POST", "/friends-center-service/public/v1/friends/requests/cancel", Access::Player, &Do<&Friends::Part>},
    {"POST", "/friends-center-service/public/v1/friends/suggestions/accept", Access::Player, &Do<&Friends::Ask>},
    {"POST", "/friends-center-service/public/v1/friends/suggestions/decline", Access::Player, &Do<&Friends::Part>},
    {"DELETE", "/friends-center-service/public/v1/friends/*", Access::Player, &Delete},
});

}  // namespace

}  // namespace Backend
