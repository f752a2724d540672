#include "Engine/Localization/LocalizedLabel.h"

namespace Engine {

COMPONENT(LocalizedLabel);

void LocalizedLabel::OnCreated() {
    Component::OnCreated();
    _languageChanged = Localization::Changed().Subscribe(this, &LocalizedLabel::OnLanguageChanged);
    // A template or Bind() may have set the text already. What somebody has written over it since stays.
    if (_shown.empty()) {
        Refresh();
    } else {
        OnLanguageChanged();
    }
}

void LocalizedLabel::OnLanguageChanged() {
    if (auto label = Get<Label>(); label && label->Text == _shown) {
        Refresh();
    }
}

void LocalizedLabel::Refresh() {
    auto label = Get<Label>();
    if (label && !Key.empty()) {
        _shown = Localization::Text(Table, Key, _arguments);
        label->Text = _shown;
    }
}

void LocalizedLabel::SetVariable(Text::Argument argument) {
    auto known = std::ranges::find(_arguments, argument.Name, &Text::Argument::Name);
    if (known == _arguments.end()) {
        _arguments.push_back(std::move(argument));
    } else {
        *known = std::move(argument);
    }
    Refresh();
}

}  // namespace Engine
