/*
 * The game sends the features it asks about, with hashes of the data that it holds, and gets back
 * the events, their times and only the data whose hash differs. For each event, the outer Tell
 * makes an EventCall, SetRun puts the times of the run into it, and the inner Tell produces and
 * hashes the JSON. SetRun has to come first, because the JSON may contain those times. The two
 * routes differ in whether events that the game didn't name are told as well.
 */
#include "Backend/Feature.h"
#include "Base/Crypto.h"

// Tells the game which events its features have, and what it doesn't know of them yet.
namespace Backend {

namespace {

struct AskedEvent {
    std::string eventId;
    std::string configHash;
    std::string stateHash;
    JsonValue parameters;
};
BOOST_DESCRIBE_STRUCT(AskedEvent, (), (eventId, configHash, stateHash, parameters))

struct AskedFeature {
    std::string featureKey;
    std::vector<AskedEvent> events;
};
BOOST_DESCRIBE_STRUCT(AskedFeature, (), (featureKey, events))

struct AvailabilityContext {
    std::int32_t userLevel = 1;
};
BOOST_DESCRIBE_STRUCT(AvailabilityContext, (), (userLevel))

struct Question {
    AvailabilityContext availabilityContext;
    std::vector<AskedFeature> features;
};
BOOST_DESCRIBE_STRUCT(Question, (), (availabilityContext, features))

struct ToldEvent {
    std::string eventId;
    std::optional<std::string> runId;
    std::optional<std::int64_t> startTimeSec;
    std::optional<std::int64_t> endTimeSec;
    std::optional<std::string> configHash;
    std::optional<JsonValue> configuration;
    std::optional<std::vector<std::string>> triggers;
    std::optional<std::vector<std::string>> placements;
    std::optional<std::int32_t> cooldown;
    std::optional<std::string> stateHash;
    std::optional<JsonValue> state;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(ToldEvent, (),
                      (eventId, runId, startTimeSec, endTimeSec, configHash, configuration, triggers, placements,
                       cooldown, stateHash, state))

struct ToldFeature {
    std::string featureKey;
    std::vector<ToldEvent> events;
};
BOOST_DESCRIBE_STRUCT(ToldFeature, (), (featureKey, events))

struct Error {
    std::string featureKey;
    std::string code;
    std::string message;
};
BOOST_DESCRIBE_STRUCT(Error, (), (featureKey, code, message))

struct Told {
    std::vector<ToldFeature> features;
    std::vector<Error> errors;
};
BOOST_DESCRIBE_STRUCT(Told, (), (features, errors))

// Sets the call's times to the event's current run, or to the next one if none is on.
void SetRun(EventCall& call, const FeatureEvent& event) {
    if (event.Period == 0) {
        // The game takes an event without a start only if it is the default one.
        call.Begins = 1;
        return;
    }
    const auto seconds = std::chrono::floor<std::chrono::seconds>(call.Now).time_since_epoch().count() - event.Begins;
    // In the gap after a run, the next one is taken. With a Period of 86400, Begins 3600 and Lasts
    // 7200, the time 871200 gives 867600 seconds: run 10 with a rest of 3600, so it is on, from
    // 867600 to 874800. At 885600 the rest is 18000, so run 11 is told, which begins at 954000.
    call.Run = seconds / event.Period + (seconds % event.Period < event.Lasts ? 0 : 1);
    call.Begins = event.Begins + call.Run * event.Period;
    call.Ends = call.Begins + event.Lasts;
}

// What the game is told of the event; empty if this player doesn't have it.
std::optional<ToldEvent> Tell(const EventCall& call, const FeatureEvent& event, const AskedEvent& asked) {
    ToldEvent told{.eventId = event.Id,
                   .startTimeSec = call.Begins,
                   .triggers = event.Triggers,
                   .placements = event.Placements,
                   .cooldown = event.Cooldown};
    // Without a period, runId and endTimeSec stay unset, so the Ends of 0 isn't sent as a time.
    if (event.Period != 0) {
        told.runId = std::to_string(call.Run);
        told.endTimeSec = call.Ends;
    }
    // Fills in the hash, and the value only if the game's hash is another one. False means that
    // the data came out empty, and then neither is set.
    auto add = [&](const EventData& data, const std::string& known, auto& hash, auto& value) {
        const auto json = data.For(call);
        if (json.empty()) {
            return false;
        }
        // The hash is taken of the final text, with the placeholders replaced, so a new run
        // changes it if the text names the run's times.
        hash = Crypto::Hex(Crypto::Sha1(json));
        if (hash != known) {
            value = Json::Parse(json);
        }
        return true;
    };
    if (event.Configuration && !add(event.Configuration, asked.configHash, told.configHash, told.configuration)) {
        return std::nullopt;
    }
    // The result is ignored on purpose of the rule: an empty state leaves its two fields unset,
    // but the event is still told, unlike with an empty configuration.
    if (event.State) {
        add(event.State, asked.stateHash, told.stateHash, told.state);
    }
    return told;
}

Answer Tell(const Call& call, bool onlyAsked) {
    Told told;
    const auto question = call.Body<Question>();
    for (const auto& asked : question.features) {
        ToldFeature feature{asked.featureKey, {}};
        const auto known = std::ranges::find(Feature::All(), asked.featureKey, &Feature::Key);
        bool hasAny = false;
        const auto isThere = known != Feature::All().end() && call.HandsOut(asked.featureKey);
        // The conditional makes a copy of the events, which lives as long as the loop; no
        // reference to an event may be kept beyond it. It also keeps `known` from being
        // dereferenced if the feature wasn't found.
        for (const auto& event : !isThere ? std::vector<FeatureEvent>() : known->Events()) {
            const auto askedEvent = std::ranges::find(asked.events, event.Id, &AskedEvent::eventId);
            const auto isAsked = askedEvent != asked.events.end();
            if (!event.Configuration && !event.State) {
                continue;
            }
            // Set before the event is known to be asked for or told, so a feature can be named
            // with an empty list. That is how the game learns to drop an event whose configuration
            // came out empty.
            hasAny = true;
            if (isAsked || !onlyAsked) {
                // An event that the game didn't name counts as one with no hashes and no
                // parameters, so its data is sent in full.
                const auto had = isAsked ? *askedEvent : AskedEvent();
                // Each event needs a call of its own, as SetRun writes the times into it. The
                // level that the game reports serves as the room.
                EventCall eventCall(call, question.availabilityContext.userLevel, had.parameters);
                SetRun(eventCall, event);
                if (auto told = Tell(eventCall, event, had)) {
                    feature.events.push_back(std::move(*told));
                }
            }
        }
        // Only features with events are named: the game deletes the events of a named feature that aren't listed.
        if (hasAny) {
            told.features.push_back(std::move(feature));
        } else {
            // This also answers for features that HandsOut holds back and for those whose events
            // have neither a configuration nor a state.
            told.errors.push_back({asked.featureKey, "FEATURE_NOT_FOUND", "The game goes by what it has."});
        }
    }
    return told;
}

// The first route tells all events of the named features, the second only those whose ids are in
// the question.
const Service service({
    {"POST", "/kavo-feature-gateway-service/public/features/v2/state", Access::Player,
     [](const Call& call) { return Tell(call, false); }},
    {"POST", "/kavo-feature-gateway-service/public/features/v2/state/events", Access::Player,
     [](const Call& call) { return Tell(call, true); }},
});

}  // namespace

}  // namespace Backend
