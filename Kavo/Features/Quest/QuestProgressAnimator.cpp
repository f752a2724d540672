/*
 * Plays queued quest points back on the quest bar, and then lets the ceremony popup present the
 * rewards of finished quests. PlayAsync merges the queued updates and runs PlayInSpotlightAsync,
 * which plays them through PlayUpdatesAsync with the screen hidden and opens the ceremony
 * afterwards. The quest model already holds the final progress, so the playback counts in
 * VisualState instead. A shared list of quest ids tells PlayAsync which rewards the ceremony
 * hasn't shown, and it cleans up after success and failure alike.
 */
#include "Kavo/Features/Quest/QuestProgressAnimator.h"

#include "Kavo/Core/Controllers/ChainPresenter.h"
#include "Kavo/Features/Quest/QuestAnimations.h"
#include "Kavo/Features/Quest/QuestRewardCeremonyController.h"

namespace Kavo::Features::Quest {

static const ClassLogger Log("QuestProgressAnimator");

static constexpr auto SkipOverlayKey = "Kavo/Features/Quest/Content/QuestSkipOverlay";

// Returns one update for each quest, in their order.
static QuestVisualUpdateQueueModel::Updates Merged(const QuestVisualUpdateQueueModel::Updates& updates) {
    QuestVisualUpdateQueueModel::Updates merged;
    for (const auto& update : updates) {
        // Only neighbours are merged, so the order of the quests stays: A+3, A+2, B+0 becomes A+5,
        // B+0. The merged entry keeps the target of its first update.
        if (merged.empty() || merged.back().QuestId != update.QuestId) {
            merged.push_back(update);
        } else {
            merged.back().Value += update.Value;
        }
    }
    return merged;
}

Task<> QuestProgressAnimator::PlayAsync(Handle<IDailyQuestBarView> questBarView, CancellationToken token) {
    auto updates = Merged(_visualUpdates->TakeAllUpdates());
    if (updates.empty()) {
        co_return;
    }
    // Lives until the coroutine ends, so the gate stays locked through the cleanup below, too.
    const auto gate = _gate->Lock();
    // Shared, because PlayInSpotlightAsync shortens the list, and it is needed here even if that
    // task fails.
    auto unseen = std::make_shared<QuestIds>();
    std::ranges::transform(updates, std::back_inserter(*unseen), &QuestVisualUpdate::QuestId);
    questBarView->ToggleQuestBarButton(false);
    // Settled keeps a failure as a result, so the steps down to Rethrow run either way.
    const auto played =
        co_await Settled(PlayInSpotlightAsync(questBarView, std::move(updates), unseen, std::move(token)));
    _spotlight->Hide();
    _pending->ConfirmAll(*unseen);
    if (questBarView) {
        ShowActiveQuest(questBarView);
        questBarView->ToggleQuestBarButton(true);
    }
    _service->CompleteChainAndRequestRefresh();
    played.Rethrow();
}

void QuestProgressAnimator::Postpone() {
    // The updates are read but not taken, so the bar can still play them later; only the rewards
    // are confirmed now.
    for (const auto& update : _visualUpdates->PendingUpdates()) {
        _pending->ConfirmAll(update.QuestId);
    }
}

Task<> QuestProgressAnimator::PlayInSpotlightAsync(Bar bar, Updates updates, Ref<QuestIds> unseen,
                                                   CancellationToken token) {
    co_await _spotlight->ShowAsync(
        {.Targets = {bar->Transform()}, .IsUiMovedToSpotlightLayer = true, .IsInteractionLimitedToSpotlight = true},
        token);
    const auto skipOverlay =
        co_await _assets->InstantiateResourceAsync(SkipOverlayKey, _placeholder->FullScreenPopupsContainer, token);
    _skipping->StartAutoSkip();
    // Ends the auto-skip however this coroutine ends, also by an exception.
    const Subscription stopSkipping([skipping = _skipping] { skipping->StopAutoSkip(); });
    const auto presenter = Make<ChainPresenter>(_chain, token);
    const auto completed = co_await presenter->RunHidingScreenAsync(
        token, [this, bar, updates = std::move(updates)](CancellationToken shown) {
            return PlayUpdatesAsync(bar, updates, std::move(shown));
        });
    // After a cancellation, the ceremony must not open. Its quests then remain in `unseen`, and
    // PlayAsync confirms them.
    token.ThrowIfCancelled();
    if (!completed.empty()) {
        // The lobby is shown again by now, because what the player collects flies to its counters.
        co_await PlayCeremonyAsync(bar, completed, token);
        // Not reached if the ceremony throws. From {A, B} with A completed, {B} remains for
        // PlayAsync to confirm; the ceremony confirms A when its fly-out ends.
        std::erase_if(*unseen, [&](const auto& id) { return std::ranges::find(completed, id) != completed.end(); });
    } else if (!_quests->HasActiveQuest()) {
        // No quest is left and there is nothing to celebrate, so the bar stays for a moment and
        // goes. With a ceremony, OnFlightStarted hides it.
        co_await QuestAnimations::DelaySkippableAsync(DelayBeforeHidingBar, token);
        co_await bar->ToggleDailyQuestBarAsync(false, token);
    }
    ShowActiveQuest(bar);
    co_await _spotlight->HideAsync(token);
}

Task<QuestProgressAnimator::QuestIds> QuestProgressAnimator::PlayUpdatesAsync(Bar bar, Updates updates,
                                                                              CancellationToken token) {
    QuestIds completed;
    for (const auto& update : updates) {
        if (_visualUpdates->VisualState().QuestId != update.QuestId) {
            co_await ShowNextQuestAsync(bar, update, token);
        }
        // An update of 0 only switches the bar, as for a next quest that gets no points.
        if (update.Value > 0) {
            co_await FlyPointsAsync(bar, update, token);
        }
        token.ThrowIfCancelled();
        if (_pending->GetPendingReward(update.QuestId)) {
            completed.push_back(update.QuestId);
        }
    }
    co_return completed;
}

Task<> QuestProgressAnimator::ShowNextQuestAsync(Bar bar, QuestVisualUpdate update, CancellationToken token) {
    co_await QuestAnimations::DelaySkippableAsync(FullBarHoldDurationSeconds, token);
    co_await bar->ToggleDailyQuestBarAsync(false, token);
    // Swapped while the bar is hidden, so the player doesn't see one quest turn into another.
    _content->Show(*bar, update.QuestId);
    // The target comes from the update, because the active quest may already be a later one.
    _visualUpdates->SetVisualState({update.QuestId, 0, update.RunTargetSnapshot});
    co_await bar->UpdateQuestBarProgressAsync(0, update.RunTargetSnapshot, token, false);
    co_await bar->ToggleDailyQuestBarAsync(true, token);
}

Task<> QuestProgressAnimator::FlyPointsAsync(Bar bar, QuestVisualUpdate update, CancellationToken token) {
    auto flight = _flights->Create3D(_prefabs->GetFlying3DPrefab(PresetIds::QuestReward3D));
    // The cap concerns only what flies: for 25 points, 10 objects are seen, but FillAsync adds all
    // 25.
    flight->WithPreset(_presets->GetPresetById(PresetIds::QuestReward3D))
        .WithAmount(std::min(update.Value, MaxFlyingSkus))
        .WithEndRectTransform(bar->SkuAnchor(), false)
        .OnObjectArrived([this, bar](int, const Handle<IFlying3DObject>&) {
            if (bar) {
                bar->Bounce();
            }
            _vibration->Vibrate(VibrationRequest::Light());
        })
        // The first point that arrives fills the bar, and the flight waits until the bar is filled.
        .OnObjectArrivedAsync([=, this](int index, const Handle<IFlying3DObject>&) {
            return index == 0 ? FillAsync(bar, update, token) : ReadyTask();
        });
    MakeSkippable(*flight, QuestAnimations::SpeedUp());
    return flight->PlayAsync(token);
}

Task<> QuestProgressAnimator::FillAsync(Bar bar, QuestVisualUpdate update, CancellationToken token) {
    // Counts from what the bar shows, because the model has these points already: 4 shown and 3
    // gained make 7. The state is set before the wait, so the next update goes on from 7 even if
    // the bar is still moving.
    const int progress = _visualUpdates->VisualState().Progress + update.Value;
    _visualUpdates->SetVisualState({update.QuestId, progress, update.RunTargetSnapshot});
    co_await bar->UpdateQuestBarProgressAsync(progress, update.RunTargetSnapshot, std::move(token), true);
}

Task<> QuestProgressAnimator::PlayCeremonyAsync(Bar bar, QuestIds completed, CancellationToken token) {
    return _showPopup->ShowAsync<QuestRewardCeremonyController>(
        {.Source = bar->RewardAnchor(),
         .CompletedQuestIds = std::move(completed),
         .OnFlightStarted =
             [this, bar, token] {
                 // Called while the popup opens. Forget keeps the ceremony from waiting for the
                 // bar and the spotlight.
                 if (!_quests->HasActiveQuest()) {
                     Forget(bar->ToggleDailyQuestBarAsync(false, token), Log, token);
                 }
                 Forget(_spotlight->HideAsync(token), Log, token);
             },
         .FlyingSkuCancellationToken = token},
        token, ShowingBehaviour::Layer());
}

// Shows the quest as it is now, however far the playback came. The next playback goes on from here.
void QuestProgressAnimator::ShowActiveQuest(const Bar& bar) {
    const auto quest = _quests->ActiveQuest();
    if (quest) {
        // Must come before VisualState is read below, because it replaces the played progress with
        // that of the model.
        _progress->SeedVisualState(*quest);
        _content->Show(*bar, quest->QuestId);
        const auto& known = _visualUpdates->VisualState();
        Forget(bar->UpdateQuestBarProgressAsync(known.Progress, known.Target, {}, false));
    }
    bar->ToggleDailyQuestBar(quest != nullptr);
}

}  // namespace Kavo::Features::Quest
