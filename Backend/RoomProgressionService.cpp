/*
 * Answers a request for a run of consecutive rooms, after checking the two query numbers that page
 * through them.
 */
#include "Backend/Rooms.h"
#include "Backend/Service.h"
#include "Base/ParseNumber.h"

// The service that tells the game what its rooms are like.
namespace Backend {

namespace {

struct RoomSequence {
    std::vector<JsonValue> Rooms;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(RoomSequence, (), (Rooms))

int NumberFrom(const Call& call, std::string_view name, int otherwise) {
    const auto text = call.Http.QueryValue(name);
    const auto number = text ? ParseNumber<int>(*text) : otherwise;
    // A parameter that is absent takes its default; one that doesn't parse or is negative is
    // refused.
    if (!number || *number < 0) {
        throw Refusal(400, "invalid_request", std::string(name) + " is no number.");
    }
    return *number;
}

Answer ListRooms(const Call& call) {
    // Rooms count from 1 and skip from 0: skip=20 and limit=5 give rooms 21 to 25. A limit of 0
    // gives an empty list, and one above 100 is lowered to 100 without an error.
    const int first = NumberFrom(call, "skip", 0) + 1;
    const int count = std::min(NumberFrom(call, "limit", 10), 100);
    RoomSequence sequence;
    for (int number = first; number < first + count; number++) {
        sequence.Rooms.push_back(Rooms::Describe(number));
    }
    return sequence;
}

const Service service({
    {"GET", "/kavo-room-progression/public/room-progression/v1/rooms", Access::Player, &ListRooms},
});

}  // namespace

}  // namespace Backend
