#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Localization/LocalizedLabel.h"
#include "Kavo/Core/UI/IView.h"
#include "Kavo/Features/Room/BingoPatternType.h"

namespace Kavo::Features::Lobby {

// A cell that is more or less lit.
class BcsBingoPatternElementView : public Component {
public:
    void ChangeAlpha(float alpha);

private:
    Handle<Graphic> _enabledImage;
    Handle<Graphic> _disabledImage;

    BOOST_DESCRIBE_CLASS(BcsBingoPatternElementView, (Component), (), (), (_enabledImage, _disabledImage))
};

// A small card on which the cells of a bingo pattern light up, group by group and for ever. A pattern that is new to
// the player is pointed out first, by the clip "ShowPatternFirstTimeClip".
class BcsBingoPatternView : public Component, public virtual IView {
public:
    static constexpr auto FirstTimeClipName = "ShowPatternFirstTimeClip";
    // The groups of cells that light up together, in their order. Cells are counted row by row.
    static const std::vector<std::vector<int>>& GroupsOf(Room::BingoPatternType type);

    double FadeSeconds = 0.25;
    double HoldSeconds = 1;

    // Raised by the popup that holds this view, once the player sees it.
    Event<> PopupAppeared;

    // Shows the pattern's card, with all cells dark.
    void ShowPattern(Room::BingoPatternType type);
    // Shows how the first-time clip begins, until PlayAnimation() is called.
    void ShowFirstFrame();
    void PlayAnimation(Room::BingoPatternType type, bool isFirstTime);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    Task<> PlayAsync(Room::BingoPatternType type, bool isFirstTime, CancellationToken token);
    void Light(const std::vector<int>& group, float alpha);
    void Stop();

    std::vector<Handle<BcsBingoPatternElementView>> _elements;
    Handle<ClipPlayer> _highlight;
    // Only one of these cards is shown: for one bingo, for several, or for things to collect.
    Handle<SceneObject> _defaultCard;
    Handle<SceneObject> _multiCard;
    Handle<SceneObject> _collectCard;
    Handle<LocalizedLabel> _nameText;  // there need not be one
    Sequence _lights;
    CancellationSource _play;
    bool _isHoldingFirstFrame = false;

    BOOST_DESCRIBE_CLASS(BcsBingoPatternView, (Component), (FadeSeconds, HoldSeconds), (),
                         (_elements, _highlight, _defaultCard, _multiCard, _collectCard, _nameText))
};

// The key of a pattern's name in the table "BingoPatternTeaser".
const char* NameKeyOf(Room::BingoPatternType type);

}  // namespace Kavo::Features::Lobby
