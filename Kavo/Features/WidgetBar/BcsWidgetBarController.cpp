#include "Kavo/Features/WidgetBar/BcsWidgetBarController.h"

#include "Kavo/Features/WidgetBar/WidgetBarUnlockStates.h"

namespace Kavo::Features::WidgetBar {

static const ClassLogger Log("BcsWidgetBarController");

void BcsWidgetBarController::Initialize() {
    const auto announcement = _rooms->GetConfig(_progress->CurrentRoomNumber())
                                  ->Bcs.Announcement.value_or(RoomProgression::AnnouncementDataModel());
    AddUnlockState(*_state, {announcement.UnlockRoomNumber.value_or(0), announcement.FeatureId.value_or(""),
                             announcement.HasUnlockState.value_or(false)});
    if (!ShowFeature() && announcement.TipId.value_or("") != "") {
        View()->SetTip(*announcement.TipId);
    }
}

bool BcsWidgetBarController::ShowFeature() {
    for (const auto& feature : std::vector(_state->Data()->WidgetBarUnlockStates)) {
        const bool isUnlocked = _progress->CurrentRoomNumber() >= feature.UnlockRoomNumber;
        if (isUnlocked) {
            // Before it is seen: a popup that closes early doesn't bring it again.
            RemoveUnlockState(*_state, feature.FeatureId);
            if (!feature.HasUnlockState) {
                continue;
            }
        }
        View()->SetLocked(feature.FeatureId, Localization::Text("WidgetBar", "widget-bar." + feature.FeatureId),
                          feature.UnlockRoomNumber);
        if (isUnlocked) {
            Forget(UnlockAsync(View()->LifetimeToken()), Log, View()->LifetimeToken());
        }
        return true;
    }
    return false;
}

Task<> BcsWidgetBarController::UnlockAsync(CancellationToken token) {
    co_await Delay(UnlockDelaySeconds, token);
    co_await View()->PlayUnlockAnimationAsync(token);
}

}  // namespace Kavo::Features::WidgetBar
