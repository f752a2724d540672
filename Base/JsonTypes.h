#pragma once

// How each type becomes JSON: thin fronts that hand pointers to the compiled reader and writer. Included by Json.h.
namespace Base::Json {

class Writer;
struct Place;

// How the reader and the writer handle a type. For types without data (handles, events), both functions are null.
struct ValueType {
    void (*WriteData)(Writer& out, const void* value);
    void (*ReadData)(const JsonValue& json, void* value, const Place& place);
    // For types that have an empty state, which is null in JSON. The functions above never get an empty value.
    bool (*IsEmpty)(const void* value);
    void (*Clear)(void* value);
    void (*Copy)(void* to, const void* from);  // null without data
    bool IsOptional;                           // a std::optional
    const std::type_info* Id;
    const void* Extra;

    void Write(Writer& out, const void* value) const;
    void Read(const JsonValue& json, void* value, const Place& place) const;
};

// How the structs at a place write their members' names, unless they have rules of their own.
struct Style {
    Json::Dialect Dialect = Dialect::Stored;
    bool IsSnakeCase = false;
    bool operator==(const Style&) const = default;
};

// Where the reader stands, for its errors, and which style applies there.
struct Place {
    const Place* Parent = nullptr;
    std::string_view Name;
    std::size_t Index = 0;
    Json::Style Style;

    std::string Path() const;
    [[noreturn]] void Fail(std::string problem) const;
};

// Appends JSON to its text. Every value in a list or object is followed by a comma; the end replaces the last one.
class Writer {
public:
    std::string Text;
    Json::Style Style;
    bool IsKey = false;

    void Null() { Text.append("null", 4); }
    void String(std::string_view text);
    void Value(const JsonValue& value);
    void Close(char bracket) {
        if (Text.back() == ',') {
            Text.back() = bracket;
        } else {
            Text += bracket;
        }
    }
    // A map's key: any value whose form is a text or a number.
    void Key(const ValueType& type, const void* key);
};

inline void ValueType::Write(Writer& out, const void* value) const {
    if (IsEmpty && IsEmpty(value)) {
        out.Null();
    } else {
        WriteData(out, value);
    }
}

inline void ValueType::Read(const JsonValue& json, void* value, const Place& place) const {
    if (!json.is_null()) {
        ReadData(json, value, place);
    } else if (Clear) {
        Clear(value);
    } else {
        place.Fail("is null");
    }
}

namespace Detail {

std::string Write(const ValueType& type, const void* value);
std::string Indent(std::string_view compact);
void Read(const ValueType& type, void* value, std::string_view text);
void ReadValue(const ValueType& type, void* value, const JsonValue& json);

const boost::json::array& ListOf(const JsonValue& json, const Place& place);
const boost::json::object& ObjectOf(const JsonValue& json, const Place& place);
void ReadItem(const ValueType& type, const JsonValue& json, void* item, const Place& place, std::size_t index);
// Writes items that lie one behind the other in memory.
void WriteItems(Writer& out, const ValueType& type, const void* items, std::size_t count, std::size_t itemSize);
void ReadItems(const ValueType& type, const boost::json::array& json, void* items, std::size_t count,
               std::size_t itemSize, const Place& place);
void ReadEntry(const ValueType& keyType, void* key, const ValueType& type, void* value,
               const boost::json::key_value_pair& entry, const Place& place);
// Writes the entries of a map without an order of its own, sorted by the texts of their keys.
void WriteSorted(Writer& out, const ValueType& keyType, const ValueType& type,
                 const std::vector<std::pair<const void*, const void*>>& entries);
[[noreturn]] void RethrowAt(const JsonError& error, const Place& place);
// For codecs that keep a value. The reader frees its document at the end, and with it all copies that use the
// document's memory. Returns the value itself if it lasts, otherwise `copy`, which is then filled.
const JsonValue& Lasting(const JsonValue& json, JsonValue& copy);

void WriteEnum(Writer& out, std::int64_t value, const Enums::Table& table);
std::int64_t ReadEnum(const JsonValue& json, const Place& place, const Enums::Table& table);

// What every MemberRule is in memory.
struct OffsetRule {
    std::ptrdiff_t Offset;
    MemberOption Option;
};

struct StructRules {
    Json::Style Style;
    bool FollowsOuter = true;  // the struct has no rules of its own
    std::vector<OffsetRule> Members;

    // `shifts` tells for each rule where in the struct the class lies that declares the rule's member.
    void Add(const void* rules, std::initializer_list<std::ptrdiff_t> shifts);
};

// The members of a struct under its rules.
class StructType {
public:
    // `defaults` is a fresh object, if there can be one.
    StructType(const Described::TypeInfo& type, const StructRules& rules, const void* defaults);
    void Write(Writer& out, const void* value) const;
    void Read(const JsonValue& json, void* value, const Place& place) const;

private:
    // Returns this struct as it is written in the style of the struct around it.
    const StructType& In(const Style& outer) const;

