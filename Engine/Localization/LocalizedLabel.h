#pragma once

#include "Engine/Localization/Localization.h"
#include "Engine/UI/Label.h"

namespace Engine {

// Shows a text in the player's language on the Label of its object, and follows a change of the language. What somebody
// else writes on the label stays there, until the next Bind, SetVariable or Refresh.
class LocalizedLabel : public Component {
public:
    // As written in a template; else use Bind.
    std::string Table;
    std::string Key;

    // The arguments fill the text's placeholders, by position or by Text::Named.
    template <class... TArgs>
    void Bind(std::string table, std::string key, const TArgs&... arguments) {
        Table = std::move(table);
        Key = std::move(key);
        _arguments = {Text::Argument(arguments)...};
        Refresh();
    }
    template <class... TArgs>
    void Bind(const Localization::Entry& entry, const TArgs&... arguments) {
        Bind(entry.Table, entry.Key, arguments...);
    }
    template <class T>
    void SetVariable(std::string name, const T& value) {
        SetVariable(Text::Named(std::move(name), value));
    }
    void Refresh();

    void OnCreated() override;

private:
    void SetVariable(Text::Argument argument);
    void OnLanguageChanged();

    std::vector<Text::Argument> _arguments;
    std::string _shown;  // the text that this last wrote on the label; at first the template's
    Subscription _languageChanged;

    BOOST_DESCRIBE_CLASS(LocalizedLabel, (Component), (Table, Key), (), (_shown))
};

}  // namespace Engine
