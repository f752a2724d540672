#pragma once

#include <array>
#include <atomic>
#include <concepts>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <unordered_set>
#include <utility>
#include <vector>

#include <boost/json/value.hpp>

#include "Base/Collections.h"
#include "Base/Described.h"
#include "Base/Enums.h"
#include "Base/Errors.h"
#include "Base/Object.h"
#include "Base/Time.h"

namespace Base {

// Names the path ("cards[3].id") and never the content.
class JsonError : public Exception {
public:
    JsonError(std::string path, std::string problem);
    const char* TypeName() const noexcept override { return "JsonException"; }
    const std::string& Path() const noexcept { return _path; }
    const std::string& Problem() const noexcept { return _problem; }

private:
    std::string _path;
    std::string _problem;
};

// Described structs as JSON. A struct says which dialect it speaks. Without JsonRules it speaks that of the struct
// around it, and on its own Stored.
//
// Wire: camelCase names; a member must be there, unless it is a std::optional, which is left out when empty.
// Stored: names as declared, empties written as null; what is missing or null keeps its default.
//
//     struct PowerUpsDto {
//         std::optional<std::string> SkinName;
//         bool IsLocked = false;
//         static constexpr auto JsonRules = Json::Wire(Json::Member(&PowerUpsDto::IsLocked, Json::OmitDefault));
//     };
//     BOOST_DESCRIBE_STRUCT(PowerUpsDto, (), (SkinName, IsLocked))
namespace Json {

enum class Dialect : std::uint8_t { Stored, Wire };

// How a type is written and read that has no members to describe, or that is polymorphic (then for Ref<TBase>).
// Specialise it beside the type, with  static JsonValue Write(const T&)  and  static T Read(const JsonValue&). Neither
// gets a null.
template <class T>
struct Codec;

struct MemberOption {
    std::string_view Key;
    bool IsMissable = false;
    bool IsOmittedByDefault = false;
};
constexpr MemberOption Name(std::string_view name) {
    return {.Key = name};
}
// If the member is absent or null, it keeps its default. It is always written.
inline constexpr MemberOption MayBeMissing{.IsMissable = true};
// If the member is absent or null, it keeps its default. It isn't written while it has its default.
inline constexpr MemberOption OmitDefault{.IsMissable = true, .IsOmittedByDefault = true};

template <class T, class TMember>
struct MemberRule {
    using Owner = T;
    TMember T::* Pointer;
    MemberOption Option;
};
template <class T, class TMember>
constexpr MemberRule<T, TMember> Member(TMember T::* member, MemberOption option, MemberOption another = {}) {
    return {member,
            {.Key = option.Key.empty() ? another.Key : option.Key,
             .IsMissable = option.IsMissable || another.IsMissable,
             .IsOmittedByDefault = option.IsOmittedByDefault || another.IsOmittedByDefault}};
}

// One rule behind the other in memory, as the compiled reader expects them.
template <class... TRules>
struct RuleList {};
template <class TFirst, class... TRules>
struct RuleList<TFirst, TRules...> {
    constexpr RuleList(TFirst first, TRules... others) : First(first), Others(others...) {}
    TFirst First;
    [[no_unique_address]] RuleList<TRules...> Others;
};

template <class... TRules>
struct TypeRules {
    Json::Dialect Dialect;
    bool IsSnakeCase;
    RuleList<TRules...> Members;
};
// As the first argument of Wire or Stored: names in lower snake case.
struct SnakeCaseTag {};
inline constexpr SnakeCaseTag SnakeCase;

template <class... TRules>
constexpr TypeRules<TRules...> Wire(TRules... rules) {
    return {Dialect::Wire, false, {rules...}};
}
template <class... TRules>
constexpr TypeRules<TRules...> Wire(SnakeCaseTag, TRules... rules) {
    return {Dialect::Wire, true, {rules...}};
}
template <class... TRules>
constexpr TypeRules<TRules...> Stored(TRules... rules) {
    return {Dialect::Stored, false, {rules...}};
}
template <class... TRules>
constexpr TypeRules<TRules...> Stored(SnakeCaseTag, TRules... rules) {
    return {Dialect::Stored, true, {rules...}};
}

}  // namespace Json
}  // namespace Base

#include "Base/JsonTypes.h"

namespace Base::Json {

// Compact, members in declared order, equal text for equal values. NaN fails.
template <class T>
    requires(!std::convertible_to<const T&, const char*>)
std::string Write(const T& value) {
    static_assert(Detail::FormOf<T>::IsData, "It has no JSON form: describe its type, or give it a Json::Codec.");
    return Detail::Write(TypeOf<T>(), &value);
}
inline std::string Write(const char* text) {
    return Write(std::string(text));
}

template <class T>
std::string WriteIndented(const T& value) {
    return Detail::Indent(Write(value));
}

JsonValue Parse(std::string_view text);

template <class T>
T Read(std::string_view text) {
    if constexpr (std::is_same_v<T, JsonValue>) {
        return Parse(text);
    } else {
        T value{};
        Detail::Read(TypeOf<T>(), &value, text);
        return value;
    }
}

// Empty for an empty text or null.
template <class T>
std::optional<T> ReadOptional(std::string_view text) {
    std::optional<T> value;
    if (!text.empty()) {
        Detail::Read(TypeOf<std::optional<T>>(), &value, text);
    }
    return value;
}

template <class T>
JsonValue ToValue(const T& value) {
    return Parse(Write(value));
}

template <class T>
T FromValue(const JsonValue& value) {
    T result{};
    Detail::ReadValue(TypeOf<T>(), &result, value);
    return result;
}

}  // namespace Base::Json
