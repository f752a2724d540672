/*
 * Merges an event's own members and those of its shared context into one JSON object.
 */
#include "Kavo/Core/Analytics/AnalyticsEvent.h"

namespace Kavo::Core {

JsonValue AnalyticsEvent::ToJson() const {
    auto json = Json::ToValue(*this);
    if (Context) {
        // The converted context needs a name here, as a temporary could die before the loop reads
        // its members.
        for (const auto context = Json::ToValue(*Context); const auto& member : context.as_object()) {
            json.as_object().insert(member);
        }
    }
    return json;
}

}  // namespace Kavo::Core
