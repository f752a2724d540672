#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/Assets/Template.h"
#include "Kavo/Features/Lobby/RoomSelect/Views/BcsPopupChestView.h"

namespace Kavo::Features::Lobby {

// The stage with the chest of the selected mode.
class BcsModesView : public Component {
public:
    std::vector<Template<BcsPopupChestView>> Chests;  // by the mode's index
    float FlashPeakAlpha = 0.8f;
    float FlashDurationSeconds = 0.3f;

    // Replaces the chest by that of another mode. Modes without a chest of their own share the last one.
    void SpawnChest(int modeIndex);
    // Does the same as SpawnChest(), with a flash.
    void ShowChest(int modeIndex);
    // Shows the mode's name in place of the choice, for a room with only one mode.
    void SetDisabledMode(bool isShown) { _disabledMode->SetActive(isShown); }
    // False while a new chest still jumps into its place.
    bool CanChangeChest() const { return !_isPlaying; }

private:
    Task<> PlayChestBumpAsync(Handle<BcsPopupChestView> chest, CancellationToken token);
    void ShowFlash(float alpha);

    Handle<SceneObject> _spawnPoint;
    Handle<Particles> _glowParticles;
    Handle<SceneObject> _disabledMode;
    Tween _flash;
    bool _isPlaying = false;

    BOOST_DESCRIBE_CLASS(BcsModesView, (Component), (Chests, FlashPeakAlpha, FlashDurationSeconds), (),
                         (_spawnPoint, _glowParticles, _disabledMode))
};

}  // namespace Kavo::Features::Lobby
