/*
 * Leads the player through the last chance, from loading the panel to the signal that lets the
 * round end. The panel and the activities are prepared while the round still plays; once the phase
 * starts, those that are ready run side by side with a timer, and the first to end or fail ends
 * them all. Failures are logged and cost only their own part, while cancellation of the room stops
 * the whole flow. Events of the room hide the panel during an activity and bring it back
 * afterwards.
 */
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/RoundLastChanceModuleController.h"

#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceServices.h"

namespace Kavo::Bingo::RoundLastChance {

static const ClassLogger Log("RoundLastChanceModuleController");

// A coroutine, so that an exception thrown at once becomes a failure of its task, too.
template <class TStep, class... TArguments>
static Task<> Begin(TStep step, TArguments... arguments) {
    // The step and its arguments are taken by value, so they live in the coroutine as long as it
    // is suspended.
    co_await step(std::move(arguments)...);
}

// Waits until the step has ended, and logs its failure. A step that cancelled itself hasn't succeeded either: that
// happens when its view is gone.
static Task<bool> HasSucceeded(Task<> step, CancellationToken token) {
    auto outcome = co_await Settled(std::move(step));
    // Comes before the log: when the room itself is going away, that is no failure to report, and
    // the callers must not go on.
    token.ThrowIfCancelled();
    if (outcome.IsFailed()) {
        Log->Error("A part of the last chance has failed; the round goes on.", outcome.Error());
    }
    co_return outcome.IsCompleted();
}

void RoundLastChanceModuleController::OnStart() {
    Room::ModuleControllerBase::OnStart();
    using Self = RoundLastChanceModuleController;
    UntilStopped(_roomEventBus->Subscribe<Room::CardsReadyEvent>(
        this, [](Self* self, const Room::CardsReadyEvent& event) { self->_cards = event.Cards; }));
    UntilStopped(_roomEventBus->Subscribe<Room::RoundStartedEvent>(this, &Self::OnRoundStarted));
    UntilStopped(_roomEventBus->Subscribe<Room::LastChanceActivityStartedEvent>(this, &Self::OnActivityStarted));
    UntilStopped(_roomEventBus->Subscribe<Room::LastChanceActivityEndedEvent>(this, &Self::OnActivityEnded));
}

void RoundLastChanceModuleController::OnRoundStarted(const Room::RoundStartedEvent&) {
    const auto& round = _roundData->RoundData();
    // A round without a cannon gives an empty list, which also clears what an earlier round has
    // left.
    _configuration->SetShots(ToShots(round ? round->Cannon : std::nullopt));
    // The number of shots limits all uses together, whichever activities the player chooses.
    _budget->Initialize(static_cast<int>(_configuration->Shots().size()));
}

void RoundLastChanceModuleController::OnActivityStarted(const Room::LastChanceActivityStartedEvent&) {
    // There is no panel before it has loaded, or if loading has failed.
    if (_panel) {
        Forget(_panel->HideAsync(LifetimeToken()), Log, LifetimeToken());
    }
}

void RoundLastChanceModuleController::OnActivityEnded(const Room::LastChanceActivityEndedEvent& event) {
    // After the final activity the panel stays away, as there is nothing left to choose.
    if (!event.IsFinalActivity && _panel) {
        Forget(ReturnPanelAsync(LifetimeToken()), Log, LifetimeToken());
    }
}

Task<> RoundLastChanceModuleController::FlowAsync(CancellationToken token) {
    // Starts at once and is awaited only after the phase has begun, so that loading goes on during
    // the round.
    auto preparation = HasSucceeded(PrepareAsync(token), token);
    co_await _phase->WaitForStartAsync(token);
    if (co_await std::move(preparation)) {
        (void)co_await HasSucceeded(RunAsync(token), token);
    }
    // Also reached when the preparation or the run has failed. Otherwise the end of the round
    // would wait forever.
    _phase->Complete(true);
}

Task<> RoundLastChanceModuleController::PrepareAsync(CancellationToken token) {
    auto object = co_await _assets->InstantiateAsync(LastChancePanelViewPath,
                                                     &_roomLayoutView->BottomPanelPlaceholder()->Owner(), token);
    _panel = object ? object->Get<RoundLastChancePanelView>() : nullptr;
    if (!_panel) {
        co_return;
    }
    std::vector<RoundLastChanceActivity> activities;
    std::vector<Task<bool>> steps;
    // All activities initialize at the same time. Copies are kept, since a registration may end
    // meanwhile, and each shares its index with its step.
    for (const auto& [slotId, activity] : _activities->GetActivities()) {
        activities.push_back(activity);
        steps.push_back(HasSucceeded(Begin(activity.InitializeAsync, _panel->GetActivitySlot(slotId), token), token));
    }
    // Awaited in the order of the slots' map, so _ready has that order whichever finishes first.
    // An activity that has failed is left out from here on.
    for (std::size_t i = 0; i < steps.size(); i++) {
        if (co_await steps[i]) {
            _ready.push_back(activities[i]);
        }
    }
}

Task<> RoundLastChanceModuleController::RunAsync(CancellationToken token) {
    // Asked only now, because the last balls may have changed what can be won. Nothing has been
    // published or shown yet, so returning leaves no trace.
    if (!CanStillWin(_cards) || _ready.empty()) {
        co_return;
    }
    // Tracked from now on, so that the buttons show free uses only when these land.
    auto boosters = _rewards->GetUnusedFreeBoosterRewards();
    auto flight = boosters ? _flights->TrackFlights(boosters->Skus) : nullptr;
    // Ends the tracking on every way out, also by an exception, so that no booster stays pending.
    Subscription flightEnd([flight] {
        if (flight) {
            flight->Dispose();
        }
    });
    _roomEventBus->Publish(Room::LastChanceStartedEvent{});
    if (_social) {
        _social->SetBingosLeft(0);
    }
    ChangeTopPanel(token);
    _roomLayoutView->ToggleBottomPanelVisibility(true);
    // If anything below fails, the activities are cancelled, too.
    auto running = std::make_shared<CancellationSource>(token);
    Subscription runningEnd([running] { running->Cancel(); });
    // Already running while the boosters fly and the panel comes in, so the time of the auto-close
    // timer counts from here.
    auto activities = RunActivitiesAsync(running->Token());
    auto release =
        boosters ? _animations->AnimateAsync(Room::LastChanceFreeBoostersReleaseAnimation{*boosters, flight}, token)
                 : ReadyTask();
    // Started before the release is awaited, so that both play at the same time.
    auto shown = HasSucceeded(ShowPanelAsync(token), token);
    // A release that takes too long isn't waited for any longer; the round goes on without it.
    if (co_await EndsInTime(release, "The release of the free boosters", token)) {
        (void)co_await HasSucceeded(std::move(release), token);
    }
    // Whatever hasn't landed by now stops being pending, so that the buttons show the full number
    // while the player chooses.
    flightEnd.Reset();
    if (!co_await std::move(shown)) {
        // Without a panel the player couldn't choose anything; leaving here cancels the activities
        // through runningEnd.
        co_return;
    }
    _roomEventBus->Publish(Room::LastChancePanelReadyEvent{});
    co_await std::move(activities);
    // Waits for the completions before the end is published.
    co_await CompleteActivitiesAsync(token);
    _roomEventBus->Publish(Room::LastChanceEndedEvent{});
    if (HasAnyBingo(_cards)) {
        co_await _panel->HideAsync(token);
    }
}

Task<> RoundLastChanceModuleController::RunActivitiesAsync(CancellationToken token) {
    // Whenever the player tries to use an activity, the whole time starts again.
    auto activated = _locks->LastChanceActivityActivated().Subscribe([timer = _autoCloseTimer] { timer->Reset(); });
    // A source of its own, so that the remaining activities can be cancelled while the caller's
    // token stays valid for their completion.
    CancellationSource running(token);
    std::vector<Task<>> activities;
    for (const auto& activity : _ready) {
        activities.push_back(Begin(activity.ExecuteAsync, running.Token()));
    }
    // The timer is one more contestant: if the player does nothing for 300 seconds, it ends first.
    activities.push_back(_autoCloseTimer->WaitForTimeoutAsync(running.Token()));
    auto first = [](std::vector<Task<>> tasks) -> Task<> { (void)co_await WhenAny(std::move(tasks)); };
    (void)co_await HasSucceeded(first(std::move(activities)), token);
    // Stops the others and the timer, which would otherwise go on beside the results.
    running.Cancel();
}

Task<> RoundLastChanceModuleController::CompleteActivitiesAsync(CancellationToken token) {
    std::vector<Task<bool>> steps;
    for (const auto& activity : _ready) {
        // Completing is optional, unlike initializing and executing, which are called without a
        // check.
        if (activity.CompleteAsync) {
            steps.push_back(HasSucceeded(Begin(activity.CompleteAsync, token), token));
        }
    }
    (void)co_await WhenAll(std::move(steps));
}

void RoundLastChanceModuleController::ChangeTopPanel(const CancellationToken& token) const {
    auto panel = _roomLayoutView->TopPanel();
    // None of these animations is awaited, so a slow or failing one can't hold up the last chance.
    Forget(panel->ExpandAsync(token), Log, token);
    Forget(panel->HidePlaceholderWithShrinkAsync(panel->BallCallerPlaceholder(), token), Log, token);
    Forget(panel->HidePlaceholderWithShrinkAsync(panel->PowerUpChargerPlaceholder(), token), Log, token);
    Forget(panel->HidePlaceholderAsync(panel->SettingsPlaceholder(), token), Log, token);
    Forget(panel->ShowPlaceholderFromOffscreenAsync(panel->BalancePlaceholder(), token), Log, token);
}

Task<> RoundLastChanceModuleController::ShowPanelAsync(CancellationToken token) {
    co_await Delay(PanelDelaySeconds, token);
    co_await _panel->ShowAsync(token);
    // Keeps the event from being published if the room was left while the panel came in.
    token.ThrowIfCancelled();
    _roomEventBus->Publish(Room::LastChancePanelShownEvent{});
}

Task<> RoundLastChanceModuleController::ReturnPanelAsync(CancellationToken token) {
    co_await _panel->ShowAsync(token);
    token.ThrowIfCancelled();
    _roomEventBus->Publish(Room::LastChancePanelReturnedEvent{});
}

}  // namespace Kavo::Bingo::RoundLastChance
