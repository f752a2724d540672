/*
 * The POST handler splits a multipart form into its fields, takes the next number from the "last"
 * record and writes the description and the attachment under it. The counter shares its folder
 * with the cards. The answer tells the client the number.
 */
#include "Backend/Service.h"

// Keeps support cards, each under its number: "1001.json" with its fields, "1001.zip" with its attachment.
namespace Backend {

namespace {

struct LastCard {
    std::int32_t Number = 1000;
};
BOOST_DESCRIBE_STRUCT(LastCard, (), (Number))

struct CardNumber {
    std::int32_t logId = 0;
};
BOOST_DESCRIBE_STRUCT(CardNumber, (), (logId))

constexpr std::string_view ServiceName = "client-logs";

// The fields of a form, files among them, by their names.
OrderedMap<std::string, std::string> ReadForm(const HttpCall& http) {
    const auto type = http.Headers.Get("Content-Type").value_or("");
    const auto start = type.find("boundary=");
    if (start == type.npos) {
        throw Refusal(400, "no_form");
    }
    const auto separator = "\r\n--" + type.substr(start + 9);
    // The added line break lets the first boundary, which has none before it, match the separator
    // like the others.
    const auto body = "\r\n" + http.Body;
    OrderedMap<std::string, std::string> fields;
    for (auto part = body.find(separator); part != body.npos;) {
        part += separator.size();
        const auto next = body.find(separator, part);
        const auto content = body.find("\r\n\r\n", part);
        const auto name = body.find("name=\"", part);
        // After the closing boundary there is no next one, so the rest is no part. A name counts
        // only above the blank line, not within the content.
        if (next != body.npos && content < next && name < content) {
            const auto nameStart = name + 6;
            fields[body.substr(nameStart, body.find('"', nameStart) - nameStart)] =
                body.substr(content + 4, next - content - 4);
        }
        part = next;
    }
    return fields;
}

Answer KeepCard(const Call& call) {
    auto form = ReadForm(call.Http);
    if (form["description"].empty() || form["attachment"].empty()) {
        throw Refusal(400, "incomplete_card");
    }
    auto last = call.Records.Read<LastCard>(ServiceName, "last").value_or(LastCard());
    const auto name = Text::From(++last.Number);
    // Parsing comes before the writes, so a description that isn't JSON leaves no card and doesn't
    // use up the number.
    call.Records.Write(ServiceName, name, Json::Parse(form["description"]));
    call.Records.WriteFile(ServiceName, name + ".zip", form["attachment"]);
    call.Records.Write(ServiceName, "last", last);
    return CardNumber{last.Number};
}

const Service service({
    {"POST", "/client-logs/public/api/v1/logs", Access::Anybody, &KeepCard},
});

}  // namespace

}  // namespace Backend
