/*
 * Shows the charge of the current power-up on a segmented bar and swaps its icon for the next
 * one's. ShowEmpty or InitializePowerUpAsync has to come first, since they choose the bar that
 * progress and changes work on. A change plays the icons' clip beside the bar's completion and
 * takes over the new type and bar only after the latter. The release reported by the icons' clip
 * ends the wait of WaitForPowerUpReleasedAsync.
 */
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpChargerWidgetView.h"

#include "Kavo/Bingo/Common/LocalizationDataConstants.h"

namespace Kavo::Bingo::PowerUps {

COMPONENT(PowerUpChargerIconsContainerView);
COMPONENT(PowerUpChargerWidgetView);

static const ClassLogger Log("PowerUpChargerWidgetView");

void PowerUpChargerIconsContainerView::Set(Image& image, Ref<const Picture> sprite) {
    // The test has to come before the move, which empties `sprite`. An image without a picture is
    // disabled.
    image.SetEnabled(sprite != nullptr);
    image.Sprite = std::move(sprite);
}

// Plays the clip from its start, even if it is playing already.
Task<> PowerUpChargerIconsContainerView::Play(std::string clip, CancellationToken token) {
    auto clips = Get<ClipPlayer>();
    clips->Stop();
    return clips->PlayAsync(std::move(clip), std::move(token));
}

Task<> PowerUpChargerIconsContainerView::WaitForPowerUpReleasedAsync(CancellationToken token) {
    _released = CompletionSource<>();
    return Attached(_released->Task(), std::move(token));
}

void PowerUpChargerIconsContainerView::OnPowerUpReleased() {
    // The field is emptied before the wait completes, so code that resumes from it can begin a new
    // wait. Without a wait the call does nothing.
    if (auto released = std::exchange(_released, std::nullopt)) {
        released->TryComplete();
    }
}

void PowerUpChargerWidgetView::ShowEmpty() {
    // Gives an empty charger the bar of three with its segments off. `_currentType` stays as it
    // was.
    ShowBar(_segmentedProgressBar3);
    _icons->SetCurrentItem(nullptr);
    _icons->SetNextItem(nullptr);
    Owner().SetActive(true);
}

void PowerUpChargerWidgetView::ToggleLocked(bool isLocked) {
    _lockedState->SetActive(isLocked);
    _activeState->SetActive(!isLocked);
    Owner().SetActive(true);
}

void PowerUpChargerWidgetView::SetUnlockRoom(int roomNumber) {
    _unlockLabel->Text = Localization::Text(LocalizationDataConstants::UnlockLevel, roomNumber);
}

// The used power-up leaves and nothing follows it. The bar and `_currentType` are left alone.
void PowerUpChargerWidgetView::SetNoPowerUpsState(CancellationToken token) {
    _icons->SetCurrentItem(SpriteOf(_currentType));
    _icons->SetNextItem(nullptr);
    Forget(ActivateAsync(token), Log, token);
    Forget(_icons->PlayShowNextItemAsync(token), Log, token);
}

Task<> PowerUpChargerWidgetView::UpdateProgressAsync(int progress, CancellationToken token) {
    // Zero clears the bar at once and without a reaction.
    if (progress == 0) {
        _currentBar->Reset();
        return ReadyTask();
    }
    // The reaction runs beside the bar; the returned task covers the bar alone.
    Forget(ActivateAsync(token), Log, token);
    return _currentBar->SetProgressAsync(progress, std::move(token));
}

Task<> PowerUpChargerWidgetView::ChangePowerUpAsync(Ref<const Round::PowerUpDataModel> powerUp,
                                                    CancellationToken token) {
    // `_currentType` is still the used power-up here, so this must come before SetPowerUp.
    _icons->SetCurrentItem(SpriteOf(_currentType));
    _icons->SetNextItem(SpriteOf(powerUp->PowerUpType));
    Forget(_icons->PlayShowNextItemAsync(token), Log, token);
    co_await _currentBar->PlayCompleteAnimationAsync(token);
    // After a cancellation the old type and bar stay in place.
    if (!token.IsCancelled()) {
        SetPowerUp(*powerUp);
    }
}

Task<Round::PowerUpType> PowerUpChargerWidgetView::WaitForPowerUpReleasedAsync(CancellationToken token) {
    // Copied before the wait, because ChangePowerUpAsync may have set the next type by the time
    // this resumes.
    auto type = _currentType;
    co_await _icons->WaitForPowerUpReleasedAsync(std::move(token));
    co_return type;
}

Task<> PowerUpChargerWidgetView::InitializePowerUpAsync(Ref<const Round::PowerUpDataModel> powerUp,
                                                        CancellationToken token) {
    ToggleLocked(false);
    _icons->SetCurrentItem(nullptr);
    _icons->SetNextItem(SpriteOf(powerUp->PowerUpType));
    SetPowerUp(*powerUp);
    return _icons->PlayShowItemAppearAsync(std::move(token));
}

void PowerUpChargerWidgetView::ShowBar(const Handle<PowerUpSegmentedProgressBarView>& bar) {
    // Both are hidden first, so `bar` can be either of them.
    _segmentedProgressBar2->Owner().SetActive(false);
    _segmentedProgressBar3->Owner().SetActive(false);
    bar->Owner().SetActive(true);
    bar->Reset();
    _currentBar = bar;
}

void PowerUpChargerWidgetView::SetPowerUp(const Round::PowerUpDataModel& powerUp) {
    // One or two daubs use the bar of two, three or more the bar of three.
    ShowBar(powerUp.DaubsToCharge < 3 ? _segmentedProgressBar2 : _segmentedProgressBar3);
    _currentType = powerUp.PowerUpType;
}

Ref<const Picture> PowerUpChargerWidgetView::SpriteOf(Round::PowerUpType type) const {
    auto found = std::ranges::find(_visualData, type, &PowerUpVisualData::PowerUpType);
    if (found == _visualData.end()) {
        // In an empty list begin() equals end(), so the test below is still needed. It then gives
        // null, which disables the image.
        found = _visualData.begin();
    }
    return found == _visualData.end() ? nullptr : found->Sprite;
}

}  // namespace Kavo::Bingo::PowerUps
