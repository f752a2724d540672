/*
 * Loads the room target view, keeps its number in step with arriving drops, and registers the
 * module's parts in the container. FlowAsync prepares the view while it is inactive, subscribes
 * the handlers and shows it last. From there two paths run apart: a bingo event adds to the
 * round's progress at once, while a reward animation moves only the number on the screen, batch by
 * batch.
 */
#include "Kavo/Bingo/Modules/Basis/RoomTarget/RoomTargetModule.h"

#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpPlugin.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"

namespace Kavo::Bingo::RoomTarget {

COMPONENT(RoundRoomTargetView);

// Exactly reaching the target is not beyond it: 20/20 leaves the flag false, 21/20 sets it.
void RoundRoomTargetView::UpdateRoomProgress(int currentProgress, int totalProgress) {
    _isBeyond = currentProgress > totalProgress;
    _roomProgression->Text = Text::Format("{0}/{1}", currentProgress, totalProgress);
}

void RoundRoomTargetView::PlayReactionVfx() {
    (_isBeyond ? _shockWaveParticles : _minimalShockWaveParticles)->Play();
}

Task<> RoomTargetController::FlowAsync(CancellationToken token) {
    _view = co_await LoadViewAsync<RoundRoomTargetView>(
        ViewKey, &_roomLayoutView->TopPanel()->RoundTargetPlaceholder()->Owner(), token);
    // The view stays inactive until its text and icon are set. ShowRoomTarget at the end of the
    // flow decides whether it appears.
    _view->Owner().SetActive(false);
    _viewProvider->SetView(_view);
    const auto config = _configs->GetRoomTargetConfig(_progress->RoundRoomNumber());
    _target = config.TargetValue;
    // The displayed count starts from the balance, so it includes what was collected before. Later
    // it grows only in OnDropArrived.
    _shown = _balances->GetBalance(SkuId::RoomTarget);
    _view->UpdateRoomProgress(_shown, _target);
    // Subscribed after the view and the first numbers are in place, because the reward handler
    // reads the view's anchor and adds to _shown.
    UntilStopped(_roomEventBus->Subscribe<Room::BingoReceivedEvent>(this, &RoomTargetController::OnBingoReceived));
    UntilStopped(_animations->AddHandler(this, &RoomTargetController::OnRewardGranted));
    _view->UpdateRoomProgressIcon(
        co_await Assets().LoadAssetAsync<Picture>("Kavo/Features/RoomTarget/Sprites/" + config.TargetUnit, token));
    ShowRoomTarget();
}

void RoomTargetController::OnBingoReceived(const Room::BingoReceivedEvent& event) {
    const auto rewards = _rewards->GetRewards(_progress->RoundRoomNumber(), event.BingoNumber);
    // Takes the first room target entry among the bingo's rewards. A bingo that pays none leaves
    // the progress unchanged.
    const auto reward = std::ranges::find(rewards, SkuId::RoomTarget, &SkuExtensions::GetSkuId);
    if (reward != rewards.end()) {
        _progress->AddCurrentProgressInRound(SkuExtensions::GetAmount(*reward));
    }
}

Task<> RoomTargetController::OnRewardGranted(Room::RoomTargetRewardGrantedAnimation animation,
                                             CancellationToken token) {
    // At most a few dozen drops fly, and each may bring several points.
    constexpr int maxDrops = 36;
    // An amount of 3 gives 3 drops, and 100000 gives 36.
    const int drops = std::min(animation.Amount, maxDrops);
    // Each call takes the next batch, so the lambda is mutable and counts the arrivals itself.
    // Calls after the last batch, after cancellation or after the controller is gone do nothing.
    auto onArrived = [weak = Weak<RoomTargetController>(Self(this)), token,
                      points = Features::SkuSystem::SplitIntoBatches(animation.Amount, drops),
                      arrived = std::size_t(0)]() mutable {
        auto self = weak.lock();
        if (self && self->_view && !token.IsCancelled() && arrived < points.size()) {
            self->OnDropArrived(points[arrived++]);
        }
    };
    return animation.PlayRoomTargetRewardAsync(_view->FlightAnchor(), drops, std::move(onArrived), token);
}

void RoomTargetController::OnDropArrived(int points) {
    _shown = SkuExtensions::Sum(_shown, points);
    _view->UpdateRoomProgress(_shown, _target);
    _view->PlayEffectAnimation();
    _audioPlayer->PlayInRoundTargetArrivalSound();
}

void RoomTargetModule::LoadAtBootstrap(ContainerBuilder& builder) {
    PowerUps::Preload(builder, {RoomTargetController::ViewKey});
    builder.Register<RoomTargetViewProvider>(Lifetime::Scoped).As<IRoomTargetViewProvider>();
    Room::StartWithModule<RoomTargetController, Room::ModuleInfo<RoomTargetModule>>(builder);
}

}  // namespace Kavo::Bingo::RoomTarget
