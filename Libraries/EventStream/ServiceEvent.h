/*
 * Writes an event as one flat JSON object: the base members first, then the free fields given at
 * construction. Inserting doesn't overwrite, so a field whose name is already there is left out.
 */
#pragma once

#include "Libraries/EventStream/TypedEventBase.h"

namespace EventStream {

// An event in which the stream reports about itself.
class ServiceEvent final : public TypedEventBase {
public:
    ServiceEvent(std::string type, boost::json::object fields) : _fields(std::move(fields)) {
        EventType = std::move(type);
    }
    JsonValue ToJson() const override {
        auto json = Json::ToValue(static_cast<const TypedEventBase&>(*this));
        for (const auto& field : _fields) {
            json.as_object().insert(field);
        }
        return json;
    }

private:
    const boost::json::object _fields;
};

}  // namespace EventStream
