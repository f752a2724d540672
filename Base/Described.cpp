/*
 * Finds the members and methods of described classes by name and works on them through untyped
 * pointers. The constructor takes over the tables of the bases, shifts their offsets to the
 * derived class and appends the class's own entries; lookups then run backwards. Get, Set and Copy
 * add a member's offset to the object's address and leave the rest to the functions of its Type,
 * once CheckData has let it pass.
 */
#include "Base/Described.h"

#include <ranges>

#include "Base/Json.h"
#include "Base/Text.h"

namespace Base::Described {

const std::type_info& Member::TypeId() const {
    return *Type->Id;
}

const void* Member::Extra() const {
    return Type->Extra;
}

bool Member::IsData() const {
    return Type->WriteData != nullptr;
}

static void CheckData(const Member& member) {
    if (!member.IsData()) {
        throw NotSupportedError("The member " + std::string(member.Name) + " holds no data.");
    }
}

// The result is a snapshot, made by writing the member and parsing that; later changes to the
// object don't show in it.
JsonValue Member::Get(const void* object) const {
    CheckData(*this);
    return Json::Parse(Json::Detail::Write(*Type, In(object)));
}

void Member::Set(void* object, const JsonValue& value) const {
    CheckData(*this);
    Type->Read(value, In(object), Json::Place{.Name = Name});
}

void Member::Copy(void* to, const void* from) const {
    CheckData(*this);
    Type->Copy(In(to), In(from));
}

// Searches from the end, because a class's own members stand behind those of its bases.
template <class T>
static const T* FindLast(const std::vector<T>& all, std::string_view name) {
    for (const auto& one : std::views::reverse(all)) {
        if (one.Name == name) {
            return &one;
        }
    }
    return nullptr;
}

const Member* TypeInfo::Find(std::string_view name) const {
    return FindLast(Members, name);
}

const Member* TypeInfo::FindInTemplate(std::string_view name) const {
    const auto* found = Find(name);
    // The exact name wins; otherwise only the first letter is raised, so "fontSize" finds FontSize
    // but "fontsize" doesn't.
    if (!found && !name.empty()) {
        auto capitalized = Text::Upper(name.substr(0, 1)) + std::string(name.substr(1));
        found = Find(capitalized);
    }
    return found;
}

const Method* TypeInfo::FindMethod(std::string_view name) const {
    return FindLast(Methods, name);
}

TypeInfo::TypeInfo(std::span<const Detail::Source> own, std::initializer_list<Detail::BaseSource> bases) {
    for (const auto& base : bases) {
        // MakeBase gives no type for a base that isn't described.
        if (!base.Type) {
            continue;
        }
        // Changes a copy, because the base's own table must keep its offsets. A member at 8 in a
        // base at 16 ends up at 24.
        for (auto member : base.Type->Members) {
            member.Offset += base.Offset;
            Members.push_back(member);
        }
        for (auto method : base.Type->Methods) {
            method.Offset += base.Offset;
            Methods.push_back(method);
        }
    }
    for (const auto& source : own) {
        if (source.Call) {
            // The offset is 0 because Call casts to the class itself; classes derived from it add
            // theirs.
            Methods.push_back({source.Name, 0, source.Call});
        } else {
            // Under the Itanium C++ ABI a pointer to a data member is stored as its offset in a
            // ptrdiff_t, so its bytes can be read without knowing the member's type.
            std::ptrdiff_t offset;
            std::memcpy(&offset, source.Pointer, sizeof(offset));
            Members.push_back({source.Name, source.Type, offset});
        }
    }
}

}  // namespace Base::Described
