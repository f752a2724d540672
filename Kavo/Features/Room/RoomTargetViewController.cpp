/*
 * Shows the room's name, icon and progress, and keeps them current through events. A new room
 * starts a full asynchronous refresh that replaces the one before, while a change of points or
 * carry-over only redraws the progress. That redraw waits until the room's config is loaded.
 */
#include "Kavo/Features/Room/RoomTargetViewController.h"

#include "Engine/Drawing/Picture.h"

namespace Kavo::Features::Room {

static const ClassLogger Log("RoomTargetViewController");

void RoomTargetViewController::Initialize() {
    using Self = RoomTargetViewController;
    AddDisposable(_progress->RoomChanged().Subscribe(this, &Self::Refresh));
    AddDisposable(_carryOver->Changed().Subscribe(this, &Self::RefreshProgress));
    AddDisposable(_balances->BalanceChanged().Subscribe(
        this, [](Self* self, SkuId skuId, int, int) { self->OnPointsChanged(skuId); }));
    AddDisposable(_pending->PendingChanged().Subscribe(this, &Self::OnPointsChanged));
    Refresh();
}

void RoomTargetViewController::Dispose() {
    // Comes before the base class disposes, so that a refresh still waiting stops at its next
    // token check.
    _refreshing.Cancel();
    ViewController::Dispose();
}

void RoomTargetViewController::Refresh() {
    // The current room is already the new one, but its config may not be loaded, so
    // RefreshProgress must draw nothing for now.
    _isRoomShown = false;
    // An older room's icon may still be loading.
    std::exchange(_refreshing, CancellationSource()).Cancel();
    Forget(RefreshAsync(_refreshing.Token()), Log, _refreshing.Token());
}

Task<> RoomTargetViewController::RefreshAsync(CancellationToken token) {
    const int room = _progress->CurrentRoomNumber();
    co_await _configs->EnsureConfigLoadedAsync(room, token);
    token.ThrowIfCancelled();
    _isRoomShown = true;
    // Comes before the icon is loaded, so the numbers don't wait for it.
    RefreshProgress();
    View()->UpdateRoomName(_configs->GetConfig(room)->Name);
    auto icon = co_await Assets().LoadAssetAsync<Picture>(
        "Kavo/Features/RoomTarget/Sprites/" + _configs->GetRoomTargetConfig(room).TargetUnit, token);
    token.ThrowIfCancelled();
    View()->UpdateRoomProgressIcon(std::move(icon));
}

void RoomTargetViewController::RefreshProgress() {
    if (_isRoomShown && View()) {
        // With a balance of 7, of which 2 are pending, the player sees 5.
        View()->UpdateRoomProgress(
            _balances->GetBalance(SkuId::RoomTarget) - _pending->GetPendingAmount(SkuId::RoomTarget),
            _configs->GetRoomTargetConfig(_progress->CurrentRoomNumber()).TargetValue);
    }
}

void RoomTargetViewController::OnPointsChanged(SkuId skuId) {
    if (skuId == SkuId::RoomTarget) {
        RefreshProgress();
    }
}

}  // namespace Kavo::Features::Room
