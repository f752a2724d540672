/*
 * Walks the registered features and answers with those that HandsOut lets through for this call,
 * each event as a launch with its id and first room.
 */
#include "Backend/Feature.h"

// Lists the events that players may have, and from which room on.
namespace Backend {

namespace {

struct WarmUp {
    std::int32_t levelsInAdvance = 0;
    std::int32_t hoursInAdvance = 0;
    std::vector<std::string> assets;
};
BOOST_DESCRIBE_STRUCT(WarmUp, (), (levelsInAdvance, hoursInAdvance, assets))

struct Launch {
    std::string id;
    std::int32_t minLevel = 1;
    // List sets neither this nor startDate, so each launch goes out as ACTIVE from 0, whatever the
    // period of its event.
    std::string status = "ACTIVE";
    std::int64_t startDate = 0;
    WarmUp warmUp;
};
BOOST_DESCRIBE_STRUCT(Launch, (), (id, minLevel, status, startDate, warmUp))

struct AvailableFeature {
    std::string id;
    std::vector<Launch> launches;
};
BOOST_DESCRIBE_STRUCT(AvailableFeature, (), (id, launches))

struct AvailableFeatures {
    std::vector<AvailableFeature> availableFeatures;
};
BOOST_DESCRIBE_STRUCT(AvailableFeatures, (), (availableFeatures))

Answer List(const Call& call) {
    AvailableFeatures list;
    for (const auto& feature : Feature::All()) {
        if (!call.HandsOut(feature.Key())) {
            continue;
        }
        // The entry is added before the events are looked at, so a feature without any is listed
        // too, with no launches.
        auto& available = list.availableFeatures.emplace_back(feature.Key());
        for (const auto& event : feature.Events()) {
            available.launches.push_back({.id = event.Id, .minLevel = event.MinLevel});
        }
    }
    return list;
}

const Service service({
    {"GET", "/qmv-feature-availability-service/public/v1/available-features", Access::Player, &List},
});

}  // namespace

}  // namespace Backend
