#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Base/Event.h"
#include "Base/Text.h"

namespace Engine {

using namespace Base;

// The game's texts in the player's language: one file a language in Assets/Localization/, each with tables of keys and
// texts. What a language lacks comes from English, else it is the key itself, with one error. Main thread only.
class Localization {
public:
    struct Language {
        std::string Code;  // the file's name: "en"
        std::string Name;  // as its speakers write it
    };
    // Where a text lies, for settings and for views that are told what to show.
    struct Entry {
        std::string Table;
        std::string Key;
        bool operator==(const Entry&) const = default;
        BOOST_DESCRIBE_CLASS(Entry, (), (Table, Key), (), ())
    };

    // Takes the stored choice, else the device's language ("German") if there are texts for it, else English.
    static void Start(std::string_view deviceLanguage);
    // True once Start() was called. Before that, texts are English.
    static bool Ready();
    // All languages that there are texts in, sorted by their codes.
    static std::vector<Language> Languages();
    static const std::string& Selected();
    // Stores the choice. Everything shown has the new texts when this returns. An unknown code throws an ArgumentError.
    static void Select(std::string_view code);
    static Event<>& Changed();

    // Localization::Text("Wallet", "Balance", 300) fills {0}; Text::Named("coins", 300) fills {coins}.
    template <class... TArgs>
        requires(std::constructible_from<Base::Text::Argument, const TArgs&> && ...)
    static std::string Text(std::string_view table, std::string_view key, const TArgs&... arguments) {
        return Text(table, key, std::vector<Base::Text::Argument>{Base::Text::Argument(arguments)...});
    }
    template <class... TArgs>
    static std::string Text(const Entry& entry, const TArgs&... arguments) {
        return Text(entry.Table, entry.Key, arguments...);
    }
    static std::string Text(std::string_view table, std::string_view key,
                            const std::vector<Base::Text::Argument>& arguments);
    static bool Has(std::string_view table, std::string_view key);

    // What a text in a template means: a key of any table, or Table/Key. Throws an ArgumentError if several tables have
    // the key.
    static std::optional<Entry> Find(std::string_view text);
};

}  // namespace Engine
