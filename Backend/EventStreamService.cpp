/*
 * Clients post events as one JSON text per line, and Collect appends them to a single stored
 * record that GetLatest returns. The request ids are kept beside the events, so a delivery sent
 * again is acknowledged but not stored twice. Both lists are cut to their newest 500 entries, each
 * on its own.
 */
#include "Backend/Service.h"

// Collects the events of all games. The latest can be read, newest last:
//
//     curl http://127.0.0.1:PORT/client-event-stream/latest
namespace Backend {

namespace {

struct Collected {
    // The ids of the requests that were collected, so that a repeated one isn't counted again.
    std::vector<std::string> Requests;
    std::vector<JsonValue> Events;
};
BOOST_DESCRIBE_STRUCT(Collected, (), (Requests, Events))

struct Delivery {
    std::string Result = "OK";
};
BOOST_DESCRIBE_STRUCT(Delivery, (), (Result))

constexpr std::string_view ServiceName = "client-event-stream";

template <class T>
void Limit(std::vector<T>& items) {
    constexpr std::ptrdiff_t most = 500;
    // Of 503 items the first 3 go; of 200 none. The minimum keeps the end of the range from lying
    // before the beginning.
    items.erase(items.begin(), items.end() - std::min(std::ssize(items), most));
}

Answer Collect(const Call& call) {
    auto collected = call.Records.Read<Collected>(ServiceName, "latest").value_or(Collected());
    const auto request = call.Http.Headers.Get("Request_Id").value_or("");
    if (request.empty()) {
        throw Refusal(400, "no_request_id");
    }
    // All lines are parsed before any is stored, so one bad line refuses the whole request, and
    // its id isn't remembered.
    std::vector<JsonValue> events;
    for (std::string_view lines = call.Http.Body; !lines.empty();) {
        const auto line = lines.substr(0, lines.find('\n'));
        // A last line without a line break has no extra character to remove, hence the minimum.
        lines.remove_prefix(std::min(line.size() + 1, lines.size()));
        try {
            events.push_back(Json::Parse(line));
        } catch (const JsonError& error) {
            throw Refusal(400, "invalid_event", error.Message());
        }
    }
    if (std::ranges::count(collected.Requests, request) == 0) {
        collected.Requests.push_back(request);
        std::ranges::move(events, std::back_inserter(collected.Events));
        Limit(collected.Requests);
        Limit(collected.Events);
        call.Records.Write(ServiceName, "latest", collected);
    }
    return Delivery();
}

Answer GetLatest(const Call& call) {
    return call.Records.Read<Collected>(ServiceName, "latest").value_or(Collected()).Events;
}

const Service service({
    {"POST", "/client-event-stream/authenticated/events/file", Access::Player, &Collect},
    {"POST", "/client-event-stream/non-authenticated/events/file", Access::Anybody, &Collect},
    {"GET", "/client-event-stream/latest", Access::Anybody, &GetLatest},
});

}  // namespace

}  // namespace Backend
