/*
 * Runs the popup in which finished quests pay out. Containers, one for each quest, fly in from the
 * quest bar and open one after another, and their content flies to the reward panel. After a tap
 * or a timeout, the rewards leave for the counters in FlyOutAsync, which outlasts the popup.
 * `_shown` sums up what the panel holds by SKU, and its order has to match the order of the
 * panel's views, because OpenContainerAsync, ArrangeRewards and FlyOutBatch find a view by its
 * position.
 */
#include "Kavo/Features/Quest/QuestRewardCeremonyController.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Core/UI/SpaceUtils.h"
#include "Kavo/Features/Quest/QuestAnimations.h"
#include "Kavo/Features/Quest/Views/QuestRewardCeremonyView.h"
#include "Kavo/Features/SkuSystem/FlyingSkuAnimationExtensions.h"
#include "Kavo/Features/SkuSystem/Widgets/LonelyRewards.h"

namespace Kavo::Features::Quest {

COMPONENT(QuestRewardCeremonyView);

static const ClassLogger Log("QuestRewardCeremonyController");

static constexpr auto ViewKey = "Kavo/Features/Quest/Content/QuestRewardsPopup";
// Lock and Unlock have to use the same name.
static constexpr auto InputBlockSource = "QuestRewardCeremonyController";

// The text appears from `shownFrom` on; ShowContainersAsync passes 2, so a single container
// arrives without a number. The scale of 1 makes a view visible that was shrunk to 0 before.
static void ShowAmount(SkuSystem::BaseSkuView& view, SkuId skuId, int amount, int shownFrom = 0) {
    view.SetSku(SkuExtensions::Create(skuId, amount));
    view.ToggleAmountText(amount >= shownFrom);
    view.OwnTransform().SetLocalScale(1);
}

Task<> QuestRewardCeremonyController::FlowAsync(CancellationToken token) {
    _flyingSettings =
        co_await Assets().LoadAssetAsync<SkuSystem::FlyingSkuSettings>(SkuSystem::FlyingSkuSettings::Key, token);
    _view = co_await LoadViewAsync<QuestRewardCeremonyView>(ViewKey, _placeholder->PopupsContainer, token);
    _view->SetTitle({"Common", "common.your-rewards"});
    // Invisible until the flight arrives, when ShowAmount restores the scale.
    _view->Container()->OwnTransform().SetLocalScale(0);
    RebuildAllLayouts();
    if (IsSuspended()) {
        _spotlight->Hide();
    }

    co_await ShowContainersAsync(token);
    auto closed = static_cast<int>(Args().CompletedQuestIds.size());
    for (const auto& questId : Args().CompletedQuestIds) {
        co_await OpenContainerAsync(questId, token);
        // Counts the containers still closed: with 3 quests, the stack shows 2, then 1. After the
        // last one it isn't updated, but shrinks away below.
        if (--closed > 0) {
            ShowAmount(*_view->Container(), SkuId::RewardContainer, closed);
            co_await QuestAnimations::DelaySkippableAsync(DelayBetweenContainerOffloads, token);
        }
    }
    SkuSystem::MoveLonelyRewards(_view->RewardPanelView(), _view->Container()->OwnTransform().LocalPosition().Y);
    co_await MakeSkippable(Tween::Scale(_view->Container(), 0, ContainerFadeDurationSeconds).Eased(Ease::InBack),
                           QuestAnimations::SpeedUp())
        .Done(token);

    co_await _view->AwaitForClickOrTimeout(token);
    token.ThrowIfCancelled();
    // Has to start before Close, because FlyOutBatch measures where the rewards are in the panel.
    Forget(FlyOutAsync(), Log, Args().FlyingSkuCancellationToken);
    co_await QuestAnimations::DelaySkippableAsync(HideDelayAfterFlySpawnSeconds, token);
    Close();
}

// Hides the spotlight, which would keep taps from the popup that covers this one.
Task<> QuestRewardCeremonyController::OnSuspendAsync(CancellationToken token) {
    _spotlight->Hide();
    return SuspendableViewController::OnSuspendAsync(std::move(token));
}

Task<> QuestRewardCeremonyController::ShowContainersAsync(CancellationToken token) {
    // Not awaited yet, so that the callback and the view can start while the containers are in the
    // air.
    const auto arrived = FlyAsync(
        SkuId::RewardContainer, PlaceOf(*Args().Source), &_view->Container()->OwnTransform(),
        [this] {
            const auto count = static_cast<int>(Args().CompletedQuestIds.size());
            ShowAmount(*_view->Container(), SkuId::RewardContainer, count, 2);
        },
        token);
    co_await QuestAnimations::DelaySkippableAsync(ContainerFlightRevealDelay, token);
    if (Args().OnFlightStarted) {
        Args().OnFlightStarted();
    }
    co_await WhenAll(arrived, ShowViewUnlessSuspendedAsync(token));
}

Task<> QuestRewardCeremonyController::OpenContainerAsync(std::string questId, CancellationToken token) {
    const auto content = _rewards->GetRewardContent(questId).Skus;
    // The sums without this container, which ArrangeRewards needs to tell old rewards from new
    // ones.
    const auto before = _shown;
    for (const auto& sku : content) {
        auto& amount = _shown[SkuExtensions::GetSkuId(sku)];
        // A SKU that the panel has already keeps its view: 5 shown and 3 from this container make
        // 8.
        amount = SkuExtensions::Sum(amount, SkuExtensions::GetAmount(sku));
    }
    ArrangeRewards(before);

    std::vector<Task<>> flights;
    for (const auto& sku : content) {
        if (!flights.empty()) {
            co_await QuestAnimations::DelaySkippableAsync(DelayBetweenRewards, token);
        }
        const auto skuId = SkuExtensions::GetSkuId(sku);
        // The position of the SKU in `_shown` is also the index of its view, as ArrangeRewards has
        // just set up the panel from that map.
        const auto view = _view->RewardPanelView()->SkuViews().at(
            static_cast<std::size_t>(std::distance(_shown.begin(), _shown.find(skuId))));
        flights.push_back(FlyAsync(
            skuId, PlaceOf(_view->Container()->OwnTransform()), &view->OwnTransform(),
            [this, view, skuId] { ShowAmount(*view, skuId, _shown[skuId]); }, token));
    }
    // All rewards must have landed before the next container rearranges the views that they fly
    // to.
    co_await WhenAll(std::move(flights));
}

void QuestRewardCeremonyController::ArrangeRewards(const OrderedMap<SkuId, int>& before) {
    const auto& panel = _view->RewardPanelView();
    // Remembered before Setup, which lays the panel out anew.
    std::vector<Vector2> places;
    for (const auto& view : panel->SkuViews()) {
        places.push_back(view->OwnTransform().AnchoredPosition());
    }
    panel->Setup(SkuExtensions::ToCollection(_shown, "").Skus);
    // Hides every view. The loop shows the old rewards again with their old amounts, while new
    // ones stay hidden until their flight arrives.
    panel->HideForShowAnimation();
    auto place = places.begin();
    auto view = panel->SkuViews().begin();
    // Pairs `before` with the first views, so new SKUs must come after the old ones in `_shown`.
    // For the first container, `before` is empty and nothing moves.
    for (const auto& [skuId, amount] : before) {
        ShowAmount(**view, skuId, amount);
        auto& transform = (*view++)->OwnTransform();
        // Read before the view is put back to its old place, from where it glides to this one.
        const auto newPlace = transform.AnchoredPosition();
        transform.SetAnchoredPosition(*place++);
        MakeSkippable(Tween::AnchoredMove(&transform, newPlace, RewardReflowDurationSeconds).Eased(Ease::OutQuad),
                      QuestAnimations::SpeedUp());
    }
}

Task<> QuestRewardCeremonyController::FlyAsync(SkuId skuId, Vector2 from, Handle<RectTransform> to,
                                               std::function<void()> onArrived, CancellationToken token) {
    const auto* setting = _flyingSettings ? _flyingSettings->GetSkuSetting(skuId) : nullptr;
    // A SKU without a preset doesn't fly, but `onArrived` still runs, so the reward appears at
    // once.
    if (setting && setting->Preset) {
        auto flight = _flights->Create3D(_prefabs->GetFlying3DPrefab(Enums::Name(skuId)));
        flight->WithPreset(setting->Preset)
            .WithRotation(SkuSystem::FlyingSkuAnimationExtensions::ShouldRotate(skuId))
            .WithAmount(1)
            .WithStartPosition(from)
            .WithEndRectTransform(std::move(to), true);
        MakeSkippable(*flight, QuestAnimations::SpeedUp());
        co_await flight->PlayAsync(token);
        // A cancelled flight must not report an arrival.
        token.ThrowIfCancelled();
        _vibration->Vibrate(VibrationRequest::Light());
    }
    onArrived();
}

// Runs apart from the popup. Even if it fails, the popup closes, and the counters show all that the player has.
// The lobby's next popup waits until all has landed, because it would cover the counters.
Task<> QuestRewardCeremonyController::FlyOutAsync() {
    const auto gate = _gate->Lock();
    // The locals go in reverse order: input is unlocked, then whatever is still pending is
    // confirmed, and the gate opens last. This one holds copies, because the popup may be gone by
    // then.
    const Subscription rest([pending = _pending, ids = Args().CompletedQuestIds] { pending->ConfirmAll(ids); });
    _inputBlock->Lock(InputBlockSource);
    const Subscription unlock([overlay = _inputBlock] { overlay->Unlock(InputBlockSource); });
    co_await _flyingSkus->ExecuteAsync(FlyOutBatch(), Args().FlyingSkuCancellationToken);
}

Lobby::FlyingSkuAnimationBatch QuestRewardCeremonyController::FlyOutBatch() const {
    Lobby::FlyingSkuAnimationBatch batch{
        .Kind = Lobby::FlyingSkuAnimationBatch::Order::Parallel,
        .StartIntervalSeconds = Lobby::FlyingSkuAnimationDefaults::RewardBatchStartIntervalSeconds};
    std::map<SkuId, Vector2> places;
    auto view = _view->RewardPanelView()->SkuViews().begin();
    for (const auto& [skuId, amount] : _shown) {
        places[skuId] = PlaceOf((*view++)->OwnTransform());
    }
    // One flight for each SKU of each quest, not one for the sum: quests with 5 and 3 of a SKU
    // give two flights from the same place, each with its quest's id.
    for (const auto& questId : Args().CompletedQuestIds) {
        for (const auto& sku : _rewards->GetRewardContent(questId).Skus) {
            batch.Animations.push_back({sku, places[SkuExtensions::GetSkuId(sku)], questId});
        }
    }
    return batch;
}

// Converts into the canvas in which the flights are drawn, so that start points from different
// parents are comparable.
Vector2 QuestRewardCeremonyController::PlaceOf(const RectTransform& rect) const {
    const auto position = SpaceUtils::WorldToUILocalPosition(
        rect.Position(), _canvases->A2BAnimations()->OwnTransform(), _cameras->UI(), _cameras->UI());
    return {position.X, position.Y};
}

}  // namespace Kavo::Features::Quest
