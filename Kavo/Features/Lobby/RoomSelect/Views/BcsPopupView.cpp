#include "Kavo/Features/Lobby/RoomSelect/Views/BcsPopupView.h"

#include "Engine/Localization/Localization.h"

namespace Kavo::Features::Lobby {

COMPONENT(BcsPopupView);

static constexpr double CostChangeSeconds = 0.35;
// Longer than a slow double tap on what opened the popup, which must not pay for a round.
static constexpr double OpeningSeconds = 0.5;

void BcsPopupView::Init(const std::vector<std::string>& tooltips, int activeModesCount, int modeIndex) {
    _segmentedProgress->Init(static_cast<int>(std::min(_gameModeView->Chests.size(), tooltips.size())),
                             activeModesCount, tooltips);
    _segmentedProgress->SetProgressImmediate(modeIndex + 1);
    _gameModeView->SpawnChest(modeIndex);
}

void BcsPopupView::SetActiveMode(int modeIndex) {
    _gameModeView->ShowChest(modeIndex);
    _segmentedProgress->SetProgress(modeIndex + 1);
}

void BcsPopupView::SetChangeModeDisabled() {
    _prevMode->Owner().SetActive(false);
    _nextMode->Owner().SetActive(false);
    _segmentedProgress->SetActive(false);
    _gameModeView->SetDisabledMode(true);
}

void BcsPopupView::UpdateModesButtonsInteractivity(bool hasPrevious, bool hasNext) {
    _prevMode->Interactable = hasPrevious;
    _nextMode->Interactable = hasNext;
}

void BcsPopupView::SetCardsCount(int cardCount) {
    _twoCardsIcon->SetActive(cardCount == 2);
    _fourCardsIcon->SetActive(cardCount == 4);
}

void BcsPopupView::SetTryAgainMode(bool isTryAgain) {
    _tryAgainLabel->SetActive(isTryAgain);
    _playLabel->SetActive(!isTryAgain);
}

void BcsPopupView::SetCost(Room::RoomCostData cost) {
    _costChange.Kill();
    // The first price counts up from 1, because 0 would read as free.
    const int before = _cost ? _cost->CoinsToSpend : std::min(1, cost.CoinsToSpend);
    _cost = cost;
    ShowCost(before);
    _costChange =
        Tween::Value(before, cost.CoinsToSpend, CostChangeSeconds, this, &BcsPopupView::ShowCost).Eased(Ease::OutQuad);
}

void BcsPopupView::ShowCost(int coins) {
    std::string text;
    if (_cost->IsUsingFreeRound || coins < 1) {
        text = "<color=#2FB052>" + Localization::Text("Lobby", "lobby.bcs-free") + "</color>";
    }
    if (coins > 0) {
        text += (text.empty() ? "" : " + ") + std::string("<sprite name=\"Pictures/Coin\"> ") + Text::Thousands(coins);
    }
    _allowedCardsCost->Text = Localization::Text("Lobby", "lobby.bcs-cost", text);
}

Task<> BcsPopupView::ShowAsync(CancellationToken token) {
    _opening.Kill();
    _opening = Sequence().Interval(OpeningSeconds).LinkTo(this);
    UpdatePlayButton();
    co_await BaseView::ShowAsync(token);
    token.ThrowIfCancelled();
    _patternView->PopupAppeared.Raise();
}

Task<> BcsPopupView::HideAsync(CancellationToken token) {
    _daughterPatternPointerView->Hide();
    return BaseView::HideAsync(std::move(token));
}

void BcsPopupView::OnEnabled() {
    BaseView::OnEnabled();
    const std::pair<Event<>*, BcsPopupButton> buttons[] = {
        {&_playButton->Clicked, BcsPopupButton::Play},           {&_closeButton->Clicked, BcsPopupButton::Close},
        {&_infoButton->Clicked, BcsPopupButton::Info},           {&_patternButton->Clicked, BcsPopupButton::Pattern},
        {&_prevMode->Clicked, BcsPopupButton::PrevMode},         {&_nextMode->Clicked, BcsPopupButton::NextMode},
        {&_coinsBalanceWidget->Clicked(), BcsPopupButton::Coins}};
    for (const auto& [clicked, button] : buttons) {
        _clicks.push_back(clicked->Subscribe(this, [button](BcsPopupView* self) { self->OnClicked(button); }));
    }
}

void BcsPopupView::Update() {
    BaseView::Update();
    UpdatePlayButton();
}

// PLAY takes the price that is written, so it can be tapped only while that stands still. It looks disabled only while
// new modes are revealed: the other waits are so short that it would merely flicker.
void BcsPopupView::UpdatePlayButton() {
    _playGroup->Interactable = !IsRevealingModes;
    _playGroup->BlocksRaycasts = !IsRevealingModes && !_opening.IsAlive() && !_costChange.IsAlive();
}

void BcsPopupView::OnDisabled() {
    _clicks.clear();
    BaseView::OnDisabled();
}

void BcsPopupView::OnClicked(BcsPopupButton button) {
    // A player who only changes the mode may still be shown the new pattern.
    if (button != BcsPopupButton::PrevMode && button != BcsPopupButton::NextMode) {
        _daughterPatternPointerView->Hide();
    }
    Clicked.Raise(button);
}

}  // namespace Kavo::Features::Lobby
