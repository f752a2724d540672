#pragma once

#include "Engine/Scene/Transform.h"
#include "Kavo/Bingo/Modules/Core/Round/Api/StartRoundDataModel.h"

namespace Kavo::Bingo::PowerUps {

// Shows the power-up that is being charged, and how far. Its clips end quietly when cancelled.
class IPowerUpChargerWidgetView {
public:
    virtual ~IPowerUpChargerWidgetView() = default;
    virtual Handle<RectTransform> WidgetTransform() const = 0;
    virtual Handle<RectTransform> ProgressBarsContainer() const = 0;
    virtual Handle<RectTransform> DaubChargeFlyTargetTransform() const = 0;
    virtual void ShowEmpty() = 0;
    virtual void ToggleLocked(bool isLocked) = 0;
    virtual void SetUnlockRoom(int roomNumber) = 0;
    // The tasks of the functions below end with their animations.
    virtual void SetNoPowerUpsState(CancellationToken token) = 0;
    virtual Task<> ActivateAsync(CancellationToken token) = 0;
    virtual Task<> UpdateProgressAsync(int progress, CancellationToken token) = 0;
    virtual Task<> ChangePowerUpAsync(Ref<const Round::PowerUpDataModel> powerUp, CancellationToken token) = 0;
    // Ends when the power-up that is current now has left the charger.
    virtual Task<Round::PowerUpType> WaitForPowerUpReleasedAsync(CancellationToken token) = 0;
    virtual Task<> InitializePowerUpAsync(Ref<const Round::PowerUpDataModel> powerUp, CancellationToken token) = 0;
};

}  // namespace Kavo::Bingo::PowerUps
