#pragma once

#include "Engine/UI/Button.h"
#include "Engine/UI/Slider.h"
#include "Engine/UI/TextInput.h"

#include "Kavo/Core/UI/Toggles/StatefulToggle.h"

namespace Kavo::Core {

// Hears what happens to an element of the developers' panel, as long as the element lives.
class CheatControl : public Component {
public:
    template <class... TArgs>
    void Listen(Event<TArgs...>& event, std::type_identity_t<std::function<void(const TArgs&...)>> action) {
        _listening.push_back(event.Subscribe(
            this, [action = std::move(action)](CheatControl*, const TArgs&... arguments) { action(arguments...); }));
    }

private:
    std::vector<Subscription> _listening;

    BOOST_DESCRIBE_CLASS(CheatControl, (Component), (), (), ())
};

// Raises Frame in each frame in which its element of the panel is shown. For values that change more often than anybody
// looks.
class WhileSeen : public Component {
public:
    Event<> Frame;
    void Update() override { Frame.Raise(); }

private:
    BOOST_DESCRIBE_CLASS(WhileSeen, (Component), (), (), ())
};

// What tabs of the developers' panel are built of. The layout of the parent places each below the one before, or beside
// it in a row. Their looks lie in Assets/Styles/Cheats. Texts are shown as they are, without tags.
namespace CheatElements {

using Action = std::function<void()>;

Handle<SceneObject> AddColumn(SceneObject& parent);
Handle<SceneObject> AddRow(SceneObject& parent);
// Takes the height that is left, and returns the column that scrolls in it.
Handle<SceneObject> AddScrollView(SceneObject& parent);
// Returns the column that the foldout shows and hides. `toggled` is called at each change.
Handle<SceneObject> AddFoldout(SceneObject& parent, const std::string& title, bool isOpen,
                               std::function<void(bool isOpen)> toggled);

// Holds tabs, row by row.
Handle<SceneObject> AddTabs(SceneObject& parent);
Handle<Button> AddTab(SceneObject& tabs, const std::string& text, bool isSelected, Action action);
void MarkTab(const Button& tab, bool isSelected);

Handle<Label> AddSectionHeader(SceneObject& parent, const std::string& text);
Handle<Label> AddNote(SceneObject& parent, const std::string& text);
// Adds a text of any length.
void AddLongText(SceneObject& parent, std::string_view text);
// Returns the label of the value.
Handle<Label> AddValue(SceneObject& parent, const std::string& key, const std::string& value);

// The button's object is named like its text. If the action fails, the button shows why.
Handle<Button> AddButton(SceneObject& parent, const std::string& text, Action action);
// Adds a button that leaves the rest of its row to others.
Handle<Button> AddSmallButton(SceneObject& parent, const std::string& text, Action action);
Handle<StatefulToggle> AddToggle(SceneObject& parent, const std::string& text, bool isOn,
                                 std::function<void(bool isOn)> changed);
// The slider goes from 0 to 1. It doesn't show its value: the caller adds a label for that.
Handle<Slider> AddSlider(SceneObject& parent, const std::string& key, float value, std::function<void(float)> changed);
Handle<TextInput> AddTextField(SceneObject& parent, const std::string& key, const std::string& text,
                               std::function<void(const std::string&)> changed = {});
// NumberIn() reads the number from the field.
Handle<TextInput> AddNumberField(SceneObject& parent, const std::string& key, std::int32_t number,
                                 std::function<void(std::int32_t)> changed = {});
// Returns 0 if the text is no number, and the nearest possible number if it is too large.
std::int32_t NumberIn(const TextInput& field);

}  // namespace CheatElements

}  // namespace Kavo::Core
