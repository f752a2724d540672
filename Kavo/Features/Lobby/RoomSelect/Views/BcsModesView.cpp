/*
 * Replaces the chest on the stage. The children of the spawn point are destroyed, the mode's
 * template is instantiated there, and its bump and the glow start. ShowChest() adds a flash that
 * fades over the tinted images.
 */
#include "Kavo/Features/Lobby/RoomSelect/Views/BcsModesView.h"

#include "Kavo/Core/Utility/SceneObjects.h"

namespace Kavo::Features::Lobby {

COMPONENT(BcsModesView);

static const ClassLogger Log("BcsModesView");

void BcsModesView::SpawnChest(int modeIndex) {
    // An old flash would otherwise go on and tint the new chest.
    _flash.Kill();
    DestroyAllChildren(*_spawnPoint);
    // With three chests, index 5 gives 2 and index -1 gives 0.
    const auto last = static_cast<int>(Chests.size()) - 1;
    auto chest = Instantiate(Chests.at(static_cast<std::size_t>(std::clamp(modeIndex, 0, last))), _spawnPoint.Get());
    Forget(PlayChestBumpAsync(chest, chest->LifetimeToken()), Log, chest->LifetimeToken());
    _glowParticles->Stop();
    _glowParticles->Clear();
    _glowParticles->Play();
}

void BcsModesView::ShowChest(int modeIndex) {
    SpawnChest(modeIndex);
    _flash = Tween::Value(FlashPeakAlpha, 0, FlashDurationSeconds, this, &BcsModesView::ShowFlash).Eased(Ease::OutQuad);
}

void BcsModesView::ShowFlash(float alpha) {
    for (const auto& image : _spawnPoint->AllInChildren<TintedImage>()) {
        image->TintColor = Colour().WithAlpha(alpha);
    }
}

Task<> BcsModesView::PlayChestBumpAsync(Handle<BcsPopupChestView> chest, CancellationToken token) {
    _isPlaying = true;
    // Clears the flag on leaving the scope, so also when the bump throws.
    const Subscription end([this] { _isPlaying = false; });
    co_await chest->PlayBumpAnimation(std::move(token));
}

}  // namespace Kavo::Features::Lobby
