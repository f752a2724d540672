#pragma once

namespace Kavo::Core {

// Lets the base classes of all features read and write a feature's data without knowing its type, so that their code is
// compiled once.
struct FeatureDataType {
    const Json::ValueType* Json;
    Ref<void> (*Create)();

    // Empty for null; throws a JsonError for what doesn't fit.
    Ref<void> Read(const JsonValue& json) const;
    // "null" without data.
    std::string Write(const void* data) const;
};

template <class TData>
inline constexpr FeatureDataType FeatureDataTypeOf{&Json::TypeOf<TData>(),
                                                   []() -> Ref<void> { return std::make_shared<TData>(); }};

}  // namespace Kavo::Core
