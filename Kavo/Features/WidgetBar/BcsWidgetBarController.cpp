/*
 * Chooses what the bar shows when it starts: a feature from the stored announcements, otherwise a
 * tip from the room's config, otherwise nothing. Initialize first adds the current room's
 * announcement to the stored ones and then takes one from them, so the new one can be chosen at
 * once.
 */
#include "Kavo/Features/WidgetBar/BcsWidgetBarController.h"

#include "Kavo/Features/WidgetBar/WidgetBarUnlockStates.h"

namespace Kavo::Features::WidgetBar {

static const ClassLogger Log("BcsWidgetBarController");

void BcsWidgetBarController::Initialize() {
    const auto announcement = _rooms->GetConfig(_progress->CurrentRoomNumber())
                                  ->Bcs.Announcement.value_or(RoomProgression::AnnouncementDataModel());
    AddUnlockState(*_state, {announcement.UnlockRoomNumber.value_or(0), announcement.FeatureId.value_or(""),
                             announcement.HasUnlockState.value_or(false)});
    if (auto feature = TakeFeature()) {
        Forget(ShowAsync(std::move(*feature), View()->LifetimeToken()), Log, View()->LifetimeToken());
    } else if (announcement.TipId.value_or("") != "") {
        View()->SetTip(*announcement.TipId);
    }
}

std::optional<Room::WidgetBarUnlockStateDto> BcsWidgetBarController::TakeFeature() {
    if (!_state->Data()) {
        return std::nullopt;
    }
    // Goes over a copy, because RemoveUnlockState changes the stored ones during the loop. With
    // the player in room 5, a feature for room 4 without an unlock state is removed and passed
    // over, and one for room 8 is returned and stays stored.
    for (const auto& feature : std::vector(_state->Data()->WidgetBarUnlockStates)) {
        if (IsUnlocked(feature)) {
            // Removes the feature before it is shown, so that it doesn't come again even if the popup closes early.
            RemoveUnlockState(*_state, feature.FeatureId);
        }
        if (!IsUnlocked(feature) || feature.HasUnlockState) {
            return feature;
        }
    }
    return std::nullopt;
}

Task<> BcsWidgetBarController::ShowAsync(Room::WidgetBarUnlockStateDto feature, CancellationToken token) {
    Ref<const Picture> icon;
    // An id without an entry leaves the icon null, and the bar then hides it.
    if (const auto key = View()->Icons.find(feature.FeatureId); key != View()->Icons.end()) {
        icon = co_await Assets().LoadAssetAsync<Picture>(key->second, token);
    }
    // The bar is shown locked even for an open feature, since the unlock animation starts from
    // that look.
    View()->SetLocked(std::move(icon), Localization::Text("WidgetBar", "widget-bar." + feature.FeatureId),
                      feature.UnlockRoomNumber);
    if (IsUnlocked(feature)) {
        co_await Delay(UnlockDelaySeconds, token);
        co_await View()->PlayUnlockAnimationAsync(token);
    }
}

}  // namespace Kavo::Features::WidgetBar
