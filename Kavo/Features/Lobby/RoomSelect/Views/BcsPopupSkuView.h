#pragma once

#include "Engine/UI/Button.h"
#include "Engine/UI/Label.h"
#include "Kavo/Core/UI/Tooltips/TooltipView.h"

namespace Kavo::Features::Lobby {

// The place of one reward, with a background for each mode. When it is tapped, it tells what earns the reward.
class BcsPopupSkuView : public Component {
public:
    Handle<SceneObject> Content() const { return _content; }
    void SetTooltip(std::string text) { _tooltipText->Text = std::move(text); }
    // Modes without a background of their own share the last one.
    void SetMode(int modeIndex);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    std::vector<Handle<SceneObject>> _backgrounds;
    Handle<SceneObject> _content;
    Handle<Button> _tooltipButton;
    Handle<TooltipView> _tooltipView;
    Handle<Label> _tooltipText;
    Subscription _clicked;

    BOOST_DESCRIBE_CLASS(BcsPopupSkuView, (Component), (), (),
                         (_backgrounds, _content, _tooltipButton, _tooltipView, _tooltipText))
};

}  // namespace Kavo::Features::Lobby
