#pragma once

#include <cstddef>
#include <cstdint>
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

// A layer above gives member types that are no data (handles, assets) a companion of its own, found again as
// Member::Extra():  template <class T> inline constexpr const void* Described::Extra<Handle<T>> = &handleField<T>;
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
    // From another object of the class.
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

struct TypeInfo {
    std::vector<Member> Members;  // the bases' first, in declared order
    std::vector<Method> Methods;

    // The class's own member hides one of a base. Null if there is none.
    const Member* Find(std::string_view name) const;
    // As templates write it: "text" finds Text too.
    const Member* FindInTemplate(std::string_view name) const;
    const Method* FindMethod(std::string_view name) const;

    void AddBase(const TypeInfo& base, std::ptrdiff_t offset);
};

template <class T>
concept Class = std::is_class_v<T> && boost::describe::has_describe_members<T>::value;

namespace Detail {

template <class T, class TMember>
void AddMember(TypeInfo& info, const char* name, TMember T::* pointer) {
    // A pointer to a data member is its offset.
    info.Members.push_back({name, &Json::TypeOf<TMember>(), __builtin_bit_cast(std::ptrdiff_t, pointer)});
}

template <class TDescriptor, class T, class TReturn, class... TArgs>
void AddMethod(TypeInfo& info, TReturn (T::*)(TArgs...)) {
    static_assert(sizeof...(TArgs) <= 1, "Described functions take at most one argument.");
    info.Methods.push_back({TDescriptor::name, 0, [](void* object, [[maybe_unused]] const JsonValue& argument) {
                                (static_cast<T*>(object)->*TDescriptor::pointer)(
                                    Json::FromValue<std::remove_cvref_t<TArgs>>(argument)...);
                            }});
}

template <class TDescriptor>
void Add(TypeInfo& info) {
    using Pointer = std::remove_const_t<decltype(TDescriptor::pointer)>;
    if constexpr (std::is_member_function_pointer_v<Pointer>) {
        AddMethod<TDescriptor>(info, TDescriptor::pointer);
    } else if constexpr (std::is_member_object_pointer_v<Pointer>) {
        AddMember(info, TDescriptor::name, TDescriptor::pointer);
    }
}

}  // namespace Detail

template <class T>
const TypeInfo& Of();

namespace Detail {

template <class T, class TBase>
void AddBase(TypeInfo& info) {
    if constexpr (Class<TBase>) {
        // Any address tells where the base lies in the class.
        constexpr std::uintptr_t address = 1 << 16;
        auto* base = static_cast<TBase*>(reinterpret_cast<T*>(address));
        info.AddBase(Of<TBase>(), static_cast<std::ptrdiff_t>(reinterpret_cast<std::uintptr_t>(base) - address));
    }
}

template <class T, template <class...> class TList, class... TBases, class... TMembers>
TypeInfo MakeTypeInfo(TList<TBases...>, TList<TMembers...>) {
    TypeInfo info;
    (AddBase<T, typename TBases::type>(info), ...);
    (Add<TMembers>(info), ...);
    return info;
}

}  // namespace Detail

template <class T>
const TypeInfo& Of() {
    using namespace boost::describe;
    static const TypeInfo info = Detail::MakeTypeInfo<T>(describe_bases<T, mod_any_access>(),
                                                         describe_members<T, mod_any_access | mod_any_member>());
    return info;
}

}  // namespace Described

}  // namespace Base
