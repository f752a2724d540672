/*
 * Builds the controls of the cheats panel from templates. Put() makes an object from a style below
 * Styles/Cheats/, Write() fills its label, and a CheatControl added to the object connects the
 * caller's function to the control's event. The styles must contain the children that are looked
 * up here by name, such as Key and Value. Starting values are set before listening, so only later
 * changes reach the caller.
 */
#include "Kavo/Core/CheatSystem/CheatElements.h"

#include <charconv>

#include "Engine/Assets/Template.h"
#include "Engine/UI/ScrollView.h"

namespace Kavo::Core {

COMPONENT(CheatControl);
COMPONENT(WhileSeen);

namespace CheatElements {

// Long texts are split into labels of this length, because a label draws all its letters, also those that are cut off.
static constexpr std::size_t LongestLabel = 1500;

static Handle<SceneObject> Put(SceneObject& parent, const char* style) {
    return Instantiate(Assets::Load<Template<>>(std::string("Styles/Cheats/") + style), &parent);
}

static Handle<Label> Write(const Handle<SceneObject>& object, const std::string& text) {
    auto label = object->FindInChildren<Label>(true);
    label->Text = text;
    return label;
}

static Handle<Button> PutButton(SceneObject& parent, const char* style, const std::string& text, Action action) {
    const auto object = Put(parent, style);
    object->SetName(text);
    const auto label = Write(object, text);
    auto button = object->Get<Button>();
    // A failed action shows its error on the button and is thrown on. The message is built from
    // the original text, so repeated failures don't pile up on the label.
    object->Add<CheatControl>()->Listen(button->Clicked, [label, text, action = std::move(action)] {
        try {
            action();
        } catch (const Exception& error) {
            // The action may have destroyed the button, as a rebuild of its tab does.
            if (label) {
                label->Text = text + ": " + error.Message();
            }
            throw;
        }
    });
    return button;
}

Handle<SceneObject> AddColumn(SceneObject& parent) {
    return Put(parent, "Column");
}

Handle<SceneObject> AddRow(SceneObject& parent) {
    return Put(parent, "Row");
}

// Returns the object that scrolls, not the scroll view around it, so that children added to it
// land inside.
Handle<SceneObject> AddScrollView(SceneObject& parent) {
    return &Put(parent, "ScrollView")->Get<ScrollView>()->Content->Owner();
}

Handle<SceneObject> AddFoldout(SceneObject& parent, const std::string& title, bool isOpen,
                               std::function<void(bool isOpen)> toggled) {
    const auto foldout = Put(parent, "Foldout");
    const auto head = foldout->Find("Head");
    auto body = foldout->Find("Body");
    auto show = [text = head->FindInChildren<Label>(true), body, title](bool isShown) {
        text->Text = (isShown ? "-   " : "+   ") + title;
        body->SetActive(isShown);
    };
    show(isOpen);
    head->Add<CheatControl>()->Listen(head->Get<Button>()->Clicked, [show, body, toggled = std::move(toggled)] {
        // The body's own state decides, so no separate flag can disagree with it. `toggled` is
        // called unchecked and must not be empty.
        const auto isShown = !body->IsActiveSelf();
        show(isShown);
        toggled(isShown);
    });
    head->SetName(title);
    return body;
}

Handle<SceneObject> AddTabs(SceneObject& parent) {
    return Put(parent, "Tabs");
}

Handle<Button> AddTab(SceneObject& tabs, const std::string& text, bool isSelected, Action action) {
    auto tab = PutButton(tabs, "TabButton", text, std::move(action));
    MarkTab(*tab, isSelected);
    return tab;
}

// Changes this tab only; the caller has to unmark the one selected before.
void MarkTab(const Button& tab, bool isSelected) {
    tab.Owner().Find("Active")->SetActive(isSelected);
}

Handle<Label> AddSectionHeader(SceneObject& parent, const std::string& text) {
    return Write(Put(parent, "SectionHeader"), text);
}

Handle<Label> AddNote(SceneObject& parent, const std::string& text) {
    return Write(Put(parent, "Note"), text);
}

void AddLongText(SceneObject& parent, std::string_view text) {
    // Each round takes at least one byte, so the loop ends. Empty text adds no label.
    while (!text.empty()) {
        std::string part = Text::Utf16Prefix(text, LongestLabel);
        // If more follows, the cut moves back to the last line end: with 2000 ASCII characters and
        // a line end at index 1200 as the last one in the first 1500, this part takes 1201 and
        // leaves 799.
        if (const auto lineEnd = part.rfind('\n'); part.size() < text.size() && lineEnd != std::string::npos) {
            part.resize(lineEnd + 1);
        }
        // `part` may be longer than `text`, if damaged bytes were replaced by longer ones.
        text.remove_prefix(std::min(std::max<std::size_t>(part.size(), 1), text.size()));
        // The next label starts on a new line anyway.
        if (part.ends_with('\n')) {
            part.pop_back();
        }
        AddNote(parent, part);
    }
}

// Returns the label of the value, which the caller can change later, as AddInfoRow() does.
Handle<Label> AddValue(SceneObject& parent, const std::string& key, const std::string& value) {
    const auto row = Put(parent, "Value");
    Write(row->Find("Key"), key);
    return Write(row->Find("Value"), value);
}

Handle<Button> AddButton(SceneObject& parent, const std::string& text, Action action) {
    return PutButton(parent, "Button", text, std::move(action));
}

Handle<Button> AddSmallButton(SceneObject& parent, const std::string& text, Action action) {
    return PutButton(parent, "SmallButton", text, std::move(action));
}

Handle<StatefulToggle> AddToggle(SceneObject& parent, const std::string& text, bool isOn,
                                 std::function<void(bool isOn)> changed) {
    const auto object = Put(parent, "Toggle");
    object->SetName(text);
    Write(object->Find("Text"), text);
    auto toggle = object->Get<StatefulToggle>();
    toggle->SetIsOnWithoutNotify(isOn);
    object->Add<CheatControl>()->Listen(toggle->ValueChanged, std::move(changed));
    return toggle;
}

Handle<Slider> AddSlider(SceneObject& parent, const std::string& key, float value, std::function<void(float)> changed) {
    const auto row = Put(parent, "SliderRow");
    Write(row->Find("Key"), key);
    auto slider = row->FindInChildren<Slider>(true);
    slider->Owner().SetName(key);
    slider->SetWithoutNotify(value);
    row->Add<CheatControl>()->Listen(slider->Changed, std::move(changed));
    return slider;
}

Handle<TextInput> AddTextField(SceneObject& parent, const std::string& key, const std::string& text,
                               std::function<void(const std::string&)> changed) {
    const auto row = Put(parent, "TextField");
    Write(row->Find("Key"), key);
    auto input = row->FindInChildren<TextInput>(true);
    input->Owner().SetName(key);
    input->SetText(text);
    // Without a listener the caller can read the field itself, for example with NumberIn().
    if (changed) {
        row->Add<CheatControl>()->Listen(input->Changed, std::move(changed));
    }
    return input;
}

// Takes only text that is a number as a whole: "-5" gives -5, while "12a", "+5" and an empty field
// give 0.
static std::int32_t ToNumber(const std::string& text) {
    std::int32_t number = 0;
    const auto* end = text.data() + text.size();
    const auto [read, error] = std::from_chars(text.data(), end, number);
    // from_chars() leaves `number` at 0 here but reads all digits, so a number that is too large
    // is clamped: 99999999999 gives 2147483647. With letters behind it, it gives 0 like other bad
    // text.
    if (error == std::errc::result_out_of_range && read == end) {
        using Limits = std::numeric_limits<std::int32_t>;
        return text.starts_with('-') ? Limits::min() : Limits::max();
    }
    return error == std::errc() && read == end ? number : 0;
}

Handle<TextInput> AddNumberField(SceneObject& parent, const std::string& key, std::int32_t number,
                                 std::function<void(std::int32_t)> changed) {
    // Stays empty without `changed`, so that AddTextField() adds no listener; a wrapper would call
    // an empty function.
    std::function<void(const std::string&)> read;
    if (changed) {
        read = [changed = std::move(changed)](const std::string& text) { changed(ToNumber(text)); };
    }
    return AddTextField(parent, key, Text::From(number), std::move(read));
}

std::int32_t NumberIn(const TextInput& field) {
    return ToNumber(field.Text());
}

}  // namespace CheatElements

}  // namespace Kavo::Core
