/*
 * Turns C++ values into JSON text and back through type-erased forms: a ValueType reads and writes
 * what a void pointer points to, and structs, lists, maps and enums reach their parts through it.
 * Writing appends to a Writer, whose containers put a comma after each item and finish with Close.
 * Reading first builds the whole Boost.JSON document in ParseInto, then hands its parts down with
 * a Place, a chain on the call stack that names the spot when something fails. The Style carried
 * by both decides the dialect and the spelling of names.
 */
#include "Base/Json.h"

#include <charconv>

#include <boost/json/basic_parser_impl.hpp>
#include <boost/json/monotonic_resource.hpp>
#include <boost/json/value_stack.hpp>

#include "Base/ParseNumber.h"
#include "Base/Text.h"

namespace Base {

// The base is initialized first, so the message is put together before path and problem are moved
// away. "a.b" and "is missing" give "JSON: a.b is missing.". Both parts are also kept on their
// own, which lets RethrowAt put a longer path in front.
JsonError::JsonError(std::string path, std::string problem)
    : Exception("JSON: " + (path.empty() ? "the document" : path) + " " + problem + "."),
      _path(std::move(path)),
      _problem(std::move(problem)) {}

}  // namespace Base

namespace Base::Json {

// Climbs to the root first and adds its own step on the way back, as in "players[2].name". A place
// without a name is an item of a list, unless it has no parent: that is the root, whose path is
// empty.
std::string Place::Path() const {
    std::string path = Parent ? Parent->Path() : "";
    if (!Name.empty()) {
        path += (path.empty() ? "" : ".") + std::string(Name);
    } else if (Parent) {
        path += "[" + Text::From(Index) + "]";
    }
    return path;
}

// Throws in every case, and ListOf and ReadInteger rely on that. The path is put together only
// here, so reading without errors never pays for it.
void Place::Fail(std::string problem) const {
    throw JsonError(Path(), std::move(problem));
}

// Copies the text in runs: written marks where the part that isn't copied yet begins, and only a
// character that needs an escape ends a run. For a, line feed, b it appends a, then the escape,
// then b.
void Writer::String(std::string_view text) {
    Text += '"';
    std::size_t written = 0;
    for (std::size_t i = 0; i < text.size();) {
        auto byte = static_cast<unsigned char>(text[i]);
        if (byte >= 0x20 && byte < 0x80 && byte != '"' && byte != '\\') [[likely]] {
            i++;
            continue;
        }
        auto start = i;
        // Moves i past the whole character. A real U+FFFD in the text takes three bytes, so one
        // that took a single byte stands for a damaged byte.
        char32_t character = Text::NextCharacter(text, i);
        // Damaged bytes are replaced, because they would make the whole document unreadable.
        bool isDamaged = character == 0xFFFD && i == start + 1;
        if (byte >= 0x80 && !isDamaged) {
            // Whole characters beyond ASCII need no escape. They stay in the current run and are
            // copied with it.
            continue;
        }
        // Copies the clean run up to this character, then starts the next one behind it, so the
        // character itself appears only in the form chosen below.
        Text.append(text, written, start - written);
        written = i;
        switch (character) {
            case '"':
                Text += "\\\"";
                break;
            case '\\':
                Text += "\\\\";
                break;
            case '\n':
                Text += "\\n";
                break;
            case '\r':
                Text += "\\r";
                break;
            case '\t':
                Text += "\\t";
                break;
            case 0xFFFD:
                Text += "\xEF\xBF\xBD";
                break;
            default: {
                static constexpr char digits[] = "0123456789abcdef";
                Text += "\\u00";
                Text += digits[character >> 4];
                Text += digits[character & 15];
            }
        }
    }
    // Copies what follows the last escape. Without any escape that is the whole text in one go.
    Text.append(text, written);
    Text += '"';
}

template <class T>
static void WriteNumber(Writer& out, T number) {
    char buffer[48];
    if constexpr (std::integral<T>) {
        out.Text.append(buffer, std::to_chars(buffer, buffer + sizeof(buffer), number).ptr);
    } else {
        if (!std::isfinite(number)) {
            // The path stays empty because a Writer doesn't know where in the value it is.
            throw JsonError("", "has no form for NaN and infinity");
        }
        T size = std::abs(number);
        // A short way for whole numbers below a million: 12 becomes 12.0. Anything with a minus
        // sign goes the long way, because the cast to int would turn -0.0 into 0.
        if (size < T(1e6) && size == std::trunc(size) && !std::signbit(number)) {
            auto* end = std::to_chars(buffer, buffer + sizeof(buffer), static_cast<int>(number)).ptr;
            out.Text.append(buffer, end).append(".0", 2);
            return;
        }
        // Fixed notation is kept to a range where its text stays short. 1e300 would need 301
        // digits and overflow the buffer, while its scientific form takes a few characters.
        auto format =
            size == 0 || (size >= T(1e-5) && size < T(1e15)) ? std::chars_format::fixed : std::chars_format::scientific;
        auto* end = std::to_chars(buffer, buffer + sizeof(buffer), number, format).ptr;
        // The number has to be a floating-point number when it is read again.
        if (std::none_of(buffer, end, [](char c) { return c == '.' || c == 'e'; })) {
            *end++ = '.';
            *end++ = '0';
        }
        out.Text.append(buffer, end);
    }
}

// Writes a parsed value back, calling itself for nested ones. Entries of an object keep the order
// of the document, unlike in WriteSorted.
void Writer::Value(const JsonValue& value) {
    switch (value.kind()) {
        case boost::json::kind::null:
            Null();
            break;
        case boost::json::kind::bool_:
            Text += value.get_bool() ? "true" : "false";
            break;
        case boost::json::kind::int64:
            WriteNumber(*this, value.get_int64());
            break;
        case boost::json::kind::uint64:
            WriteNumber(*this, value.get_uint64());
            break;
        case boost::json::kind::double_:
            WriteNumber(*this, value.get_double());
            break;
        case boost::json::kind::string:
            String(value.get_string());
            break;
        case boost::json::kind::array:
            Text += '[';
            for (const auto& item : value.get_array()) {
                Value(item);
                // The last item gets a comma too, so the bracket goes through Close and isn't
                // appended directly.
                Text += ',';
            }
            Close(']');
            break;
        case boost::json::kind::object:
            Text += '{';
            for (const auto& [key, item] : value.get_object()) {
                String(key);
                Text += ':';
                Value(item);
                Text += ',';
            }
            Close('}');
            break;
    }
}

// JSON allows only text as a key, so whatever the type writes without quotes gets them here: 5
// becomes "5". IsKey is set during the call because WriteEnum writes a stored enum differently as
// a key.
void Writer::Key(const ValueType& type, const void* key) {
    auto start = Text.size();
    IsKey = true;
    type.Write(*this, key);
    IsKey = false;
    if (Text[start] != '"') {
        Text.insert(start, 1, '"');
        Text += '"';
    }
    Text += ':';
}

// ---- Parsing ----

namespace {

// Builds the document. Boost's own handler takes its parser's floating numbers, which may be off by the last digit.
struct DocumentBuilder {
    // The parser requires these four limits of its handler and stops with an error when one is
    // exceeded.
    static constexpr std::size_t max_object_size = boost::json::object::max_size();
    static constexpr std::size_t max_array_size = boost::json::array::max_size();
    static constexpr std::size_t max_key_size = boost::json::string::max_size();
    static constexpr std::size_t max_string_size = boost::json::string::max_size();
    using Text = boost::json::string_view;
    using Error = boost::json::error_code;

