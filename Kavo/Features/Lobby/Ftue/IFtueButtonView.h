#pragma once

#include "Kavo/Core/UI/Tooltips/TooltipView.h"

namespace Kavo::Features::Lobby {

// A button of the lobby that a tutorial can light up and point at.
class IFtueButtonView {
public:
    virtual ~IFtueButtonView() = default;
    virtual Handle<RectTransform> ButtonTransform() const = 0;
    // Where the finger points.
    virtual Handle<RectTransform> PointerTransform() const = 0;
    virtual Event<>& ClickedEvent() = 0;
    virtual Handle<ITooltipView> Tooltip() const = 0;
};

}  // namespace Kavo::Features::Lobby
