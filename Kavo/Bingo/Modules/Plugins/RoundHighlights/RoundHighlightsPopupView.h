#pragma once

#include "Engine/UI/CanvasGroup.h"
#include "Engine/UI/Image.h"
#include "Engine/UI/Label.h"
#include "Kavo/Core/UI/GradientImage.h"
#include "Kavo/Core/UI/Prompts/ClickOrTimeoutPrompt.h"
#include "Kavo/Core/UI/Texts/CurvedTextLetterReveal.h"
#include "Kavo/Features/SkuSystem/Views/SkuViewWorld.h"

namespace Kavo::Bingo::RoundHighlights {

enum class RoundHighlightType : std::int32_t { Undefined, FirstBingo, MostDaubs, MostBingo };
BOOST_DESCRIBE_ENUM(RoundHighlightType, Undefined, FirstBingo, MostDaubs, MostBingo)

// Where a picture is missing, the template's own is shown.
struct RoundHighlightsViewData {
    RoundHighlightType HighlightType = RoundHighlightType::Undefined;
    std::string PlayerName;
    Ref<const Picture> PlayerAvatar;
    Ref<const Picture> PlayerFlag;
    // What the player himself gets for being the best; empty for other players.
    std::optional<SkuItemDataModel> Reward;
};

// Shows one player and what he was best at. Stays hidden until it has its data.
class RoundHighlightElementView : public Component {
public:
    void SetupData(const RoundHighlightsViewData& data);
    // Fades the element in while it grows, with a small overshoot.
    Tween Appear(double seconds) const;

    void OnCreated() override;

private:
    Handle<CanvasGroup> _content;
    Handle<Image> _playerAvatar;
    Handle<Image> _playerFlag;
    Handle<Label> _playerName;
    Handle<Label> _highlightTitle;
    Handle<Features::SkuSystem::SkuViewWorld> _reward;

    BOOST_DESCRIBE_CLASS(RoundHighlightElementView, (Component), (), (),
                         (_content, _playerAvatar, _playerFlag, _playerName, _highlightTitle, _reward))
};

// A popup over the whole screen. The title comes letter by letter, then the players one after the other. A double tap
// makes the players come faster.
class RoundHighlightsPopupView : public Component {
public:
    const std::vector<Handle<RoundHighlightElementView>>& HighlightElements() const { return _elements; }
    void SetBackgroundColors(std::vector<Colour> colours) { _background->SetColours(std::move(colours)); }
    Task<> ShowAsync(CancellationToken token);
    Task<> WaitForClickAnywhere(CancellationToken token) {
        return _clickPrompt->WaitForClickOrTimeoutAsync(std::move(token));
    }
    void DisableInteraction();

    void OnCreated() override;

private:
    Handle<CanvasGroup> _canvasGroup;
    Handle<CurvedTextLetterReveal> _title;
    Handle<ClickOrTimeoutPrompt> _clickPrompt;
    std::vector<Handle<RoundHighlightElementView>> _elements;
    Handle<GradientImage> _background;
    float _animationDurationSeconds = 0.3f;
    float _delayBetweenElementsSeconds = 0.15f;
    float _fadeInDurationSeconds = 0.1f;
    float _titleAnimationDurationSeconds = 0.5f;

    BOOST_DESCRIBE_CLASS(RoundHighlightsPopupView, (Component), (), (),
                         (_canvasGroup, _title, _clickPrompt, _elements, _background, _animationDurationSeconds,
                          _delayBetweenElementsSeconds, _fadeInDurationSeconds, _titleAnimationDurationSeconds))
};

}  // namespace Kavo::Bingo::RoundHighlights
