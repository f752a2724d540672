#pragma once

#include "Engine/UI/Image.h"
#include "Engine/UI/Label.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/IPowerUpChargerWidgetView.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpA2bFxPlayer.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpSegmentedProgressBarView.h"

namespace Kavo::Bingo::PowerUps {

// Two icons one behind the other: the power-up that was used leaves in front, and the next one grows behind it. The
// ClipPlayer of this object has the clips "Appear" and "ShowNext". "ShowNext" calls OnPowerUpReleased when the icon has
// left, and has to end before the bar's own clip does: otherwise the next change would replace the wait for the
// release.
class PowerUpChargerIconsContainerView : public Component {
public:
    void SetCurrentItem(Ref<const Picture> sprite) { Set(*_currentItem, std::move(sprite)); }
    void SetNextItem(Ref<const Picture> sprite) { Set(*_nextItem, std::move(sprite)); }
    Task<> PlayShowNextItemAsync(CancellationToken token) { return Play("ShowNext", std::move(token)); }
    Task<> PlayShowItemAppearAsync(CancellationToken token) { return Play("Appear", std::move(token)); }
    // Only one wait at a time: a new one cancels the one before.
    Task<> WaitForPowerUpReleasedAsync(CancellationToken token);
    // Called by the clip "ShowNext".
    void OnPowerUpReleased();

private:
    static void Set(Image& image, Ref<const Picture> sprite);
    Task<> Play(std::string clip, CancellationToken token);

    Handle<Image> _nextItem;
    Handle<Image> _currentItem;
    std::optional<CompletionSource<>> _released;

    BOOST_DESCRIBE_CLASS(PowerUpChargerIconsContainerView, (Component), (OnPowerUpReleased), (),
                         (_nextItem, _currentItem))
};

struct PowerUpVisualData {
    Round::PowerUpType PowerUpType = Round::PowerUpType::SingleDaub;
    Ref<const Picture> Sprite;
};
BOOST_DESCRIBE_STRUCT(PowerUpVisualData, (), (PowerUpType, Sprite))

// Hidden until it is told what to show.
class PowerUpChargerWidgetView : public Component, public IPowerUpChargerWidgetView {
public:
    Handle<PowerUpA2bFxPlayer> PowerUpA2BFxView() const { return _powerUpA2BFxView; }

    Handle<RectTransform> WidgetTransform() const override { return &OwnTransform(); }
    Handle<RectTransform> ProgressBarsContainer() const override { return _progressBarsContainer; }
    Handle<RectTransform> DaubChargeFlyTargetTransform() const override { return &_icons->OwnTransform(); }
    void ShowEmpty() override;
    void ToggleLocked(bool isLocked) override;
    void SetUnlockRoom(int roomNumber) override;
    void SetNoPowerUpsState(CancellationToken token) override;
    Task<> ActivateAsync(CancellationToken token) override { return _reaction->PlayAsync("React", std::move(token)); }
    Task<> UpdateProgressAsync(int progress, CancellationToken token) override;
    Task<> ChangePowerUpAsync(Ref<const Round::PowerUpDataModel> powerUp, CancellationToken token) override;
    Task<Round::PowerUpType> WaitForPowerUpReleasedAsync(CancellationToken token) override;
    Task<> InitializePowerUpAsync(Ref<const Round::PowerUpDataModel> powerUp, CancellationToken token) override;

private:
    void ShowBar(const Handle<PowerUpSegmentedProgressBarView>& bar);
    void SetPowerUp(const Round::PowerUpDataModel& powerUp);
    // A power-up without a picture gets the first one.
    Ref<const Picture> SpriteOf(Round::PowerUpType type) const;

    std::vector<PowerUpVisualData> _visualData;
    Handle<PowerUpSegmentedProgressBarView> _segmentedProgressBar2;
    Handle<PowerUpSegmentedProgressBarView> _segmentedProgressBar3;
    Handle<SceneObject> _activeState;
    Handle<SceneObject> _lockedState;
    Handle<Label> _unlockLabel;
    Handle<ClipPlayer> _reaction;
    Handle<PowerUpChargerIconsContainerView> _icons;
    Handle<RectTransform> _progressBarsContainer;
    Handle<PowerUpA2bFxPlayer> _powerUpA2BFxView;
    Handle<PowerUpSegmentedProgressBarView> _currentBar;
    Round::PowerUpType _currentType = Round::PowerUpType::SingleDaub;

    BOOST_DESCRIBE_CLASS(PowerUpChargerWidgetView, (Component), (), (),
                         (_visualData, _segmentedProgressBar2, _segmentedProgressBar3, _activeState, _lockedState,
                          _unlockLabel, _reaction, _icons, _progressBarsContainer, _powerUpA2BFxView))
};

}  // namespace Kavo::Bingo::PowerUps
