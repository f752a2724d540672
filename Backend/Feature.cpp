#include "Backend/Feature.h"

namespace Backend {

static std::vector<Feature>& Features() {
    static std::vector<Feature> features;
    return features;
}

Feature::Feature(std::string key, std::vector<FeatureEvent> events) : _key(std::move(key)), _events(std::move(events)) {
    Features().push_back(*this);
}

const std::vector<Feature>& Feature::All() {
    return Features();
}

}  // namespace Backend
