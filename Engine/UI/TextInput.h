#pragma once

#include "Base/Event.h"
#include "Engine/UI/Label.h"
#include "Engine/UI/PointerEvents.h"

namespace Engine {

// A text that the player types after a tap on it. Enter or a press beside it ends the typing. Only one input has the
// keyboard at a time.
class TextInput : public Component, public IPointerClick {
public:
    // In UTF-16 units; 0 allows any length.
    std::int32_t CharacterLimit = 0;
    // Shows the text, with a stroke at its end while it has the keyboard.
    Handle<Label> Line;
    // Seen while there is no text.
    Handle<SceneObject> Hint;

    // On real changes only, from code too.
    Event<std::string> Changed;
    // Raised when the typing has ended, with the whole text.
    Event<std::string> EditEnded;

    const std::string& Text() const { return _text; }
    void SetText(std::string_view text);

    bool HasFocus() const { return _hasFocus; }
    void Focus();
    void Unfocus();

    void OnCreated() override;
    void OnEnabled() override;
    void Update() override;
    void OnDisabled() override;
    void OnPointerClick(const PointerEvent&) override;

private:
    void Show();

    std::string _text;
    bool _hasFocus = false;
    bool _isTapped = false;

    BOOST_DESCRIBE_CLASS(TextInput, (Component), (CharacterLimit, Line, Hint), (), ())
};

}  // namespace Engine
