/*
 * Answers a daub in two steps: it publishes the reward to the room first, and then plays a view
 * above the cell, which has no influence on the reward. The pool decides whether there is anything
 * to give: FlowAsync fills it once the template is loaded, OnStop empties it, and OnCellDaubed
 * grants nothing without it. A view goes from the pool to ShowAsync and back when its clip has
 * ended.
 */
#include "Kavo/Bingo/Modules/Plugins/RewardedDaubs/RewardedDaubsModule.h"

#include "Kavo/Bingo/Modules/Basis/BingoCards/Cell/ICardCell.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Layout/IBingoCardsLayoutView.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpPlugin.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Core/UI/SpaceUtils.h"

namespace Kavo::Bingo::RewardedDaubs {

COMPONENT(DaubRewardView);

static const ClassLogger Log("RewardedDaubsController");

static constexpr auto ViewPath = "BingoRoom/Prefabs/RoomPlugins/RewardedDaubs/DaubRewardView";

// The task is the clip's own, so ShowAsync learns from it when the view is free again, and whether
// the clip failed.
Task<> DaubRewardView::PlayAsync(const SkuItemDataModel& reward, CancellationToken token) {
    _skuView->SetSku(reward, "");
    _skuView->ToggleShadow(true);
    return Get<ClipPlayer>()->PlayAsync("Show", std::move(token));
}

void RewardedDaubsController::OnStart() {
    ViewControllerWithResultBase::OnStart();
    _container = SceneObject::Create("RewardedDaubs");
    UntilStopped(_roomEventBus->Subscribe<Room::CellValidDaubedEvent>(this, &RewardedDaubsController::OnCellDaubed));
}

void RewardedDaubsController::OnStop() {
    // From here on OnCellDaubed ignores daubs. A ShowAsync that is still waiting mustn't touch the
    // pool any more, which is why it checks its token before it releases its view.
    _views.reset();
    Destroy(_container);
    ViewControllerWithResultBase::OnStop();
}

Task<> RewardedDaubsController::FlowAsync(CancellationToken token) {
    const auto original = co_await Assets().LoadAssetAsync<Template<DaubRewardView>>(ViewPath, token);
    token.ThrowIfCancelled();
    // Without a template the pool stays empty, and then daubs bring no reward either, not only no
    // view.
    if (original) {
        _views = CreateObjectPool(*original, _container, MaxIdleViews);
        // Creates a first view in advance, so that the first daub doesn't have to wait for it.
        _views->Release(_views->Get());
    }
}

void RewardedDaubsController::OnCellDaubed(const Room::CellValidDaubedEvent& event) {
    const auto& reward = _infoProvider->Settings()->Reward;
    if (!_views || !reward || !reward->SkuId) {
        return;
    }
    const auto sku = SkuExtensions::Create(static_cast<SkuId>(*reward->SkuId), RollAmount(*reward));
    // The amount and the id are read back from the SKU that is shown, so the event and the view
    // can't differ.
    _roomEventBus->Publish(Room::InRoundRewardGrantedEvent{.Amount = SkuExtensions::GetAmount(sku),
                                                           .SkuId = SkuExtensions::GetSkuId(sku),
                                                           .Source = Room::InRoundRewardSource::Daubs});
    Forget(ShowAsync(sku, event.Cell->View()->CellTransform()->Position(), LifetimeToken()), Log, LifetimeToken());
}

int RewardedDaubsController::RollAmount(const Features::RoomProgression::RewardedDaubRewardDataModel& reward) {
    // A missing minimum counts as 0, and a missing or smaller maximum as the minimum: 4 to 2
    // always gives 4.
    const int least = std::max(0, reward.MinAmount.value_or(0));
    const int most = std::max(least, reward.MaxAmount.value_or(least));
    // The upper bound of Next is exclusive. For 1 to 3 it draws 0, 1 or 2, and adding 1 gives 1 to
    // 3. Shifting the result instead of passing most + 1 keeps the largest int from overflowing.
    return _random.Next(least - 1, most) + 1;
}

// Takes the reward and the place by value, because the coroutine goes on after OnCellDaubed has
// returned and its locals are gone.
Task<> RewardedDaubsController::ShowAsync(SkuItemDataModel reward, Vector3 place, CancellationToken token) {
    const auto view = _views->Get();
    auto& transform = view->OwnTransform();
    transform.SetPosition(SpaceUtils::OrthographicToUiShadowSpace(*_cameras, place, view->ZOffset()));
    auto scale = Vector3{1, 1, 1} * SpaceUtils::OrthographicToUiScale(*_cameras);
    const auto layout = _roomLayoutView->CardsLayout();
    if (view->ShouldApplyCardScale() && layout) {
        // The factor is equal on all axes, so X stands for it: a card scale of 0.8 and a factor of
        // 0.5 give 0.4.
        scale = layout->CardsContainer()->LocalScale() * scale.X;
    }
    transform.SetLocalScale(scale);
    // Holds a failure of the clip back until the view is in the pool again; otherwise each failure
    // would cost a view. After a cancellation the view isn't released, since the pool may be gone;
    // it goes with the container.
    const auto outcome = co_await Settled(view->PlayAsync(reward, token));
    token.ThrowIfCancelled();
    _views->Release(view);
    outcome.Rethrow();
}

void RewardedDaubsModule::LoadAtBootstrap(ContainerBuilder& builder) {
    PowerUps::Preload(builder, {ViewPath});
    Room::StartWithModule<RewardedDaubsController, RewardedDaubsInfoProvider>(builder);
}

}  // namespace Kavo::Bingo::RewardedDaubs
