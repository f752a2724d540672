#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Assets/Template.h"
#include "Engine/UI/Image.h"
#include "Engine/UI/Label.h"

namespace Kavo::Features::RulesPopup {

// One step of an explanation: a picture and a few words.
class RulesPopupPageView : public Component {
public:
    // For a picture that moves: its clip "Intro" plays once, then "Loop". Then the page doesn't animate the picture
    // itself.
    Handle<ClipPlayer> Moving;

    const Handle<Image>& Art() const { return _art; }
    const Handle<RectTransform>& DescriptionHolder() const { return _descriptionHolder; }
    const std::vector<Handle<Label>>& Texts() const { return _texts; }
    float ShowDurationSeconds() const { return _showDurationSeconds; }

private:
    Handle<Image> _art;
    Handle<RectTransform> _descriptionHolder;
    std::vector<Handle<Label>> _texts;
    float _showDurationSeconds = 3;

    BOOST_DESCRIBE_CLASS(RulesPopupPageView, (Component), (Moving), (),
                         (_art, _descriptionHolder, _texts, _showDurationSeconds))
};

// What the rules popup tells of one feature.
struct RulesPopupDefinition {
    Template<> TitleIconPrefab;
    std::string TitleText;  // a key of the texts
    std::vector<Template<RulesPopupPageView>> Pages;
    bool ShouldShowHeader = true;
    bool ShouldShowTimer = true;
    // How long every page is shown, in place of the page's own duration.
    std::optional<float> ShowDurationOverrideSeconds;

    // Copies of this definition, with a page that only the running game knows.
    RulesPopupDefinition CreateWithPage(std::size_t pageIndex, Template<RulesPopupPageView> page) const;
    RulesPopupDefinition CreateWithSinglePage(Template<RulesPopupPageView> page, float showDurationSeconds) const;
};
BOOST_DESCRIBE_STRUCT(RulesPopupDefinition, (),
                      (TitleIconPrefab, TitleText, Pages, ShouldShowHeader, ShouldShowTimer,
                       ShowDurationOverrideSeconds))

}  // namespace Kavo::Features::RulesPopup
