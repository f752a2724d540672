#pragma once

#include "Engine/UI/Button.h"
#include "Engine/UI/Image.h"
#include "Engine/UI/Label.h"

namespace Kavo::Core {

enum class ButtonContentMode : std::uint8_t { TextOnly, IconOnly, TextAndIcon };
BOOST_DESCRIBE_ENUM(ButtonContentMode, TextOnly, IconOnly, TextAndIcon)
enum class ButtonContentOrientation : std::uint8_t { Horizontal, Vertical };
BOOST_DESCRIBE_ENUM(ButtonContentOrientation, Horizontal, Vertical)
enum class IconOrder : std::uint8_t { Leading, Trailing };
BOOST_DESCRIBE_ENUM(IconOrder, Leading, Trailing)

// A button whose icon and text stand together in its middle, in a row or a column. Along that row or column, the button
// grows with its content, or makes the content smaller to fit.
class BaseButtonView : public Component {
public:
    Event<>& Clicked() { return _button->Clicked; }
    Task<> WaitForClickAsync(CancellationToken token = {}) { return _button->NextClick(std::move(token)); }
    const Handle<Button>& GetButton() const { return _button; }
    const Handle<Label>& GetText() const { return _text; }
    ButtonContentMode Mode() const { return _mode; }
    ButtonContentOrientation Orientation() const { return _orientation; }
    IconOrder Order() const { return _iconOrder; }

    void SetInteractable(bool isInteractable) { _button->Interactable = isInteractable; }
    // The icon keeps its present size: call Rebuild() after changing that.
    void SetIcon(Ref<const Picture> sprite);
    void SetText(std::string text);
    void SetMode(ButtonContentMode mode) { Configure(mode, _orientation, _iconOrder); }
    void SetOrientation(ButtonContentOrientation orientation) { Configure(_mode, orientation, _iconOrder); }
    void SetOrder(IconOrder order) { Configure(_mode, _orientation, order); }
    void Configure(ButtonContentMode mode, ButtonContentOrientation orientation, IconOrder order);
    // Counts from the next Rebuild() on.
    void SetExpandWithContent(bool isExpanding) { _expandWithContent = isExpanding; }
    // Places everything anew.
    void Rebuild();

    void OnCreated() override;

private:
    // Returns the content's length along the main axis.
    float PlaceContent(const std::vector<RectTransform*>& elements);

    Handle<Button> _button;
    Handle<RectTransform> _content;
    Handle<Image> _icon;
    Handle<Label> _text;
    Vector2 _contentOffset;
    ButtonContentMode _mode = ButtonContentMode::TextAndIcon;
    ButtonContentOrientation _orientation = ButtonContentOrientation::Horizontal;
    IconOrder _iconOrder = IconOrder::Leading;
    float _spacing = 8;
    bool _expandWithContent = false;
    // Added to the content's length when the button grows, kept free otherwise.
    float _contentPadding = 60;
    // The button's length along the main axis: the least one if it grows, else the one that it keeps. If not given, it
    // is that of the template; at 0 neither button nor content change their size.
    std::optional<float> _baseSize;

    BOOST_DESCRIBE_CLASS(BaseButtonView, (Component), (), (),
                         (_button, _content, _icon, _text, _contentOffset, _mode, _orientation, _iconOrder, _spacing,
                          _expandWithContent, _contentPadding, _baseSize))
};

}  // namespace Kavo::Core
