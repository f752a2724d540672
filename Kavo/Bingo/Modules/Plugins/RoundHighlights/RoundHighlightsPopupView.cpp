/*
 * Fills and animates the popup that names the best players of a round. An element switches itself
 * off when it is created, and SetupData() switches it on, so the data has to be set before
 * ShowAsync(): Appear() changes only alpha and scale. ShowAsync() puts the fade of the popup and
 * the entrances of its elements on one timeline, which can then be skipped as a whole.
 */
#include "Kavo/Bingo/Modules/Plugins/RoundHighlights/RoundHighlightsPopupView.h"

#include "Engine/Localization/Localization.h"
#include "Kavo/Core/UI/AnimationSkip/MakeSkippable.h"

namespace Kavo::Bingo::RoundHighlights {

COMPONENT(RoundHighlightElementView);
COMPONENT(RoundHighlightsPopupView);

static std::string TitleOf(RoundHighlightType type) {
    switch (type) {
        case RoundHighlightType::FirstBingo:
            return Localization::Text("Bingo", "bingo.first-bingo");
        case RoundHighlightType::MostDaubs:
            return Localization::Text("Bingo", "bingo.most-daubs");
        case RoundHighlightType::MostBingo:
            return Localization::Text("Bingo", "bingo.most-bingos");
        case RoundHighlightType::Undefined:
            break;
    }
    return "Highlight!";
}

void RoundHighlightElementView::OnCreated() {
    Component::OnCreated();
    Owner().SetActive(false);
}

void RoundHighlightElementView::SetupData(const RoundHighlightsViewData& data) {
    Owner().SetActive(true);
    _playerName->SetName(data.PlayerName);
    _highlightTitle->Text = Text::Upper(TitleOf(data.HighlightType));
    if (data.PlayerAvatar) {
        _playerAvatar->Sprite = data.PlayerAvatar;
    }
    if (data.PlayerFlag) {
        _playerFlag->Sprite = data.PlayerFlag;
    }
    _reward->Owner().SetActive(data.Reward.has_value());
    if (data.Reward) {
        _reward->SetSku(*data.Reward, "+");
    }
}

Tween RoundHighlightElementView::Appear(double seconds) const {
    constexpr float overshoot = 1.3f;
    // Set at once and not when the tween begins, so that an element waiting for its turn in the
    // sequence is already invisible.
    _content->Alpha = 0;
    _content->OwnTransform().SetLocalScale(0);
    return Sequence()
        .Append(Tween::Fade(_content, 1, seconds).Eased(Ease::OutQuad))
        .Join(Tween::Scale(_content, 1, seconds).Eased({Ease::OutBack, overshoot}));
}

void RoundHighlightsPopupView::OnCreated() {
    Component::OnCreated();
    _canvasGroup->Alpha = 0;
}

Task<> RoundHighlightsPopupView::ShowAsync(CancellationToken token) {
    constexpr float titleShare = 0.2f;
    _title->PlayReveal();
    Sequence show;
    show.Append(Tween::Fade(_canvasGroup, 1, _fadeInDurationSeconds).Eased(Ease::OutQuad));
    // The first element doesn't wait for the whole title. With the default durations it starts at
    // 0.1 + 0.5 * 0.2 = 0.2 seconds, the next ones at 0.35 and 0.5. As each takes 0.3 seconds,
    // neighbours overlap.
    double at = _fadeInDurationSeconds + _titleAnimationDurationSeconds * titleShare;
    for (const auto& element : _elements) {
        show.Insert(at, element->Appear(_animationDurationSeconds));
        at += _delayBetweenElementsSeconds;
    }
    show.LinkTo(this);
    return MakeSkippable(show).Done(std::move(token));
}

void RoundHighlightsPopupView::DisableInteraction() {
    _canvasGroup->Interactable = false;
    _canvasGroup->BlocksRaycasts = false;
}

}  // namespace Kavo::Bingo::RoundHighlights