    struct Field {
        std::string Name;
        std::string Key;  // with quotes and colon, as it is written
        std::string Default;
        const ValueType* Type;
        std::ptrdiff_t Offset;
        bool IsLeftOutWhenEmpty;
        bool IsLeftOutByDefault;
        bool IsRequired;
    };
    std::vector<Field> _fields;
    Style _style;
    const Described::TypeInfo* _followed = nullptr;
    mutable std::array<std::atomic<const StructType*>, 4> _others{};  // this struct in other styles; made at first use
};

template <class T>
inline constexpr bool isOptional = false;
template <class T>
inline constexpr bool isOptional<std::optional<T>> = true;

template <class T>
concept HasCodec = requires(const T& value, const JsonValue& json) {
    { Codec<T>::Write(value) } -> std::convertible_to<JsonValue>;
    { Codec<T>::Read(json) } -> std::convertible_to<T>;
};

template <class T>
concept HasToJson = requires(const T& value) {
    { value.ToJson() } -> std::convertible_to<JsonValue>;
};

// A type has no data, unless a specialisation below says how it is written.
template <class T>
struct Form {
    static constexpr bool IsData = false;
};

template <class T>
struct CodecForm {
    static constexpr bool IsData = true;
    static bool IsEmpty(const void* value)
        requires std::constructible_from<bool, const T&> && std::constructible_from<T, std::nullptr_t>
    {
        return !*static_cast<const T*>(value);
    }
    static void Clear(void* value)
        requires std::constructible_from<bool, const T&> && std::constructible_from<T, std::nullptr_t>
    {
        *static_cast<T*>(value) = nullptr;
    }
    static void Write(Writer& out, const void* value) { out.Value(Codec<T>::Write(*static_cast<const T*>(value))); }
    static void Read(const JsonValue& json, void* value, const Place& place) {
        try {
            JsonValue copy;
            *static_cast<T*>(value) = Codec<T>::Read(Lasting(json, copy));
        } catch (const JsonError& error) {
            RethrowAt(error, place);
        }
    }
};

template <class T>
using FormOf =
    typename std::conditional_t<HasCodec<T>, std::type_identity<CodecForm<T>>, std::type_identity<Form<T>>>::type;

// Numbers and switches are compiled once, in JsonTypes.cpp.
template <class T>
    requires std::is_arithmetic_v<T>
struct Form<T> {
    static constexpr bool IsData = true;
    static void Write(Writer& out, const void* value);
    static void Read(const JsonValue& json, void* value, const Place& place);
};

template <>
struct Form<std::string> {
    static constexpr bool IsData = true;
    static void Write(Writer& out, const void* value) { out.String(*static_cast<const std::string*>(value)); }
    static void Read(const JsonValue& json, void* value, const Place& place);
};

template <>
struct Form<UtcTime> {
    static constexpr bool IsData = true;
    static void Write(Writer& out, const void* value);
    static void Read(const JsonValue& json, void* value, const Place& place);
};

template <>
struct Form<JsonValue> {
    static constexpr bool IsData = true;
    static void Write(Writer& out, const void* value) { out.Value(*static_cast<const JsonValue*>(value)); }
    static void Read(const JsonValue& json, void* value, const Place&) { *static_cast<JsonValue*>(value) = json; }
    static bool IsEmpty(const void* value) { return static_cast<const JsonValue*>(value)->is_null(); }
    static void Clear(void* value) { *static_cast<JsonValue*>(value) = nullptr; }
};

template <class T>
    requires std::is_enum_v<T>
struct Form<T> {
    static constexpr bool IsData = boost::describe::has_describe_enumerators<T>::value;
    static void Write(Writer& out, const void* value) {
        WriteEnum(out, static_cast<std::int64_t>(*static_cast<const T*>(value)), Enums::TableOf<T>());
    }
    static void Read(const JsonValue& json, void* value, const Place& place) {
        *static_cast<T*>(value) = static_cast<T>(ReadEnum(json, place, Enums::TableOf<T>()));
    }
};

template <class T>
struct Form<std::optional<T>> {
    static constexpr bool IsData = FormOf<T>::IsData;
    static void Write(Writer& out, const void* value) {
        TypeOf<T>().Write(out, &**static_cast<const std::optional<T>*>(value));
    }
    static void Read(const JsonValue& json, void* value, const Place& place) {
        TypeOf<T>().Read(json, &static_cast<std::optional<T>*>(value)->emplace(), place);
    }
    static bool IsEmpty(const void* value) { return !*static_cast<const std::optional<T>*>(value); }
    static void Clear(void* value) { static_cast<std::optional<T>*>(value)->reset(); }
};

template <class T>
struct Form<Ref<T>> {
    using Value = std::remove_const_t<T>;
    static constexpr bool IsData = FormOf<Value>::IsData;
    static void Write(Writer& out, const void* value) {
        TypeOf<Value>().Write(out, static_cast<const Ref<T>*>(value)->get());
    }
    static void Read(const JsonValue& json, void* value, const Place& place) {
        if constexpr (std::default_initializable<Value>) {
            auto object = Make<Value>();
            TypeOf<Value>().Read(json, object.get(), place);
            *static_cast<Ref<T>*>(value) = std::move(object);
        } else {
            place.Fail("has a type that is only written");
        }
    }
    static bool IsEmpty(const void* value) { return !*static_cast<const Ref<T>*>(value); }
    static void Clear(void* value) { static_cast<Ref<T>*>(value)->reset(); }
};

template <class TList>
struct ListForm {
    using Item = typename TList::value_type;
    static constexpr bool IsData = FormOf<Item>::IsData;
    static void Write(Writer& out, const void* value) {
        out.Text += '[';
        for (const Item& item : *static_cast<const TList*>(value)) {
            TypeOf<Item>().Write(out, &item);
            out.Text += ',';
        }
        out.Close(']');
    }
    static void Read(const JsonValue& json, void* value, const Place& place) {
        auto& list = *static_cast<TList*>(value);
        const auto& items = ListOf(json, place);
        list.clear();
        for (std::size_t i = 0; i < items.size(); i++) {
            Item item{};
            ReadItem(TypeOf<Item>(), items[i], &item, place, i);
            list.insert(list.end(), std::move(item));
        }
    }
};
template <>
struct Form<std::vector<bool>> : ListForm<std::vector<bool>> {};
template <class T>
struct Form<std::set<T>> : ListForm<std::set<T>> {};
template <class T>
struct Form<OrderedSet<T>> : ListForm<OrderedSet<T>> {};

template <class T>
struct Form<std::vector<T>> {
    static constexpr bool IsData = FormOf<T>::IsData;
    static void Write(Writer& out, const void* value) {
        const auto& list = *static_cast<const std::vector<T>*>(value);
        WriteItems(out, TypeOf<T>(), list.data(), list.size(), sizeof(T));
    }
    static void Read(const JsonValue& json, void* value, const Place& place) {
        auto& list = *static_cast<std::vector<T>*>(value);
        const auto& items = ListOf(json, place);
        // Quicker to compile than resize(), which could also have to move items.
        std::vector<T>(items.size()).swap(list);
        ReadItems(TypeOf<T>(), items, list.data(), list.size(), sizeof(T), place);
    }
};

template <class T, std::size_t Size>
struct Form<std::array<T, Size>> {
    static constexpr bool IsData = FormOf<T>::IsData;
    static void Write(Writer& out, const void* value) {
        WriteItems(out, TypeOf<T>(), static_cast<const std::array<T, Size>*>(value)->data(), Size, sizeof(T));
    }
    static void Read(const JsonValue& json, void* value, const Place& place) {
        ReadItems(TypeOf<T>(), ListOf(json, place), static_cast<std::array<T, Size>*>(value)->data(), Size, sizeof(T),
                  place);
    }
};

// A list of two.
template <class TFirst, class TSecond>
struct Form<std::pair<TFirst, TSecond>> {
    using Pair = std::pair<TFirst, TSecond>;
    static constexpr bool IsData = FormOf<TFirst>::IsData && FormOf<TSecond>::IsData;
    static void Write(Writer& out, const void* value) {
        out.Text += '[';
        TypeOf<TFirst>().Write(out, &static_cast<const Pair*>(value)->first);
        out.Text += ',';
        TypeOf<TSecond>().Write(out, &static_cast<const Pair*>(value)->second);
        out.Text += ']';
    }
    static void Read(const JsonValue& json, void* value, const Place& place) {
        const auto& items = ListOf(json, place);
        if (items.size() != 2) {
            place.Fail("has another number of items");
        }
        ReadItem(TypeOf<TFirst>(), items[0], &static_cast<Pair*>(value)->first, place, 0);
        ReadItem(TypeOf<TSecond>(), items[1], &static_cast<Pair*>(value)->second, place, 1);
    }
};

template <class TMap, bool HasOrder>
struct MapForm {
    using Key = typename TMap::key_type;
    using Value = typename TMap::mapped_type;
    static constexpr bool IsData = FormOf<Key>::IsData && FormOf<Value>::IsData;
    static void Write(Writer& out, const void* value) {
        const auto& map = *static_cast<const TMap*>(value);
        if constexpr (HasOrder) {
            out.Text += '{';
            for (const auto& [key, mapped] : map) {
                out.Key(TypeOf<Key>(), &key);
                TypeOf<Value>().Write(out, &mapped);
                out.Text += ',';
            }
            out.Close('}');
        } else {
            std::vector<std::pair<const void*, const void*>> entries;
            for (const auto& [key, mapped] : map) {
                entries.emplace_back(&key, &mapped);
            }
            WriteSorted(out, TypeOf<Key>(), TypeOf<Value>(), entries);
        }
    }
    static void Read(const JsonValue& json, void* value, const Place& place) {
        auto& map = *static_cast<TMap*>(value);
        map.clear();
        for (const auto& entry : ObjectOf(json, place)) {
            Key key{};
            Value mapped{};
            ReadEntry(TypeOf<Key>(), &key, TypeOf<Value>(), &mapped, entry, place);
            map.insert_or_assign(std::move(key), std::move(mapped));
        }
    }
};
template <class TKey, class TValue>
struct Form<OrderedMap<TKey, TValue>> : MapForm<OrderedMap<TKey, TValue>, true> {};
template <class TKey, class TValue>
struct Form<std::map<TKey, TValue>> : MapForm<std::map<TKey, TValue>, true> {};
template <class TKey, class TValue>
struct Form<std::unordered_map<TKey, TValue>> : MapForm<std::unordered_map<TKey, TValue>, false> {};

template <class T, class... TRules>
void AddRules(StructRules& rules, const TypeRules<TRules...>& typeRules) {
    static_assert(((sizeof(TRules) == sizeof(OffsetRule)) && ...));
    rules.Add(&typeRules.Members, {Described::Detail::OffsetOfBase<T, typename TRules::Owner>()...});
}

template <class T, class TBase>
void AddBaseRules(StructRules& rules) {
    if constexpr (requires { TBase::JsonRules; }) {
        AddRules<T>(rules, TBase::JsonRules);
    }
}

template <class T, template <class...> class TList, class... TBases>
StructType MakeStructType(TList<TBases...>) {
    StructRules rules;
    if constexpr (requires { T::JsonRules; }) {
        rules.Style = {T::JsonRules.Dialect, T::JsonRules.IsSnakeCase};
        rules.FollowsOuter = false;
        // Bases keep the member rules that they name themselves.
        (AddBaseRules<T, typename TBases::type>(rules), ...);
        AddRules<T>(rules, T::JsonRules);
        if constexpr (std::default_initializable<T>) {
            const T defaults{};
            return StructType(Described::Of<T>(), rules, &defaults);
        }
    }
    return StructType(Described::Of<T>(), rules, nullptr);
}

constexpr bool AreAllData(std::span<const Described::Detail::Source> members) {
    for (const auto& member : members) {
        if (member.Type && !member.Type->WriteData) {
            return false;
        }
    }
    return true;
}

template <class T>
const StructType& StructTypeOf() {
    static_assert(AreAllData(Described::Detail::sources<T>),
                  "A member has no JSON form: describe its type, or give it a Json::Codec.");
    static const StructType type =
        MakeStructType<T>(boost::describe::describe_bases<T, boost::describe::mod_any_access>());
    return type;
}

template <Described::Class T>
struct Form<T> {
    static constexpr bool IsData = true;
    static void Write(Writer& out, const void* value) { StructTypeOf<T>().Write(out, value); }
    static void Read(const JsonValue& json, void* value, const Place& place) {
        StructTypeOf<T>().Read(json, value, place);
    }
};

// Types that are known only by their base class write themselves with ToJson().
template <class T>
    requires(!Described::Class<T> && HasToJson<T>)
struct Form<T> {
    static constexpr bool IsData = true;
    static void Write(Writer& out, const void* value) { out.Value(static_cast<const T*>(value)->ToJson()); }
    static void Read(const JsonValue&, void*, const Place& place) { place.Fail("has a type that is only written"); }
};

template <class T>
constexpr ValueType MakeType() {
    using Data = FormOf<T>;
    ValueType type{.Id = &typeid(T), .Extra = Described::Extra<T>};
    if constexpr (Data::IsData) {
        type.WriteData = Data::Write;
        type.ReadData = Data::Read;
        if constexpr (std::is_copy_assignable_v<T>) {
            type.Copy = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
        }
        if constexpr (requires { Data::Clear; }) {
            type.IsEmpty = Data::IsEmpty;
            type.Clear = Data::Clear;
        }
    }
    type.IsOptional = isOptional<T>;
    return type;
}

template <class T>
inline constexpr ValueType valueType = MakeType<T>();

}  // namespace Detail

template <class T>
constexpr const ValueType& TypeOf() {
    return Detail::valueType<T>;
}

}  // namespace Base::Json
