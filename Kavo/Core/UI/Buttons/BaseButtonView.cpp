#include "Kavo/Core/UI/Buttons/BaseButtonView.h"

namespace Kavo::Core {

COMPONENT(BaseButtonView);

static void PutFromCentre(RectTransform& rect, Vector2 position, Vector2 size) {
    rect.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    rect.SetPivot({0.5f, 0.5f});
    rect.SetSizeDelta(size);
    rect.SetAnchoredPosition(position);
}

void BaseButtonView::OnCreated() {
    Component::OnCreated();
    Rebuild();
}

void BaseButtonView::SetIcon(Ref<const Picture> sprite) {
    if (_icon) {
        _icon->Sprite = std::move(sprite);
    }
}

void BaseButtonView::SetText(std::string text) {
    if (_text) {
        _text->Text = std::move(text);
    }
    Rebuild();
}

void BaseButtonView::Configure(ButtonContentMode mode, ButtonContentOrientation orientation, IconOrder order) {
    _mode = mode;
    _orientation = orientation;
    _iconOrder = order;
    Rebuild();
}

void BaseButtonView::Rebuild() {
    if (!_content) {
        return;
    }
    std::vector<RectTransform*> elements;
    if (_text) {
        bool isShown = _mode != ButtonContentMode::IconOnly;
        _text->Owner().SetActive(isShown);
        if (isShown) {
            _text->OwnTransform().SetSize(_text->PreferredSize(0));
            elements.push_back(&_text->OwnTransform());
        }
    }
    if (_icon) {
        bool isShown = _mode != ButtonContentMode::TextOnly;
        _icon->Owner().SetActive(isShown);
        if (isShown) {
            elements.insert(_iconOrder == IconOrder::Leading ? elements.begin() : elements.end(),
                            &_icon->OwnTransform());
        }
    }
    float length = PlaceContent(elements);

    auto& button = _button ? _button->OwnTransform() : OwnTransform();
    Vector2 size = button.Size();
    float& along = _orientation == ButtonContentOrientation::Horizontal ? size.X : size.Y;
    if (!_baseSize) {
        _baseSize = along;
    }
    float scale = 1;
    if (*_baseSize > 0) {
        float available = *_baseSize - _contentPadding;
        if (_expandWithContent) {
            along = std::max(*_baseSize, length + _contentPadding);
            button.SetSize(size);
        } else if (available > 0 && length > available) {
            scale = available / length;
        }
    }
    _content->SetLocalScale({scale, scale, 1});
}

float BaseButtonView::PlaceContent(const std::vector<RectTransform*>& elements) {
    bool isRow = _orientation == ButtonContentOrientation::Horizontal;
    float length = elements.empty() ? 0 : _spacing * static_cast<float>(elements.size() - 1);
    float across = 0;
    for (const auto* element : elements) {
        length += isRow ? element->Size().X : element->Size().Y;
        across = std::max(across, isRow ? element->Size().Y : element->Size().X);
    }
    float at = -length / 2;
    for (auto* element : elements) {
        Vector2 size = element->Size();
        // A column begins at its top.
        PutFromCentre(*element, isRow ? Vector2{at + size.X / 2, 0} : Vector2{0, -at - size.Y / 2}, size);
        at += (isRow ? size.X : size.Y) + _spacing;
    }
    PutFromCentre(*_content, _contentOffset, isRow ? Vector2{length, across} : Vector2{across, length});
    return length;
}

}  // namespace Kavo::Core
