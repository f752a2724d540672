/*
 * Feature objects put copies of themselves into one shared list as they are constructed, and
 * EventData::For fills in the placeholders of an event's JSON.
 */
#include "Backend/Feature.h"

#include <boost/algorithm/string/replace.hpp>

namespace Backend {

static std::vector<Feature>& Features() {
    // A local static is made at its first use, so a Feature constructed at program start in
    // another source file finds the list ready.
    static std::vector<Feature> features;
    return features;
}

std::string EventData::For(const EventCall& call) const {
    auto json = _make(call);
    boost::replace_all(json, "{server}", "http://" + call.Http.Headers.Get("Host").value_or("") + "/");
    boost::replace_all(json, "{player}", call.Player);
    boost::replace_all(json, "{begins}", std::to_string(call.Begins));
    boost::replace_all(json, "{ends}", std::to_string(call.Ends));
    return json;
}

Feature::Feature(std::string key, std::vector<FeatureEvent> events) : _key(std::move(key)), _events(std::move(events)) {
    Features().push_back(*this);
}

const std::vector<Feature>& Feature::All() {
    return Features();
}

}  // namespace Backend
