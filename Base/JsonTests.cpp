/*
 * Checks the JSON layer mostly by comparing exact text: a struct is written, compared with a
 * literal, read back and written again, which spares the structs an equality operator. The types
 * at the top supply the cases, among them enums with and without wire texts, both dialects,
 * inheritance, and codecs for a polymorphic reference and a raw document. Failing input goes
 * through ErrorOf, which turns a JsonError into text that can be compared. The last tests use the
 * same descriptions to find members, methods and enum names at run time.
 */
#include "Base/Json.h"

#include <gtest/gtest.h>

namespace Base {
namespace {

// The gap before 5 tells a value from a position, and leaves 4 as a value without a name.
enum class Pattern { None, FourCorners, X2Daub = 5 };
BOOST_DESCRIBE_ENUM(Pattern, None, FourCorners, X2Daub)

enum class Sku : std::uint8_t { Small = 10, Large = 20 };
BOOST_DESCRIBE_ENUM(Sku, Small, Large)
[[maybe_unused]] Enums::WireTexts WireNames(Sku) {
    // With an empty list the wire form is the number, so Small is written as 10. Pattern has no
    // such function and goes out as text, "X2_DAUB".
    return {};
}

enum class Mood { Happy, Sad };
BOOST_DESCRIBE_ENUM(Mood, Happy, Sad)
[[maybe_unused]] Enums::WireTexts WireNames(Mood) {
    return {{Mood::Sad, ":-("}};
}

struct Card {
    std::int64_t Id = 0;
    std::vector<std::optional<int>> Cells;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(Card, (), (Id, Cells))

struct Player {
    std::string FullName;
    std::optional<std::string> SkinName;
    Pattern Best = Pattern::None;
    Sku Offer = Sku::Small;
    Mood Mood = Mood::Happy;
    bool IsLocked = false;
    int Level = 1;
    double Luck = 0.5;
    std::optional<Ref<Card>> Favourite;
    std::vector<Ref<Card>> Cards;
    OrderedMap<Pattern, int> Wins;
    JsonValue Extra;
    // Only members that depart from the dialect need a rule. The order of the rules doesn't matter
    // to the text, which follows the describe list.
    static constexpr auto JsonRules =
        Json::Wire(Json::Member(&Player::IsLocked, Json::OmitDefault), Json::Member(&Player::Level, Json::MayBeMissing),
                   Json::Member(&Player::FullName, Json::Name("display-name")));
};
BOOST_DESCRIBE_STRUCT(Player, (),
                      (FullName, SkinName, Best, Offer, Mood, IsLocked, Level, Luck, Favourite, Cards, Wins, Extra))

struct Record {
    int Version = 3;
    std::optional<int> Score;
    Pattern Best = Pattern::FourCorners;
    UtcTime Seen = SmallestTime;
    float Speed = 0.1f;
    std::unordered_map<int, std::string> Names;
    std::map<Pattern, bool> Flags;
    std::vector<int> Steps{1, 2};
};
BOOST_DESCRIBE_STRUCT(Record, (), (Version, Score, Best, Seen, Speed, Names, Flags, Steps))

struct ExtendedRecord : Record {
    std::uint64_t Total = 0;
    std::pair<int, std::string> Pair;
    // Speed belongs to Record, yet the derived class can give it a rule. The explicit name "v"
    // takes the place of the snake case one.
    static constexpr auto JsonRules = Json::Stored(Json::SnakeCase, Json::Member(&Record::Speed, Json::Name("v")));
};
BOOST_DESCRIBE_STRUCT(ExtendedRecord, (Record), (Total, Pair))

struct Target {
    virtual ~Target() = default;
};
struct Daubs : Target {
    int Count = 0;
};
BOOST_DESCRIBE_STRUCT(Daubs, (), (Count))

struct Quest {
    Ref<Target> Goal;
};
BOOST_DESCRIBE_STRUCT(Quest, (), (Goal))

// Has no rules of its own, so it follows those of the struct around it.
struct Reward {
    int SkuId = 0;
    std::optional<std::string> Note;
};
BOOST_DESCRIBE_STRUCT(Reward, (), (SkuId, Note))
struct Chest {
    OrderedMap<std::string, std::vector<Reward>> BySlot;
};
BOOST_DESCRIBE_STRUCT(Chest, (), (BySlot))
struct ChestDto {
    Chest Inner;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(ChestDto, (), (Inner))
struct ChestEvent {
    Chest Inner;
    static constexpr auto JsonRules = Json::Stored(Json::SnakeCase);
};
BOOST_DESCRIBE_STRUCT(ChestEvent, (), (Inner))

// Keeps the document as it came.
struct Message {
    std::vector<JsonValue> Parts;
};

}  // namespace

// A specialisation has to stand in a namespace that encloses Json, so the unnamed namespace is
// closed before it and opened again after it.
template <>
struct Json::Codec<Message> {
    // Needs at least one part, which Read guarantees by making exactly one.
    static JsonValue Write(const Message& message) { return message.Parts.front(); }
    // The outer braces are the Message, the inner ones its vector: an array document becomes a
    // single part and isn't spread over several.
    static Message Read(const JsonValue& json) { return {{json}}; }
};

template <>
struct Json::Codec<Ref<Target>> {
    // The cast is to a reference, so a target that is no Daubs throws std::bad_cast.
    static JsonValue Write(const Ref<Target>& target) { return ToValue(dynamic_cast<const Daubs&>(*target)); }
    static Ref<Target> Read(const JsonValue& json) { return std::make_shared<Daubs>(FromValue<Daubs>(json)); }
};

namespace {

// An empty path leaves a leading space in the result, as in " is not valid at byte 9". Exceptions
// of other types pass through and fail the test.
std::string ErrorOf(auto&& action) {
    try {
        action();
    } catch (const JsonError& error) {
        return error.Path() + " " + error.Problem();
    }
    return "no error";
}

TEST(Json, WireStructs) {
    Player player;
    player.FullName = "Zoë \"Z\"\n\x01";
    player.Best = Pattern::X2Daub;
    player.Mood = Mood::Sad;
    // The id is -(2^53 + 1), which a double can't hold, so it shows that whole numbers don't pass
    // through one.
    player.Cards = {std::make_shared<Card>(Card{.Id = -9'007'199'254'740'993, .Cells = {1, std::nullopt}})};
    // The larger value goes in first and must come out first: the map keeps the order of
    // insertion.
    player.Wins[Pattern::X2Daub] = 2;
    player.Wins[Pattern::FourCorners] = 1;
    player.Extra = {{"b", 1.0}, {"a", nullptr}};
    // IsLocked has its default and is left out, while Level has its default and is written, since
    // MayBeMissing only matters for reading.
    std::string text =
        R"({"display-name":"Zoë \"Z\"\n\u0001","best":"X2_DAUB","offer":10,"mood":":-(","level":1,"luck":0.5,)"
        R"("cards":[{"id":-9007199254740993,"cells":[1,null]}],"wins":{"X2_DAUB":2,"FOUR_CORNERS":1},)"
        R"("extra":{"b":1.0,"a":null}})";
    EXPECT_EQ(Json::Write(player), text);
    EXPECT_EQ(Json::Write(Json::Read<Player>(text)), text);

    player.SkinName = "red";
    player.IsLocked = true;
    player.Favourite = std::make_shared<Card>();
    // Takes the other way in, from a parsed value instead of from text, with the members that were
    // left out above now set.
    auto again = Json::FromValue<Player>(Json::ToValue(player));
    EXPECT_EQ(again.SkinName, "red");
    EXPECT_TRUE(again.IsLocked);
    EXPECT_TRUE(again.Favourite);
}

TEST(Json, StoredStructs) {
    Record record;
    record.Names = {{12, "b"}, {-3, "c"}, {100, "a"}};
    record.Flags = {{Pattern::FourCorners, true}};
    // Integer keys are sorted as text, so "100" stands before "12"; otherwise the order would hang
    // on the hashing. An enum is a number as a value but a name as a key.
    std::string text = R"({"Version":3,"Score":null,"Best":1,"Seen":"0001-01-01T00:00:00","Speed":0.1,)"
                       R"("Names":{"-3":"c","100":"a","12":"b"},"Flags":{"FourCorners":true},"Steps":[1,2]})";
    EXPECT_EQ(Json::Write(record), text);
    EXPECT_EQ(Json::Write(Json::Read<Record>(text)), text);

    // Names match in any case, null keeps the default 3, an enum is also read from its wire text,
    // and unknown members are skipped.
    auto sparse = Json::Read<Record>(R"({"score":7,"Version":null,"Best":"X2_DAUB","Steps":[4],"Unknown":{}})");
    EXPECT_EQ(sparse.Version, 3);
    EXPECT_EQ(sparse.Score, 7);
    EXPECT_EQ(sparse.Best, Pattern::X2Daub);
    // The list that was read replaces the default {1, 2} and isn't appended to it.
    EXPECT_EQ(sparse.Steps, std::vector{4});
}

TEST(Json, InheritedMembersComeFirstUnderTheRulesOfTheClass) {
    ExtendedRecord record;
    record.Total = std::numeric_limits<std::uint64_t>::max();
    record.Pair = {1, "x"};
    // Reading "steps":[] must empty the default {1, 2}, or the second comparison fails.
    record.Steps.clear();
    std::string text =
        R"({"version":3,"score":null,"best":1,"seen":"0001-01-01T00:00:00","v":0.1,"names":{},"flags":{},)"
        R"("steps":[],"total":18446744073709551615,"pair":[1,"x"]})";
    EXPECT_EQ(Json::Write(record), text);
    EXPECT_EQ(Json::Write(Json::Read<ExtendedRecord>(text)), text);
}

TEST(Json, StructsWithoutRulesSpeakAsTheOneAroundThem) {
    const Chest chest{.BySlot = {{"First", {{.SkuId = 7}}}}};
    // "First" is a key of the map, thus data, and stays as it is in all three forms; only member
    // names change with the dialect.
    EXPECT_EQ(Json::Write(chest), R"({"BySlot":{"First":[{"SkuId":7,"Note":null}]}})");
    EXPECT_EQ(Json::Write(ChestDto{chest}), R"({"inner":{"bySlot":{"First":[{"skuId":7}]}}})");
    EXPECT_EQ(Json::Write(ChestEvent{chest}), R"({"inner":{"by_slot":{"First":[{"sku_id":7,"note":null}]}}})");
    EXPECT_EQ(Json::Read<ChestEvent>(Json::Write(ChestEvent{chest})).Inner.BySlot.at("First")[0].SkuId, 7);
    EXPECT_EQ(ErrorOf([] { Json::Read<ChestDto>(R"({"inner":{"bySlot":{"First":[{}]}}})"); }),
              "inner.bySlot.First[0].skuId is missing");
}

TEST(Json, OwnForms) {
    EXPECT_EQ(Json::Write("a \"text\""), R"("a \"text\"")");
    auto quest = Json::Read<Quest>(R"({"Goal":{"Count":4}})");
    EXPECT_EQ(dynamic_cast<Daubs&>(*quest.Goal).Count, 4);
    EXPECT_EQ(Json::Write(quest), R"({"Goal":{"Count":4}})");
    // A null never reaches the codec, whose Write would dereference it.
    EXPECT_EQ(Json::Write(Json::Read<Quest>(R"({"Goal":null})")), R"({"Goal":null})");
    // The text is long and the array grows after the read, so the value must still own usable
    // storage once reading is over.
    auto message = Json::Read<Message>(R"(["a text too long for the short form of a string"])");
    message.Parts.front().as_array().push_back(1);
    EXPECT_EQ(Json::Write(message), R"(["a text too long for the short form of a string",1])");
    // The FromValue inside the codec knows only "Count"; the reader around it puts "[0].Goal." in
    // front.
    EXPECT_EQ(ErrorOf([] { Json::Read<std::vector<Quest>>(R"([{"Goal":{"Count":{}}}])"); }),
              "[0].Goal.Count is no whole number of its type");
}

TEST(Json, ReadsLeniently) {
    auto card = Json::Read<Card>(R"({"ID":"12","cells":[3.0,"4"],"more":1})");
    EXPECT_EQ(card.Id, 12);
    EXPECT_EQ(card.Cells, (std::vector<std::optional<int>>{3, 4}));
    // The exact name wins, wherever it stands.
    EXPECT_EQ(Json::Read<Card>(R"({"ID":1,"cells":[],"id":2})").Id, 2);
    // The number is read as a number and written anew, so the trailing zero is lost.
    EXPECT_EQ(Json::Read<std::string>("12.50"), "12.5");
    EXPECT_EQ(Json::Read<double>("\"1.5\""), 1.5);
    EXPECT_EQ(Json::ReadOptional<int>(""), std::nullopt);
    EXPECT_EQ(Json::ReadOptional<int>("null"), std::nullopt);
    EXPECT_EQ(Json::ReadOptional<int>("5"), 5);
    // A UTF-8 byte order mark and white space before the value are skipped.
    EXPECT_EQ(Json::Read<int>("\xEF\xBB\xBF 5"), 5);
    // In its shortest digits the largest float is 3.4028235e+38, slightly above its true value, so
    // a range check done in double would refuse it.
    for (auto largest : {std::numeric_limits<float>::max(), std::numeric_limits<float>::lowest()}) {
        EXPECT_EQ(Json::Read<float>(Json::Write(largest)), largest);
    }
}

TEST(Json, WhatIsLeftOfACutCharacterIsReplaced) {
    const std::string replaced = "\xEF\xBF\xBD";
    // In turn: a high surrogate alone; a low one alone, followed by an escaped backslash that must
    // not count as an escape; a high one before a complete pair, which has to survive; and three
    // bytes of a four-byte character, each replaced by itself.
    for (const auto& [text, name] : std::initializer_list<std::pair<const char*, std::string>>{
             {R"("Ann \ud83d")", "Ann " + replaced},
             {R"("\uDE00\u00e4 \\ud83d")", replaced + "ä \\ud83d"},
             {R"("\ud83d\ud83d\ude00")", replaced + "😀"},
             {"\"Ann \xF0\x9F\x98\"", "Ann " + replaced + replaced + replaced}}) {
        EXPECT_EQ(Json::Read<std::string>(text), name) << text;
    }
    // Only characters that were cut in half are repaired.
    EXPECT_THROW(Json::Parse(R"(["\ud83d",])"), JsonError);
    // Three hex digits make no escape, so this is broken text and not a cut character.
    EXPECT_THROW(Json::Parse(R"(["\ud83)"), JsonError);
}

TEST(Json, ErrorsNameThePathOnly) {
    auto read = [](const char* text) {
        return ErrorOf([&] { Json::Read<std::map<std::string, std::vector<Card>>>(text); });
    };
    EXPECT_EQ(read(R"({"cards":[{"id":1,"cells":[]},{"id":"secret","cells":[]}]})"),
              "cards[1].id is no whole number of its type");
    EXPECT_EQ(read(R"({"cards":[{"cells":[]}]})"), "cards[0].id is missing");
    EXPECT_EQ(read(R"({"cards":[{"id":null,"cells":[]}]})"), "cards[0].id is null");
    EXPECT_EQ(read(R"({"cards":["secret"]})"), "cards[0] is no object");
    EXPECT_EQ(read(R"({"cards":{}})"), "cards is no list");
    // Bytes count from zero: the s of secret follows the nine bytes of {"cards":.
    EXPECT_EQ(read(R"({"cards":secret})"), " is not valid at byte 9");
    EXPECT_EQ(read(R"({} {})"), " is not valid at byte 3");

    // A fraction, values outside 0 to 255 and whatever isn't a number must fail and not be rounded
    // or wrapped.
    for (const char* text : {"1.5", "300", "-1", "1e10", "\"1.5\"", "true", "\"\"", "null"}) {
        EXPECT_THROW(Json::Read<std::uint8_t>(text), JsonError) << text;
    }
    EXPECT_THROW(Json::Read<std::int64_t>("9223372036854775808"), JsonError);
    // 1e39 fits a double but no float, and 1e999 not even a double; neither may turn into
    // infinity.
    EXPECT_THROW(Json::Read<float>("1e39"), JsonError);
    EXPECT_THROW(Json::Read<double>("1e999"), JsonError);
    EXPECT_THROW(Json::Read<bool>("1"), JsonError);
    EXPECT_THROW(Json::Read<Pattern>("\"Diagonal\""), JsonError);
    // 300 doesn't fit the std::uint8_t beneath Sku, and a plain cast would make 44 of it.
    EXPECT_THROW(Json::Read<Sku>("300"), JsonError);
    EXPECT_THROW(Json::Read<UtcTime>("\"2024-13-01T00:00:00Z\""), JsonError);
    EXPECT_THROW(Json::Write(std::nan("")), JsonError);
}

TEST(Json, DocumentsSurviveUnchanged) {
    for (const char* text :
         {"{}", "[]", R"([{},[],"",{"a":[1,-1,1.0,-0.0,0.1,1e+22,5e-324,1.7976931348623157e+308,123456789012345.6]}])",
          "[9223372036854775807,-9223372036854775808,18446744073709551615]", R"({"b":true,"a":false,"c":null})",
          // An imprecise parser loses the last digit of these numbers.
          "[2.225073858507201e-308,0.30000000000000004,8.41e+21,9007199254740.992]"}) {
        EXPECT_EQ(Json::Write(Json::Read<JsonValue>(text)), text);
    }
    EXPECT_EQ(Json::Write(std::string("a\xFF\xE2\x82")), "\"a\xEF\xBF\xBD\xEF\xBF\xBD\xEF\xBF\xBD\"");
    // 64 nested lists are the most that is accepted. The longer text is balanced too, so its depth
    // alone makes it fail.
    std::string deep(64, '[');
    EXPECT_NO_THROW(Json::Parse(deep + std::string(64, ']')));
    EXPECT_THROW(Json::Parse("[" + deep + std::string(65, ']')), JsonError);
    // Brackets, commas and escaped quotes inside strings must not break a line, and an empty
    // object stays on one.
    EXPECT_EQ(Json::WriteIndented(Json::Parse(R"({"a":[1,{}],"b,":"\"{"})")),
              "{\n  \"a\": [\n    1,\n    {}\n  ],\n  \"b,\": \"\\\"{\"\n}");
}

// Only its address counts: it is the mark that every Weak member carries as its Extra.
constexpr int handleField = 7;

}  // namespace

template <class T>
inline constexpr const void* Described::Extra<Weak<T>> = &handleField;

namespace {

class Panel {
public:
    std::string Text = "old";
    void Show(int count) { _count = count; }
    void Hide() { _count = 0; }

protected:
    int _count = 0;
    // Stands inside the class because the description takes pointers to protected members, which
    // code outside may not name.
    BOOST_DESCRIBE_CLASS(Panel, (), (Text, Show, Hide), (_count), ())
};

// As first base it moves Panel away from the start of ShopPanel, so inherited members and methods
// are only reached if the pointer is adjusted.
class Padding {
    [[maybe_unused]] int _unused = 0;
};

class ShopPanel : public Padding, public Panel {
public:
    int Count() const { return _count; }

private:
    Record _record;
    Weak<int> _handle;
    BOOST_DESCRIBE_CLASS(ShopPanel, (Panel), (), (), (_record, _handle))
};

TEST(Described, MembersAndMethodsByName) {
    ShopPanel panel;
    const auto& type = Described::Of<ShopPanel>();
    // FindInTemplate takes "text" for the public Text, where Find wants the exact name, but it
    // doesn't take "_Record" for the private _record.
    type.FindInTemplate("text")->Set(&panel, "new");
    EXPECT_EQ(panel.Text, "new");
    EXPECT_EQ(type.Find("text"), nullptr);
    EXPECT_EQ(type.FindInTemplate("_Record"), nullptr);

    // What the value leaves out stays.
    const auto* record = type.Find("_record");
    record->Set(&panel, {{"Version", 8}});
    // Sets Best alone, with member and enum name in another case; Version must still be 8 from the
    // call before.
    record->Set(&panel, {{"best", "fourCorners"}});
    EXPECT_EQ(record->As<Record>(&panel)->Version, 8);
    // Asking for the wrong type gives null and doesn't reinterpret the member.
    EXPECT_EQ(record->As<int>(&panel), nullptr);
    EXPECT_EQ(record->Get(&panel).at("Version"), 8);

    // A member without a JSON form can still be found and asked for its Extra; only setting it
    // from a value throws.
    EXPECT_FALSE(type.Find("_handle")->IsData());
    EXPECT_EQ(type.Find("_handle")->Extra(), &handleField);
    EXPECT_THROW(type.Find("_handle")->Set(&panel, 1), NotSupportedError);

    type.FindMethod("Show")->Call(&panel, 3);
    EXPECT_EQ(panel.Count(), 3);
    type.FindMethod("Hide")->Call(&panel);
    EXPECT_EQ(panel.Count(), 0);
}

TEST(Enums, Names) {
    EXPECT_EQ(Enums::Name(Pattern::X2Daub), "X2Daub");
    // A value without a name gives its number as text. Parse doesn't take that way back: "5" is
    // refused although X2Daub is 5.
    EXPECT_EQ(Enums::Name(Pattern(4)), "4");
    EXPECT_EQ(Enums::Parse<Pattern>("x2daub"), Pattern::X2Daub);
    EXPECT_EQ(Enums::Parse<Pattern>("5"), std::nullopt);
    EXPECT_EQ(Enums::All<Sku>().size(), 2u);
}

}  // namespace
}  // namespace Base
