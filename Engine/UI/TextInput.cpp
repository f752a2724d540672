/*
 * Keeps an edited text, its display and its events in step. A tap gives an input the keyboard;
 * from then on Update applies the typed letters to a copy of the text and passes the result to
 * SetText, which cuts it, shows it and raises Changed. Losing the keyboard raises EditEnded.
 * Enabled inputs are listed in Running, and through that list Focus takes the keyboard from the
 * others.
 */
#include "Engine/UI/TextInput.h"

#include "Engine/UI/Running.h"
#include "Engine/UI/Screen.h"

namespace Engine {

COMPONENT(TextInput);

static void RemoveLastCharacter(std::string& text) {
    // Ends up at the start of the final character, so that one of several bytes goes as a whole:
    // "Zoë" has four bytes and is cut to two. An empty text stays empty.
    std::size_t last = 0;
    for (std::size_t next = 0; next < text.size();) {
        last = next;
        Text::NextCharacter(text, next);
    }
    text.resize(last);
}

void TextInput::SetText(std::string_view text) {
    auto fitting =
        CharacterLimit > 0 ? Text::Utf16Prefix(text, static_cast<std::size_t>(CharacterLimit)) : std::string(text);
    // Compares after the cut, so typing beyond the limit changes nothing and raises nothing.
    if (fitting != _text) {
        _text = std::move(fitting);
        Show();
        Changed.Raise(_text);
    }
}

void TextInput::Focus() {
    if (_hasFocus || !IsActiveAndEnabled()) {
        return;
    }
    // Goes through a copy, because a handler of EditEnded may enable or disable inputs, which
    // changes the list.
    for (auto* other : std::vector(Running<TextInput>::All())) {
        other->Unfocus();
    }
    _hasFocus = true;
    Show();
}

void TextInput::Unfocus() {
    // The flag falls before the event is raised, so a handler that calls Unfocus again doesn't
    // raise it twice.
    if (std::exchange(_hasFocus, false)) {
        Show();
        EditEnded.Raise(_text);
    }
}

void TextInput::Show() {
    if (Line) {
        Line->Text = _text + (_hasFocus ? "|" : "");
    }
    if (Hint) {
        Hint->SetActive(_text.empty() && !_hasFocus);
    }
}

void TextInput::OnCreated() {
    Component::OnCreated();
    if (Line) {
        // What players type is no markup.
        Line->RichText = false;
    }
    Show();
}

void TextInput::OnEnabled() {
    Component::OnEnabled();
    Running<TextInput>::Add(this);
}

void TextInput::OnDisabled() {
    Running<TextInput>::Remove(this);
    Unfocus();
    Component::OnDisabled();
}

void TextInput::OnPointerClick(const PointerEvent&) {
    _isTapped = true;
    Focus();
}

void TextInput::Update() {
    // A short tap has ended before this frame, so IsPressed() can't tell that it was on this input.
    const auto isTapped = std::exchange(_isTapped, false);
    if (!_hasFocus) {
        return;
    }
    const auto& input = Screen::Current().Pointers();
    auto text = _text;
    // Letters that came in the same frame as a press elsewhere are still taken before the typing
    // ends.
    bool isDone = input.PressBegan() && !isTapped && !input.IsPressed(Owner());
    for (const char letter : input.Typed()) {
        if (letter == '\n') {
            isDone = true;
            break;
        }
        if (letter == '\b') {
            RemoveLastCharacter(text);
        } else {
            text += letter;
        }
    }
    // One call for the whole frame: two backspaces raise Changed once, and before EditEnded.
    SetText(text);
    if (isDone) {
        Unfocus();
    }
}

}  // namespace Engine
