/*
 * Each request names its player by a token in the body, then either lists three fixed consents or
 * stores answers to them. The stored record holds only the answers: All derives the statuses from
 * them anew, and ConsentsOf reduces these to the worst one. Both save routes end in SaveAnswers,
 * which checks, writes and then asks ConsentsOf, so a declined consent is kept and refused in the
 * same call.
 */
#include "Backend/Consents.h"

// What each player has to agree to before the first session: an age, the terms and the privacy notice.
namespace Backend {

namespace {

using Answers = OrderedMap<std::string, JsonValue>;
// The player's answers, by the consents' names.
using Record = OrderedMap<std::string, Answers>;

struct Parameter {
    std::string name;
    std::string type;
    JsonValue value;
    bool editable = true;
};
BOOST_DESCRIBE_STRUCT(Parameter, (), (name, type, value, editable))

struct Consent {
    std::string consent;
    std::string status;
    int priority = 0;
    std::vector<Parameter> parameters;
    int versionId = 1;
    std::string resourceId;
    std::string declinedResourceId;
};
BOOST_DESCRIBE_STRUCT(Consent, (), (consent, status, priority, parameters, versionId, resourceId, declinedResourceId))

struct Consents {
    std::vector<Consent> consents;
};
BOOST_DESCRIBE_STRUCT(Consents, (), (consents))

struct SaveBody {
    std::string loginToken;
    std::string refreshToken;
    Answers parameters;
};
BOOST_DESCRIBE_STRUCT(SaveBody, (), (loginToken, refreshToken, parameters))

struct BatchItem {
    std::string consent;
    Answers parameters;
};
BOOST_DESCRIBE_STRUCT(BatchItem, (), (consent, parameters))

struct BatchBody {
    std::vector<BatchItem> consents;
};
BOOST_DESCRIBE_STRUCT(BatchBody, (), (consents))

constexpr std::string_view Folder = "consents";

Record ReadAnswers(const Call& call, const std::string& player) {
    return call.Records.Read<Record>(Folder, player).value_or(Record());
}

// All consents, with the player's answers filled in.
std::vector<Consent> All(const Record& record) {
    // The first parameter of each entry matters twice: its value decides the status below, and its
    // name is what SaveAnswers demands. An entry without parameters would break both uses of
    // front().
    std::vector<Consent> consents = {
        {.consent = "age", .priority = 30, .parameters = {{"age", "int"}}},
        {.consent = "tos", .priority = 20, .parameters = {{"isAccepted", "boolean"}}},
        {.consent = "privacy", .priority = 10, .parameters = {{"isAccepted", "boolean"}}},
    };
    for (auto& consent : consents) {
        const auto answers = record.find(consent.consent);
        if (answers == record.end()) {
            consent.status = "required";
            continue;
        }
        auto& parameter = consent.parameters.front();
        const auto value = answers->second.find(parameter.name);
        parameter.value = value != answers->second.end() ? value->second : JsonValue();
        // Only a plain false declines: an age of 17 and an isAccepted of true both count as
        // accepted.
        consent.status = parameter.value == false ? "declined" : "accepted";
    }
    return consents;
}

// The player whom the body's login or refresh token belongs to, as there is no session yet.
std::string PlayerOf(const Call& call) {
    const auto body = call.Body<SaveBody>();
    const auto players = call.AllPlayers();
    // The refresh token counts only if there is no login token, and the error code below follows
    // the same choice.
    auto player = body.loginToken.empty() ? players.Owner(body.refreshToken, TokenUse::Refresh)
                                          : players.Owner(body.loginToken, TokenUse::Login);
    if (!player) {
        throw Refusal(401, body.loginToken.empty() ? "10102" : "10101", "The token has expired.");
    }
    return std::move(*player);
}

void SaveAnswers(const Call& call, const std::string& player, const std::vector<BatchItem>& items) {
    auto record = ReadAnswers(call, player);
    // Built once before the loop, this serves just for the names of consents and parameters, so it
    // doesn't matter that its statuses lag behind the changing record.
    const auto known = All(record);
    for (const auto& [name, parameters] : items) {
        const auto consent = std::ranges::find(known, name, &Consent::consent);
        if (consent == known.end()) {
            throw Refusal(404, "10114", "There is no such consent.");
        }
        if (!parameters.contains(consent->parameters.front().name)) {
            throw Refusal(400, "10104", "An answer is missing.");
        }
        record[name] = parameters;
    }
    // Nothing is written until all items have passed, so one unknown name or missing answer
    // discards the whole batch. The write has to precede the next check, since ConsentsOf reads
    // the stored record and not this local one.
    call.Records.Write(Folder, player, record);
    if (ConsentsOf(call, player) == ConsentStatus::Declined) {
        throw Refusal(403, "10108", "The player has declined a consent.");
    }
}

Answer GetAll(const Call& call) {
    return Consents{All(ReadAnswers(call, PlayerOf(call)))};
}

Answer SaveOne(const Call& call) {
    // The body is read twice: PlayerOf takes the tokens from it, and this line the answers.
    SaveAnswers(call, PlayerOf(call), {{call.PathParts.at(0), call.Body<SaveBody>().parameters}});
    return {};
}

Answer SaveAll(const Call& call) {
    SaveAnswers(call, PlayerOf(call), call.Body<BatchBody>().consents);
    return {};
}

const Service service({
    {"POST", "/consents/public/", Access::Anybody, &GetAll},
    {"POST", "/consents/public/batch/save", Access::Anybody, &SaveAll},
    {"POST", "/consents/public/*", Access::Anybody, &SaveOne},
});

}  // namespace

ConsentStatus ConsentsOf(const Call& call, const std::string& player) {
    auto worst = ConsentStatus::Accepted;
    for (const auto& consent : All(ReadAnswers(call, player))) {
        // The maximum relies on the order of the values in ConsentStatus: with the terms declined
        // and the age still required, the result is Declined, as it comes last in the enum.
        worst = std::max(worst, consent.status == "required"   ? ConsentStatus::Required
                                : consent.status == "declined" ? ConsentStatus::Declined
                                                               : ConsentStatus::Accepted);
    }
    return worst;
}

}  // namespace Backend