    // Holds finished values until their container closes. For [1,2] two numbers are pushed, then
    // push_array(2) replaces both by one array.
    boost::json::value_stack Stack;

    // The buffer is working space for the stack itself. The values go to the storage that is given
    // to reset.
    DocumentBuilder(unsigned char* buffer, std::size_t size) : Stack({}, buffer, size) {}

    bool on_document_begin(Error&) { return true; }
    bool on_document_end(Error&) { return true; }
    bool on_object_begin(Error&) { return true; }
    bool on_object_end(std::size_t count, Error&) {
        // The count is in entries, each of which put a key and a value on the stack.
        Stack.push_object(count);
        return true;
    }
    bool on_array_begin(Error&) { return true; }
    bool on_array_end(std::size_t count, Error&) {
        Stack.push_array(count);
        return true;
    }
    bool on_key_part(Text text, std::size_t, Error&) {
        // Long text comes in parts. They pile up here until push_key or push_string adds the last
        // part and makes one piece of them.
        Stack.push_chars(text);
        return true;
    }
    bool on_key(Text text, std::size_t, Error&) {
        Stack.push_key(text);
        return true;
    }
    bool on_string_part(Text text, std::size_t, Error&) {
        Stack.push_chars(text);
        return true;
    }
    bool on_string(Text text, std::size_t, Error&) {
        Stack.push_string(text);
        return true;
    }
    bool on_number_part(Text, Error&) { return true; }
    bool on_int64(std::int64_t number, Text, Error&) {
        Stack.push_int64(number);
        return true;
    }
    bool on_uint64(std::uint64_t number, Text, Error&) {
        Stack.push_uint64(number);
        return true;
    }
    bool on_double(double number, Text text, Error& error) {
        // `text` is the whole text of the number, because the document is parsed as one buffer. A number that is too
        // small keeps the parser's value.
        std::from_chars(text.data(), text.data() + text.size(), number);
        // from_chars leaves number alone when the text is out of range. For 1e999 the parser's
        // infinity is still there, and JSON has no form to write it back.
        if (!std::isfinite(number)) {
            error = boost::json::error::exponent_overflow;
            return false;
        }
        Stack.push_double(number);
        return true;
    }
    bool on_bool(bool value, Error&) {
        Stack.push_bool(value);
        return true;
    }
    bool on_null(Error&) {
        Stack.push_null();
        return true;
    }
    bool on_comment_part(Text, Error&) { return true; }
    bool on_comment(Text, Error&) { return true; }
};

}  // namespace

// Returns the UTF-16 unit that is written as an escape at this position, or 0 for anything else.
static char32_t EscapedUnit(std::string_view text, std::size_t position) {
    std::uint16_t unit = 0;
    // substr throws when position lies behind the end, so a caller may go up to the size but not
    // beyond. An escaped NUL gives 0 as well, which doesn't matter to a caller that looks only for
    // halves.
    if (text.substr(position, 2) == "\\u" && position + 6 <= text.size()) {
        std::from_chars(text.data() + position + 2, text.data() + position + 6, unit, 16);
    }
    return unit;
}

// Other systems cut names in the middle of an emoji. This replaces the half that is left by U+FFFD.
static std::string WithWholeCharacters(std::string_view text) {
    // Each kind of half spans 0x400 units: the first half of a pair is 0xD800 to 0xDBFF, the
    // second 0xDC00 to 0xDFFF.
    auto isHalf = [](char32_t unit, char32_t first) { return unit >= first && unit < first + 0x400; };
    std::string whole;
    for (std::size_t i = 0; i < text.size();) {
        auto unit = EscapedUnit(text, i);
        bool isPair = isHalf(unit, 0xD800) && isHalf(EscapedUnit(text, i + 6), 0xDC00);
        if (!isPair && (isHalf(unit, 0xD800) || isHalf(unit, 0xDC00))) {
            whole += "\\uFFFD";
            i += 6;
        } else if (text[i] == '\\') {
            auto escape = text.substr(i, isPair ? 12 : 2);
            whole += escape;
            i += escape.size();
        } else {
            // Decoding and encoding again also turns damaged bytes into U+FFFD.
            Text::AppendCharacter(whole, Text::NextCharacter(text, i));
        }
    }
    return whole;
}

static JsonValue ParseInto(std::string_view text, const boost::json::storage_ptr& storage) {
    constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
    if (text.starts_with(byteOrderMark)) {
        text.remove_prefix(byteOrderMark.size());
    }
    unsigned char buffer[4096];
    boost::json::parse_options options;
    // Bounds the nesting, as both the readers and Writer::Value call themselves once for each
    // level.
    options.max_depth = 64;
    boost::json::basic_parser<DocumentBuilder> parser(options, buffer, sizeof(buffer));
    parser.handler().Stack.reset(storage);
    boost::json::error_code error;
    // Passing false says that no more text follows. write_some stops after one complete value
    // without an error, so text behind the document shows only in read being too small.
    auto read = parser.write_some(false, text.data(), text.size(), error);
    if (error || read < text.size()) {
        // The repair is tried only after a failure and costs valid documents nothing. A second
        // pass finds nothing more to change, so the text equals its repaired form and the error is
        // thrown at the latest then.
        if (auto whole = WithWholeCharacters(text); whole != text) {
            return ParseInto(whole, storage);
        }
        // The position counts from behind the byte order mark, and in the repaired text if there
        // was a repair.
        throw JsonError("", "is not valid at byte " + Text::From(read));
    }
    return parser.handler().Stack.release();
}

// The default storage lets the result live as long as the caller wants, unlike the document in
// Detail::Read.
JsonValue Parse(std::string_view text) {
    return ParseInto(text, {});
}

namespace Detail {

std::string Write(const ValueType& type, const void* value) {
    // Writes into the memory of an earlier call. If a codec calls this function from inside, that call starts without
    // it.
    static thread_local std::string memory;
    Writer out{.Text = std::exchange(memory, {})};
    out.Text.clear();
    type.Write(out, value);
    // Copies instead of moving, so that out.Text keeps its capacity for the next call.
    std::string text = out.Text;
    // Memory above 64 KiB is given back, or one huge document would occupy it for as long as the
    // thread lives.
    if (out.Text.capacity() <= 1 << 16) {
        memory = std::move(out.Text);
    }
    return text;
}

void ReadValue(const ValueType& type, void* value, const JsonValue& json) {
    // A place without parent and name is the root, which errors call "the document".
    type.Read(json, value, Place());
}

void Read(const ValueType& type, void* value, std::string_view text) {
    // The document is destroyed after this call, so what is kept of it has to be copied.
    unsigned char buffer[8192];
    // Takes memory from the stack buffer first and frees everything at once at the end. It has to
    // be declared before the document, which must be gone by then.
    boost::json::monotonic_resource memory(buffer, sizeof(buffer));
    ReadValue(type, value, ParseInto(text, &memory));
}

// Expects complete JSON without blanks between the tokens, as the Writer makes it: the loop looks
// one character ahead without checking for the end and counts on brackets that match.
std::string Indent(std::string_view compact) {
    std::string text;
    text.reserve(compact.size() * 2);
    std::size_t depth = 0;
    bool isInString = false;
    auto newLine = [&] { text.append(1, '\n').append(depth * 2, ' '); };
    for (std::size_t i = 0; i < compact.size(); i++) {
        char c = compact[i];
        if (isInString) {
            text += c;
            // The character behind a backslash is copied unseen, so an escaped quote doesn't end
            // the string.
            if (c == '\\') {
                text += compact[++i];
            }
            isInString = c != '"';
        } else if ((c == '{' || c == '[') && compact[i + 1] != c + 2) {
            // In ASCII both closing brackets come two places after their opening ones, so c + 2 is
            // the partner. Only containers with content get here.
            depth++;
            text += c;
            newLine();
        } else if (c == '{' || c == '[') {
            // An empty container stays together as {} or [] and leaves the depth alone.
            text += c;
            text += compact[++i];
        } else if (c == '}' || c == ']') {
            depth--;
            newLine();
            text += c;
        } else if (c == ',') {
            text += c;
            newLine();
        } else {
            text += c;
            text += c == ':' ? " " : "";
            isInString = c == '"';
        }
    }
    return text;
}

// Fail throws, so the *list after the comma is never reached with a null pointer. It only gives
// both branches the same type. ObjectOf works the same way.
const boost::json::array& ListOf(const JsonValue& json, const Place& place) {
    const auto* list = json.if_array();
    return list ? *list : (place.Fail("is no list"), *list);
}

const boost::json::object& ObjectOf(const JsonValue& json, const Place& place) {
    const auto* object = json.if_object();
    return object ? *object : (place.Fail("is no object"), *object);
}

// The inner place points to the outer one on the caller's stack, so it is valid only during this
// call.
void ReadItem(const ValueType& type, const JsonValue& json, void* item, const Place& place, std::size_t index) {
    type.Read(json, item, Place{.Parent = &place, .Index = index, .Style = place.Style});
}

// Knows the items only as count blocks of itemSize bytes in a row and finds each by its offset.
void WriteItems(Writer& out, const ValueType& type, const void* items, std::size_t count, std::size_t itemSize) {
    out.Text += '[';
    for (std::size_t i = 0; i < count; i++) {
        type.Write(out, static_cast<const char*>(items) + i * itemSize);
        out.Text += ',';
    }
    out.Close(']');
}

void ReadItems(const ValueType& type, const boost::json::array& json, void* items, std::size_t count,
               std::size_t itemSize, const Place& place) {
    // The number of items is fixed by the target, so a different one fails before anything is
    // written to it.
    if (json.size() != count) {
        place.Fail("has another number of items");
    }
    for (std::size_t i = 0; i < count; i++) {
        ReadItem(type, json[i], static_cast<char*>(items) + i * itemSize, place, i);
    }
}

void ReadEntry(const ValueType& keyType, void* key, const ValueType& type, void* value,
               const boost::json::key_value_pair& entry, const Place& place) {
    Place inner{.Parent = &place, .Name = entry.key(), .Style = place.Style};
    // A key is always text in the document. One for a number arrives as a string such as "5",
    // which ReadInteger takes as well.
    keyType.Read(JsonValue(entry.key()), key, inner);
    type.Read(entry.value(), value, inner);
}

void WriteSorted(Writer& out, const ValueType& keyType, const ValueType& type,
                 const std::vector<std::pair<const void*, const void*>>& entries) {
    std::vector<std::pair<std::string, const void*>> sorted;
    for (const auto& [key, value] : entries) {
        // Uses the style of the outer writer, so that an enum as a key is spelled as the dialect
        // wants it.
        Writer keyOut{.Style = out.Style};
        keyOut.Key(keyType, key);
        sorted.emplace_back(std::move(keyOut.Text), value);
    }
    // Sorts by the written key, which makes the output independent of the order of the entries.
    // Numbers therefore sort as text: "10" comes before "9".
    std::ranges::sort(sorted);
    out.Text += '{';
    for (const auto& [key, value] : sorted) {
        out.Text += key;
        type.Write(out, value);
        out.Text += ',';
    }
    out.Close('}');
}

void RethrowAt(const JsonError& error, const Place& place) {
    auto path = place.Path();
    // A dot belongs only between two names. Under "a", the path "b" becomes "a.b", "[2]" becomes
    // "a[2]", and an empty path leaves "a".
    bool isMember = !path.empty() && !error.Path().empty() && error.Path().front() != '[';
    throw JsonError(path + (isMember ? "." : "") + error.Path(), error.Problem());
}

// A document in a monotonic resource dies with it, so it is copied: the assignment keeps the
// storage of copy. Any other is returned as it is. Both arguments have to outlive the result.
const JsonValue& Lasting(const JsonValue& json, JsonValue& copy) {
    return json.storage().is_deallocate_trivial() ? copy = json : json;
}

// ---- Plain values ----

template <class T>
static T ReadInteger(const JsonValue& json, const Place& place) {
    if (const auto* number = json.if_int64()) [[likely]] {
        // A value out of range leaves the chain and ends at Fail below, as 300 does for an
        // unsigned char.
        if (std::in_range<T>(*number)) {
            return static_cast<T>(*number);
        }
    } else if (const auto* large = json.if_uint64()) {
        if (std::in_range<T>(*large)) {
            return static_cast<T>(*large);
        }
    } else if (const auto* floating = json.if_double()) {
        // 3.0 is a whole number too. The limit itself, a power of two, is exact.
        auto limit = std::ldexp(1.0, std::numeric_limits<T>::digits);
        // The upper bound is excluded: for a signed char the limit is 128, so 127.0 passes and
        // 128.0 fails. The largest 64-bit number would be rounded up to that limit as a double and
        // couldn't be used for the comparison.
        if (*floating == std::trunc(*floating) && *floating < limit &&
            *floating >= static_cast<double>(std::numeric_limits<T>::min())) {
            return static_cast<T>(*floating);
        }
    } else if (const auto* text = json.if_string()) {
        if (auto parsed = ParseNumber<T>(*text)) {
            return *parsed;
        }
    }
    place.Fail("is no whole number of its type");
}

template <class T>
static T ReadFloating(const JsonValue& json, const Place& place) {
    // Infinity stands for "no number". Text that can't be parsed, null, lists and the like all
    // keep it and end in the one check below.
    double number = std::numeric_limits<double>::infinity();
    if (const auto* floating = json.if_double()) {
        number = *floating;
    } else if (const auto* whole = json.if_int64()) {
        number = static_cast<double>(*whole);
    } else if (const auto* large = json.if_uint64()) {
        number = static_cast<double>(*large);
    } else if (const auto* text = json.if_string()) {
        number = ParseNumber<double>(*text).value_or(number);
    }
    // The shortest text of the largest float names a number just above it.
    T rounded = static_cast<T>(number);
    // Checked after the conversion, because 1e39 is finite as a double and infinite as a float.
    if (!std::isfinite(rounded)) {
        place.Fail("is no number of its type");
    }
    return rounded;
}

template <class T>
    requires std::is_arithmetic_v<T>
void Form<T>::Write(Writer& out, const void* value) {
    T number = *static_cast<const T*>(value);
    if constexpr (std::is_same_v<T, bool>) {
        out.Text += number ? "true" : "false";
    } else {
        WriteNumber(out, number);
    }
}

template <class T>
    requires std::is_arithmetic_v<T>
void Form<T>::Read(const JsonValue& json, void* value, const Place& place) {
    auto& number = *static_cast<T*>(value);
    if constexpr (std::is_same_v<T, bool>) {
        const auto* given = json.if_bool();
        // Takes only true and false themselves, neither 0 and 1 nor text.
        number = given ? *given : (place.Fail("is neither true nor false"), false);
    } else if constexpr (std::integral<T>) {
        number = ReadInteger<T>(json, place);
    } else {
        number = ReadFloating<T>(json, place);
    }
}

// The functions are defined in this source, so a type gets code only through a line here. Both
// long and long long are listed, because platforms differ in which of them std::int64_t is.
template struct Form<bool>;
template struct Form<signed char>;
template struct Form<unsigned char>;
template struct Form<short>;
template struct Form<unsigned short>;
template struct Form<int>;
template struct Form<unsigned>;
template struct Form<long>;
template struct Form<unsigned long>;
template struct Form<long long>;
template struct Form<unsigned long long>;
template struct Form<float>;
template struct Form<double>;

void Form<std::string>::Read(const JsonValue& json, void* value, const Place& place) {
    auto& text = *static_cast<std::string*>(value);
    if (const auto* given = json.if_string()) [[likely]] {
        // Copies the characters, as the document may be gone after the call.
        text.assign(given->data(), given->size());
    } else if (json.is_number()) {
        Writer number;
        // A number is accepted as text in the form the Writer gives it, not as it was spelled: 1e2
        // becomes "100.0".
        number.Value(json);
        text = std::move(number.Text);
    } else {
        place.Fail("is no text");
    }
}

void Form<UtcTime>::Write(Writer& out, const void* value) {
    auto time = *static_cast<const UtcTime*>(value);
    // Readers of stored records know "never" by this very text.
    out.String(time == SmallestTime ? "0001-01-01T00:00:00" : Text::Iso(time));
}

void Form<UtcTime>::Read(const JsonValue& json, void* value, const Place& place) {
    // A value that is no text and a text that is no date both leave time empty and give the same
    // error.
    const auto* text = json.if_string();
    auto time = text ? Text::ParseIso(*text) : std::nullopt;
    *static_cast<UtcTime*>(value) = time ? *time : (place.Fail("is no date"), *time);
}

// On the wire a known value is written by its wire name, unless its table wants numbers. In stored
// data it is a number, except as a key, where the name is used. A value without an entry is
// written as a number everywhere.
void WriteEnum(Writer& out, std::int64_t value, const Enums::Table& table) {
    const auto* entry = table.Find(value);
    if (entry && out.Style.Dialect == Dialect::Wire && !table.IsNumberOnWire()) {
        out.String(entry->Wire);
    } else if (entry && out.Style.Dialect == Dialect::Stored && out.IsKey) {
        out.String(entry->Name);
    } else {
        WriteNumber(out, value);
    }
}

std::int64_t ReadEnum(const JsonValue& json, const Place& place, const Enums::Table& table) {
    if (const auto* text = json.if_string()) {
        if (const auto* entry = table.ParseWire(*text)) {
            return entry->Value;
        }
        // Text that holds a number isn't an unknown name. It goes on to ReadInteger, which parses
        // it again.
        if (!ParseNumber<std::int64_t>(*text)) {
            place.Fail("has an unknown name");
        }
    }
    auto value = ReadInteger<std::int64_t>(json, place);
    // A number has to pass Holds too, so being a whole number isn't enough.
    return table.Holds(value) ? value : (place.Fail("is no number of its type"), value);
}

// ---- Structs ----

void StructRules::Add(const void* rules, std::initializer_list<std::ptrdiff_t> shifts) {
    const auto* next = static_cast<const char*>(rules);
    for (auto shift : shifts) {
        OffsetRule rule;
        // Copies the bytes, so no OffsetRule object has to exist at that address. The cast says
        // that the raw copy is meant.
        std::memcpy(static_cast<void*>(&rule), next, sizeof(rule));
        // Moves the offset to where the constructor of StructType compares it with the member's
        // own.
        rule.Offset += shift;
        Members.push_back(rule);
        next += sizeof(rule);
    }
}

// Works out once for each member what Write and Read need again and again. With FollowsOuter the
// address of type is kept for In, so type has to outlive this object.
StructType::StructType(const Described::TypeInfo& type, const StructRules& rules, const void* defaults)
    : _style(rules.Style), _followed(rules.FollowsOuter ? &type : nullptr) {
    bool isWire = _style.Dialect == Dialect::Wire;
    for (const auto& member : type.Members) {
        if (!member.IsData()) {
            throw NotSupportedError("The member " + std::string(member.Name) + " has no JSON form.");
        }
        MemberOption option;
        // Doesn't stop at a match, so the last rule for a member wins.
        for (const auto& rule : rules.Members) {
            if (rule.Offset == member.Offset) {
                option = rule.Option;
            }
        }
        Field field{.Type = member.Type, .Offset = member.Offset};
        // A key given by a rule beats every style. Then comes snake case, then camel case on the
        // wire, and stored data keeps the declared name.
        field.Name = !option.Key.empty()  ? std::string(option.Key)
                     : _style.IsSnakeCase ? Text::SnakeCase(member.Name)
                     : isWire             ? Text::CamelCase(member.Name)
                                          : std::string(member.Name);
        // On the wire an optional member disappears when empty and any other has to be there.
        // IsMissable lifts both rules, and stored data has neither.
        field.IsLeftOutWhenEmpty = isWire && member.Type->IsOptional && !option.IsMissable;
        field.IsRequired = isWire && !member.Type->IsOptional && !option.IsMissable;
        field.IsLeftOutByDefault = option.IsOmittedByDefault;
        // The key is escaped and given its colon in advance, so Write only has to append it.
        Writer key;
        key.String(field.Name);
        field.Key = key.Text + ':';
        // The default is kept as text in this type's own style, because Write compares it with the
        // text it has just written.
        if (option.IsOmittedByDefault && defaults) {
            Writer text{.Style = _style};
            member.Type->Write(text, member.In(defaults));
            field.Default = std::move(text.Text);
        }
        _fields.push_back(std::move(field));
    }
}

// Gives the form of this struct for the surrounding style. Forms for other styles are made when
// first needed and kept, and several threads may ask at once.
const StructType& StructType::In(const Style& outer) const {
    if (!_followed || outer == _style) {
        return *this;
    }
    // Two choices make four slots: the wire dialect counts 2 and snake case 1, so snake case on
    // the wire is slot 3.
    auto& other = _others[(outer.Dialect == Dialect::Wire ? 2 : 0) + (outer.IsSnakeCase ? 1 : 0)];
    const auto* type = other.load();
    if (!type) {
        // Made without member rules and defaults, so only the style shapes this form.
        auto made = std::make_unique<const StructType>(*_followed, StructRules{.Style = outer}, nullptr);
        // If another thread was quicker, its result is used.
        if (other.compare_exchange_strong(type, made.get())) {
            // compare_exchange_strong changes type only when it fails, and then to the winner's
            // pointer, while made deletes its own object. After a success type is still null and
            // takes over what made lets go.
            type = made.release();
        }
    }
    return *type;
}

void StructType::Write(Writer& out, const void* value) const {
    // The other form was made for this style, so its own In returns itself and the call is passed
    // on only once.
    if (const auto& type = In(out.Style); &type != this) {
        type.Write(out, value);
        return;
    }
    // Members are written in this struct's style. The outer one is put back at the end for what
    // follows in the surrounding value.
    auto outer = std::exchange(out.Style, _style);
    out.Text += '{';
    for (const auto& field : _fields) {
        const void* member = static_cast<const char*>(value) + field.Offset;
        if (field.IsLeftOutWhenEmpty && field.Type->IsEmpty(member)) {
            continue;
        }
        // Remembers where the member begins. Whether it equals its default is known only once it
        // is written, and cutting back to start then removes the key as well.
        auto start = out.Text.size();
        out.Text += field.Key;
        field.Type->Write(out, member);
        if (field.IsLeftOutByDefault && std::string_view(out.Text).substr(start + field.Key.size()) == field.Default) {
            out.Text.resize(start);
            continue;
        }
        out.Text += ',';
    }
    out.Close('}');
    out.Style = outer;
}

// Goes through the entries in order, and the first match wins.
static const boost::json::key_value_pair* FindIgnoringCase(const boost::json::object& object, std::string_view name) {
    for (const auto& entry : object) {
        if (Text::EqualsIgnoreCase(entry.key(), name)) {
            return &entry;
        }
    }
    return nullptr;
}

void StructType::Read(const JsonValue& json, void* value, const Place& place) const {
    if (const auto& type = In(place.Style); &type != this) {
        type.Read(json, value, place);
        return;
    }
    const auto& object = ObjectOf(json, place);
    // Members mostly come in declared order, so the next one is looked at before searching.
    const auto* next = object.begin();
    // Counts the entries that were matched. Once that reaches the size of the object, members that
    // are still missing need no search.
    std::size_t found = 0;
    for (const auto& field : _fields) {
        const boost::json::key_value_pair* entry = nullptr;
        if (next != object.end() && std::string_view(next->key()) == field.Name) {
            entry = next;
        } else if (found < object.size()) {
            // The exact name is preferred. The slow comparison that ignores case comes only when
            // there is none.
            auto exact = object.find(field.Name);
            entry = exact != object.end() ? exact : FindIgnoringCase(object, field.Name);
        }
        Place inner{.Parent = &place, .Name = field.Name, .Style = _style};
        if (!entry) {
            if (field.IsRequired) {
                inner.Fail("is missing");
            }
            // The member keeps the value it had before the call, so defaults set by the caller
            // survive.
            continue;
        }
        found++;
        // Goes on behind the entry that was found. For members a, b, c and a document with b, c,
        // a, the first two are searched for and c is then met directly.
        next = entry + 1;
        // A JsonValue can hold null itself, so for such a member null is a value and not a gap.
        if (entry->value().is_null() && field.IsRequired && *field.Type->Id != typeid(JsonValue)) {
            inner.Fail("is null");
        }
        // Null for a member that may be missing is treated as missing if its type has no Clear.
        // Otherwise the type's Read gets the null.
        bool keepsDefault = entry->value().is_null() && !field.IsRequired && !field.Type->Clear;
        if (!keepsDefault) {
            field.Type->Read(entry->value(), static_cast<char*>(value) + field.Offset, inner);
        }
    }
}

}  // namespace Detail
}  // namespace Base::Json
