/*
 * Finds texts by table and key in language files that are loaded as assets, first in the selected
 * language, then in English. One static State holds the selection, the files and the gaps already
 * reported. Start picks a language and Select changes and stores it; both raise Changed after the
 * new selection is in place, so handlers can read the new texts at once.
 */
#include "Engine/Localization/Localization.h"

#include "Engine/Assets/Assets.h"
#include "Engine/Console.h"
#include "Engine/Preferences.h"

namespace Engine {

namespace {

constexpr std::string_view folder = "Localization/";
constexpr std::string_view storedChoice = "Language";

struct LanguageFile {
    std::string Name;
    std::string EnglishName;  // as the device says it
    OrderedMap<std::string, OrderedMap<std::string, std::string>> Tables;
};
BOOST_DESCRIBE_STRUCT(LanguageFile, (), (Name, EnglishName, Tables))

struct State {
    std::string Selected = "en";
    bool IsReady = false;
    // Keeps the files that FileOf returned alive, since FindText hands out plain pointers into
    // them.
    OrderedMap<std::string, Ref<const LanguageFile>> Files;
    OrderedSet<std::string> Missing;  // missing texts that were reported
    Event<> Changed;
};

State& Current() {
    static State state;
    return state;
}

bool IsKnown(std::string_view code) {
    return Assets::Contains(std::string(folder).append(code));
}

// The reference stays good until the catalogue reads the file anew.
const LanguageFile& FileOf(std::string_view code) {
    // An unknown code reads as a file without tables, so a lookup finds nothing there and goes on
    // to English.
    static const LanguageFile none;
    if (!IsKnown(code)) {
        return none;
    }
    auto& file = Current().Files[std::string(code)];
    file = Assets::Load<LanguageFile>(std::string(folder).append(code));
    return *file;
}

const std::string* FindIn(const LanguageFile& file, std::string_view table, std::string_view key) {
    auto texts = file.Tables.find(table);
    if (texts == file.Tables.end()) {
        return nullptr;
    }
    auto text = texts->second.find(key);
    return text == texts->second.end() ? nullptr : &text->second;
}

const std::string* FindText(std::string_view table, std::string_view key) {
    const auto* text = FindIn(FileOf(Current().Selected), table, key);
    return text ? text : FindIn(FileOf("en"), table, key);
}

}  // namespace

void Localization::Start(std::string_view deviceLanguage) {
    auto& state = Current();
    state.Selected = Preferences::Current().Text(storedChoice);
    // A stored code whose file is gone counts as no choice.
    if (!IsKnown(state.Selected)) {
        // English stays unless a file's EnglishName equals the device's word exactly, as "German"
        // does in the file of "de".
        state.Selected = "en";
        for (const auto& language : deviceLanguage.empty() ? std::vector<Language>() : Languages()) {
            if (FileOf(language.Code).EnglishName == deviceLanguage) {
                state.Selected = language.Code;
            }
        }
    }
    // After a new start each gap may be reported once more.
    state.Missing.clear();
    state.IsReady = true;
    state.Changed.RaiseReporting();
}

bool Localization::Ready() {
    return Current().IsReady;
}

std::vector<Localization::Language> Localization::Languages() {
    std::vector<Language> languages;
    for (const auto& key : Assets::KeysWithPrefix(folder)) {
        auto code = key.substr(folder.size());
        languages.push_back({code, FileOf(code).Name});
    }
    return languages;
}

const std::string& Localization::Selected() {
    return Current().Selected;
}

void Localization::Select(std::string_view code) {
    // Checked first, so that an unknown code changes neither the selection nor the stored choice.
    if (!IsKnown(code)) {
        throw ArgumentError("code", "There are no texts for the language \"" + std::string(code) + "\".");
    }
    Current().Selected = code;
    Preferences::Current().Set(storedChoice, code);
    Current().Changed.RaiseReporting();
}

Event<>& Localization::Changed() {
    return Current().Changed;
}

std::string Localization::Text(std::string_view table, std::string_view key,
                               const std::vector<Base::Text::Argument>& arguments) {
    const auto* text = FindText(table, key);
    if (!text) {
        auto place = std::string(table).append("/").append(key);
        // The insertion succeeds once for each place, so a text that is asked for in every frame
        // gives a single error.
        if (Current().Missing.insert(place).second) {
            Console::Error("There is no text " + place + ".");
        }
        return std::string(key);
    }
    return Base::Text::Format(*text, arguments);
}

bool Localization::Has(std::string_view table, std::string_view key) {
    return FindText(table, key) != nullptr;
}

std::optional<Localization::Entry> Localization::Find(std::string_view text) {
    // "Room/back" is tried as table "Room" and key "back". If there is no such text, the whole
    // string is still looked up as a key, since a key may contain a slash.
    auto slash = text.find('/');
    if (slash != text.npos && Has(text.substr(0, slash), text.substr(slash + 1))) {
        return Entry{std::string(text.substr(0, slash)), std::string(text.substr(slash + 1))};
    }
    std::optional<Entry> found;
    // Looks through the English tables alone: a key that just another language has needs its table
    // in front.
    for (const auto& [table, texts] : FileOf("en").Tables) {
        if (!texts.contains(text)) {
            continue;
        }
        // The search goes on after a hit to notice a second table with the key, rather than let
        // the order of tables decide.
        if (found) {
            throw ArgumentError("text", "The tables " + found->Table + " and " + table + " both have the key \"" +
                                            std::string(text) + "\": write " + table + "/" + std::string(text) + ".");
        }
        found = Entry{table, std::string(text)};
    }
    return found;
}

}  // namespace Engine
