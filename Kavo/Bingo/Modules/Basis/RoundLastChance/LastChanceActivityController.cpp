/*
 * Runs a button of the last chance from its creation to its end. The module controller registers
 * two steps: one builds the button, the other runs it with the cards that can still win. In
 * FlowAsync() each press then has to win the shared lock and pass the checks before a use plays.
 * Events that come in between mostly set flags, which the loop reads on its next turn. The budget
 * shrinks only in TryPay(), which a derived UseAsync() calls.
 */
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceActivityController.h"

#include "Kavo/Core/Analytics/UiLabels.h"

namespace Kavo::Bingo::RoundLastChance {

static const ClassLogger Log("LastChanceActivityController");

void LastChanceActivityController::OnStart() {
    ViewControllerWithResultBase::OnStart();
    using Self = LastChanceActivityController;
    auto& budget = *_services->Budget;
    UntilStopped(budget.Exhausted().Subscribe(this, &Self::OnExhausted));
    UntilStopped(budget.Changed().Subscribe(this, &Self::ShowLastTry));
    UntilStopped(_services->RoomEventBus->Subscribe<Room::LastChancePanelReturnedEvent>(this, &Self::OnPanelReturned));
    UntilStopped(_services->RoomEventBus->Subscribe<Room::BingoReceivedEvent>(this, &Self::OnBingoReceived));
    UntilStopped(_resources->FreeUses().Changed().Subscribe(this, &Self::OnFreeUsesChanged));
    UntilStopped(_services->Flights->Changed().Subscribe(this, &Self::ShowPrice));
    UntilStopped(Args().View->Clicked.Subscribe(this, &Self::OnClicked));
    _flyingSkuTarget = _services->FlyingSkuTargets->RegisterSkuTargetView(_kind.FreeUse, Args().View);
    // The subscriptions report only later changes, so the first state is shown by hand.
    ShowPrice();
    ShowLastTry();
}

void LastChanceActivityController::OnStop() {
    _flyingSkuTarget.Reset();
    ViewControllerWithResultBase::OnStop();
}

Task<> LastChanceActivityController::FlowAsync(CancellationToken token) {
    while (!_hasBingo && !_isExhausted) {
        // Each turn needs a new source, as a completed one would end the wait at once. Presses
        // during a use complete the old source again, which does nothing, and so they aren't saved
        // up.
        _press = {};
        co_await Attached(_press.Task(), token);
        // OnExhausted() completes the press too, so waking up doesn't have to mean a click.
        if (_isExhausted) {
            break;
        }
        _services->Locks->ReportLastChanceActivated();
        // The lock lives to the end of this statement, and so covers the whole use. Without it
        // CanPlay() isn't even called.
        if (auto lock = _services->Locks->TryLockActivity(_kind.Slot); lock && CanPlay()) {
            co_await PlayAsync(token);
        } else {
            _services->Vibration->Vibrate(VibrationRequest::Soft());
        }
    }
    // Another activity may have used up the budget, and still be playing.
    co_await WaitUntil([locks = _services->Locks] { return !locks->IsActivityLocked(); }, token);
    Args().View->Hide();
    Complete();
}

bool LastChanceActivityController::CanPlay() {
    // Comes first, so that a press without the means to pay leaves the targets in the round's data
    // as they are.
    if (!_resources->EnsureCanUse()) {
        return false;
    }
    _services->CandyTargets->ResolveTargets(Cards());
    return PrepareUse();
}

Task<> LastChanceActivityController::PlayAsync(CancellationToken token) {
    auto& bus = *_services->RoomEventBus;
    const auto& budget = *_services->Budget;
    // Tells afterwards whether the use was paid for. From 1 to 2, LastChanceActivatedEvent goes
    // out with 2; if the payment failed, the count is still 1 and no such event follows.
    const int consumedBefore = budget.ConsumedCount();
    _isPlaying = true;
    bus.Publish(Room::LastChanceActivityStartedEvent{});
    _services->Vibration->Vibrate(VibrationRequest::Medium());
    // A failed use is logged and the method goes on, so that the end of the activity is still
    // announced.
    co_await TryAsync(UseAsync(token), Log, token);
    co_await _services->ModifierEffects->WaitAllAsync(token);
    token.ThrowIfCancelled();
    // Has to be cleared before ShowPrice(), which returns at once while a use plays.
    _isPlaying = false;
    ShowPrice();
    // True tells the listeners that no further use follows, because of a bingo or an empty budget.
    bus.Publish(Room::LastChanceActivityEndedEvent{_hasBingo || !budget.CanActivate()});
    if (budget.ConsumedCount() > consumedBefore) {
        bus.Publish(Room::LastChanceActivatedEvent{_kind.Type, _resources->WasLastUseFree(), budget.ConsumedCount()});
    }
}

bool LastChanceActivityController::TryPay() {
    auto& budget = *_services->Budget;
    {
        const auto& round = _services->RoundData->RoundData();
        // The context covers just the payment. It carries the number of this use, which is one
        // more than the uses consumed so far: 1 for the first.
        auto context = _services->BalanceContext->CreateContext(
            _kind.BalanceSource, Features::SkuSystem::BalanceMovementConsts::ActionUse, round ? round->RoundId : "",
            budget.ConsumedCount() + 1);
        if (!_resources->TryPay()) {
            ErrorHandler::Report(_kind.PaymentFailed, _kind.PaymentFailedMessage);
            _services->Vibration->Vibrate(VibrationRequest::Soft());
            return false;
        }
    }
    // The player may have taken long to choose. This gives the last chance its whole time again, so that the use he
    // pays for is played to its end.
    _services->Locks->ReportLastChanceActivated();
    // Raises Changed, and after the last use also Exhausted. The flag is then set while this use
    // still plays, and the loop ends after it.
    budget.Consume();
    return true;
}

void LastChanceActivityController::OnClicked() {
    _services->Analytics->TrackAction(UiScreens::Room, _kind.Button);
    _press.TryComplete();
}

void LastChanceActivityController::OnExhausted() {
    _isExhausted = true;
    _press.TryComplete();
}

void LastChanceActivityController::OnBingoReceived(const Room::BingoReceivedEvent&) {
    _hasBingo = true;
    // The button is about to go for good, so it stops being a target for flying boosters.
    _flyingSkuTarget.Reset();
    Args().View->Hide();
}

void LastChanceActivityController::OnPanelReturned(const Room::LastChancePanelReturnedEvent&) {
    Forget(Args().View->ShowLastTryLabelAsync(LifetimeToken()), Log, LifetimeToken());
}

// Shows what the next use costs. While a use plays, the button is hidden, and changes only when it comes back.
void LastChanceActivityController::ShowPrice() {
    if (_isPlaying) {
        return;
    }
    auto& flights = *_services->Flights;
    auto state = ResolveFreeBoosterDisplay(_resources->FreeUses().Value(), flights.GetPendingCount(_kind.FreeUse),
                                           !_isPriceRevealed && flights.HasPending());
    // Stays true once a mode other than Neutral was shown, so that later flights no longer count
    // as a reason to hold back the price.
    _isPriceRevealed = _isPriceRevealed || state.Mode != LastChanceFreeBoosterDisplayMode::Neutral;
    Args().View->Show(state, _resources->Price());
}

void LastChanceActivityModuleController::OnStart() {
    Room::ModuleControllerBase::OnStart();
    using Controller = LastChanceActivityModuleController;
    UntilStopped(_roomEventBus->Subscribe<Room::CardsReadyEvent>(
        this, [](Controller* self, const Room::CardsReadyEvent& event) { self->_cards = event.Cards; }));
    // The registry keeps these functions, so they hold the controller weakly. If it is gone, the
    // step is a finished task.
    auto step = [weak = Weak<Controller>(Self(this))](auto method) {
        return [weak, method](auto... arguments) {
            auto self = weak.lock();
            return self ? std::invoke(method, self.get(), std::move(arguments)...) : ReadyTask();
        };
    };
    UntilStopped(_activities->Register(_kind.Slot, {step(&Controller::MakeButtonAsync), step(&Controller::RunAsync)}));
}

Task<> LastChanceActivityModuleController::MakeButtonAsync(Handle<RectTransform> slot, CancellationToken token) {
    auto button = co_await _assets->InstantiateAsync(_kind.ButtonView, &slot->Owner(), std::move(token));
    _view = button ? button->Get<LastChanceButtonView>() : nullptr;
    // A failed load and a template without the view end in the same error, which names the key.
    if (!_view) {
        throw InvalidOperationError(Text::Format("The last chance has no button '{0}'.", _kind.ButtonView));
    }
}

Task<> LastChanceActivityModuleController::RunAsync(CancellationToken token) {
    LastChanceActivityArguments arguments{.View = _view};
    // Filtered when the last chance runs and not when the cards arrive, since bingos during the
    // round use up what a card can win.
    std::ranges::copy_if(_cards, std::back_inserter(arguments.Cards),
                         [](const auto& card) { return card->RemainingBingoCount() > 0; });
    return RunButtonAsync(std::move(arguments), std::move(token));
}

}  // namespace Kavo::Bingo::RoundLastChance
