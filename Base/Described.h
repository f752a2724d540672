#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <span>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include <boost/describe/bases.hpp>
#include <boost/describe/class.hpp>
#include <boost/describe/members.hpp>
#include <boost/json/value.hpp>

namespace Base {

// A document, or a part that is carried unchanged.
using JsonValue = boost::json::value;

namespace Json {
struct ValueType;
template <class T>
constexpr const ValueType& TypeOf();
template <class T>
T FromValue(const JsonValue& value);
}  // namespace Json

// The members of described classes by name, whoever may see them: private ones and those of described bases too.
//
//     Described::Of<Label>().Find("Text")->Set(label, "Play");
//     *Described::Of<LobbyView>().Find("_title")->As<Handle<Label>>(view) = title;
namespace Described {

// A layer above gives member types that are no data (handles, assets) a companion of its own, found again through
// Member::Extra(). It stands beside the type, before any class that has such a member is described:
//
//     namespace Base::Described {
//     template <class T>
//     inline constexpr const void* Extra<Handle<T>> = &Engine::handleField<T>;
//     }
template <class T>
inline constexpr const void* Extra = nullptr;

struct Member {
    std::string_view Name;
    const Json::ValueType* Type;
    std::ptrdiff_t Offset;

    // `object` is a pointer to the very class that was asked for, not to one of its bases.
    void* In(void* object) const { return static_cast<char*>(object) + Offset; }
    const void* In(const void* object) const { return static_cast<const char*>(object) + Offset; }
    // Null if the member has another type.
    template <class T>
    T* As(void* object) const {
        return TypeId() == typeid(T) ? static_cast<T*>(In(object)) : nullptr;
    }

    const std::type_info& TypeId() const;
    const void* Extra() const;
    // Whether Get and Set work: false for handles, events, services.
    bool IsData() const;
    JsonValue Get(const void* object) const;
    // Members of a struct that the value leaves out keep what they are.
    void Set(void* object, const JsonValue& value) const;
    // Copies the member from another object of the class.
    void Copy(void* to, const void* from) const;
};

// A described member function with at most one parameter.
struct Method {
    std::string_view Name;
    std::ptrdiff_t Offset;
    void (*Function)(void* object, const JsonValue& argument);

    void Call(void* object, const JsonValue& argument = nullptr) const {
        Function(static_cast<char*>(object) + Offset, argument);
    }
};

namespace Detail {
struct Source;
struct BaseSource;
}  // namespace Detail

struct TypeInfo {
    std::vector<Member> Members;  // the bases' first, in declared order
    std::vector<Method> Methods;

    // The class's own member hides one of a base. Null if there is none.
    const Member* Find(std::string_view name) const;
    // As templates write it: "text" finds Text too.
    const Member* FindInTemplate(std::string_view name) const;
    const Method* FindMethod(std::string_view name) const;

    TypeInfo() = default;
    TypeInfo(std::span<const Detail::Source> own, std::initializer_list<Detail::BaseSource> bases);
};

template <class T>
concept Class = std::is_class_v<T> && boost::describe::has_describe_members<T>::value;

template <class T>
const TypeInfo& Of();

namespace Detail {

using Caller = void (*)(void* object, const JsonValue& argument);

// The description of one member as constant data, so that each member compiles to a line of a table and no code.
struct Source {
    const char* Name = nullptr;
    const Json::ValueType* Type = nullptr;
    const void* Pointer = nullptr;  // to the constant pointer to member, which holds its offset
    Caller Call = nullptr;
};

struct BaseSource {
    const TypeInfo* Type;
    std::ptrdiff_t Offset;
};

template <class TDescriptor, class T, class TMember>
constexpr Source MakeSource(TMember T::* const& pointer) {
    return {TDescriptor::name, &Json::TypeOf<TMember>(), &pointer};
}

template <class TDescriptor, class T, class TReturn, class... TArgs>
constexpr Source MakeSource(TReturn (T::* const&)(TArgs...)) {
    static_assert(sizeof...(TArgs) <= 1, "Described functions take at most one argument.");
    return {
        .Name = TDescriptor::name, .Call = [](void* object, [[maybe_unused]] const JsonValue& argument) {
            (static_cast<T*>(object)->*TDescriptor::pointer)(Json::FromValue<std::remove_cvref_t<TArgs>>(argument)...);
        }};
}

template <template <class...> class TList, class... TDescriptors>
constexpr std::array<Source, sizeof...(TDescriptors)> MakeSources(TList<TDescriptors...>) {
    return {MakeSource<TDescriptors>(TDescriptors::pointer)...};
}

// Doesn't use describe_members, which copies the list member by member: that took most of a struct's time to compile.
template <class T>
inline constexpr auto sources = MakeSources(boost::describe::detail::_describe_members<T>());

// The offset of the base within the class. It is the same for any address.
template <class T, class TBase>
std::ptrdiff_t OffsetOfBase() {
    if constexpr (std::is_same_v<T, TBase>) {
        return 0;
    } else {
        constexpr std::uintptr_t address = 1 << 16;
        auto* base = static_cast<TBase*>(reinterpret_cast<T*>(address));
        return static_cast<std::ptrdiff_t>(reinterpret_cast<std::uintptr_t>(base) - address);
    }
}

template <class T, class TBase>
BaseSource MakeBase() {
    if constexpr (Class<TBase>) {
        return {&Of<TBase>(), OffsetOfBase<T, TBase>()};
    } else {
        return {nullptr, 0};
    }
}

template <class T, template <class...> class TList, class... TBases>
TypeInfo MakeTypeInfo(TList<TBases...>) {
    return TypeInfo(sources<T>, {MakeBase<T, typename TBases::type>()...});
}

}  // namespace Detail

template <class T>
const TypeInfo& Of() {
    static const TypeInfo info =
        Detail::MakeTypeInfo<T>(boost::describe::describe_bases<T, boost::describe::mod_any_access>());
    return info;
}

}  // namespace Described

}  // namespace Base
