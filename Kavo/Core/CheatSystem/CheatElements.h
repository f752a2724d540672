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

// On an element of the panel: tells of each frame in which that is seen. For what changes more often than anybody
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
// Takes the height that is left, and gives the column that scrolls in it.
Handle<SceneObject> AddScrollView(SceneObject& parent);
// Gives the column that it shows and hides, and tells of each change.
Handle<SceneObject> AddFoldout(SceneObject& parent, const std::string& title, bool isOpen,
                               std::function<void(bool isOpen)> toggled);

// Holds tabs, row by row.
Handle<SceneObject> AddTabs(SceneObject& parent);
Handle<Button> AddTab(SceneObject& tabs, const std::string& text, bool isSelected, Action action);
void MarkTab(const Button& tab, bool isSelected);

Handle<Label> AddSectionHeader(SceneObject& parent, const std::string& text);
Handle<Label> AddNote(SceneObject& parent, const std::string& text);
// Of any length.
void AddLongText(SceneObject& parent, std::string_view text);
// Gives the value's label.
Handle<Label> AddValue(SceneObject& parent, const std::string& key, const std::string& value);

// Named as its text says. If the action fails, the button shows why.
Handle<Button> AddButton(SceneObject& parent, const std::string& text, Action action);
// Leaves the rest of its row to others.
Handle<Button> AddSmallButton(SceneObject& parent, const std::string& text, Action action);
Handle<StatefulToggle> AddToggle(SceneObject& parent, const std::string& text, bool isOn,
                                 std::function<void(bool isOn)> changed);
// From 0 to 1. The label beside it is the caller's.
Handle<Slider> AddSlider(SceneObject& parent, const std::string& key, float value, std::function<void(float)> changed);
Handle<TextInput> AddTextField(SceneObject& parent, const std::string& key, const std::string& text,
                               std::function<void(const std::string&)> changed = {});
// What it holds tells NumberIn.
Handle<TextInput> AddNumberField(SceneObject& parent, const std::string& key, std::int32_t number,
                                 std::function<void(std::int32_t)> changed = {});
// 0 for what is no number, and the nearest one for what is too large.
std::int32_t NumberIn(const TextInput& field);

}  // namespace CheatElements

}  // namespace Kavo::Core
