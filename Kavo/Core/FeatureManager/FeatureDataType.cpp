/*
 * Converts between JSON and data whose type the caller doesn't know; the two members supply what
 * depends on the type.
 */
#include "Kavo/Core/FeatureManager/FeatureDataType.h"

namespace Kavo::Core {

Ref<void> FeatureDataType::Read(const JsonValue& json) const {
    if (json.is_null()) {
        return nullptr;
    }
    auto data = Create();
    Json->Read(json, data.get(), {});
    return data;
}

std::string FeatureDataType::Write(const void* data) const {
    return data ? Json::Detail::Write(*Json, data) : "null";
}

}  // namespace Kavo::Core
