/*
 * Leads a player through one use of a last-chance activity, driven by room events. A free use is
 * secured as the round loads and again when the last chance starts; if a single daub could win
 * then, a lock is taken, and the panel's arrival starts the light. The held lock means that the
 * light is still coming up, so presses and exit requests are ignored until it is released.
 * HideHighlight undoes each stage, from whichever event ends the tutorial. The rules phase runs
 * apart from the controller and keeps its own copy of the cards.
 */
#include "Kavo/Bingo/Modules/Plugins/LastChanceIntro/LastChanceIntro.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Features/RulesPopup/RulesPopupController.h"

namespace Kavo::Bingo::LastChanceIntro {

static const ClassLogger Log("LastChanceIntroController");

void LastChanceIntroController::OnStart() {
    ViewControllerWithResultBase::OnStart();
    using Self = LastChanceIntroController;
    auto& bus = *_services->RoomEventBus;
    UntilStopped(bus.Subscribe<Room::RoundDataLoadedEvent>(this, &Self::OnRoundDataLoaded));
    UntilStopped(bus.Subscribe<Room::CardsReadyEvent>(
        this, [](Self* self, const Room::CardsReadyEvent& event) { self->_cards = event.Cards; }));
    UntilStopped(bus.Subscribe<Room::LastChanceStartedEvent>(this, &Self::OnLastChanceStarted));
    UntilStopped(bus.Subscribe<Room::LastChancePanelReadyEvent>(this, &Self::OnPanelReady));
    UntilStopped(bus.Subscribe<Room::RoundExitRequestedEvent>(this, &Self::OnExitRequested));
    // The shot and the archer appear only after the spotlight was set up, so they are added to its
    // targets as they come.
    UntilStopped(bus.Subscribe<Room::CannonShotReadyEvent>(
        this, [](Self* self, const Room::CannonShotReadyEvent& event) { self->Light(event.ShotViewTransform); }));
    UntilStopped(bus.Subscribe<Room::WildDaubAnimatedViewCreatedEvent>(
        this,
        [](Self* self, const Room::WildDaubAnimatedViewCreatedEvent& event) { self->Light(event.ArcherTransform); }));
    const auto hide = [](Self* self, const auto&) { self->HideHighlight(); };
    UntilStopped(bus.Subscribe<Room::LastChanceCannonShotHitEvent>(this, hide));
    UntilStopped(bus.Subscribe<Room::LastChanceActivityEndedEvent>(this, hide));
    UntilStopped(bus.Subscribe<Room::LastChanceEndedEvent>(this, hide));
}

void LastChanceIntroController::OnStop() {
    // Clearing the flag first makes HideHighlight below skip its fades, while it still cancels the
    // running highlight and frees the lock.
    if (std::exchange(_isShown, false)) {
        // Hides light and finger without a fade, because the room is about to go, with all that the spotlight shows.
        _spotlight->Hide();
        _finger->Hide();
    }
    HideHighlight();
    ViewControllerWithResultBase::OnStop();
}

void LastChanceIntroController::OnRoundDataLoaded(const Room::RoundDataLoadedEvent& event) {
    const auto isFreeUse = [this](const auto& sku) { return SkuExtensions::GetSkuId(sku) == _kind.Activity.FreeUse; };
    const auto& character = event.RoundData->Character;
    // A free use promised among the character's rewards isn't given here, or the player could end
    // up with two. No character, or cycles without rewards, count as no promise.
    const bool isInCycles = character && std::ranges::any_of(character->Cycles, [&](const auto& cycle) {
                                return cycle.Rewards && std::ranges::any_of(*cycle.Rewards, isFreeUse);
                            });
    if (!isInCycles) {
        GiveFreeUse();
    }
}

void LastChanceIntroController::GiveFreeUse() {
    const auto freeUse = _kind.Activity.FreeUse;
    // Only an empty balance is filled, so a player who owns 3 keeps 3, and a second call changes
    // nothing.
    if (_balances->GetBalance(freeUse) == 0) {
        namespace Movement = Features::SkuSystem::BalanceMovementConsts;
        // The context isn't passed to Set, but stays in scope across that call.
        auto context = _services->BalanceContext->CreateContext(_kind.Activity.BalanceSource,
                                                                Movement::ActionClaimRewards, Movement::SourceIdFtue);
        _balances->Set(freeUse, 1);
    }
}

void LastChanceIntroController::OnLastChanceStarted(const Room::LastChanceStartedEvent&) {
    // The character should have brought the free use, but may not have been charged.
    if (_resources->FreeUses().Value() == 0) {
        GiveFreeUse();
    }
    // Without a cell that wins at once no lock is taken, and OnPanelReady then shows nothing.
    if (HasOneToGoOnAnyCard(*_oneToGoChecker, _cards, *_services->RoundData)) {
        _setupLock = _services->Locks->TryLockActivity(_kind.Activity.Slot);
    }
}

void LastChanceIntroController::OnPanelReady(const Room::LastChancePanelReadyEvent&) {
    if (_setupLock) {
        _highlight.emplace(LifetimeToken());
        const auto token = _highlight->Token();
        Forget(RunHighlightAsync(token), Log, token);
    }
}

// Settled holds a failure back until the light and the lock are cleared away; Rethrow then hands
// it to the caller for the log. After a cancellation nothing is hidden here, because whoever
// cancelled does that.
Task<> LastChanceIntroController::RunHighlightAsync(CancellationToken token) {
    const auto outcome = co_await Settled(ShowHighlightAsync(token));
    if (!outcome.IsCompleted() && !token.IsCancelled()) {
        HideHighlight();
    }
    outcome.Rethrow();
}

Task<> LastChanceIntroController::ShowHighlightAsync(CancellationToken token) {
    const auto button = FindActivityButton(*_services->RoomLayoutView, _kind.Activity.Slot, _kind.Errors);
    if (!button) {
        // Frees the lock too, which would otherwise keep the activities blocked.
        HideHighlight();
        co_return;
    }
    // The spotlight shows the button, not its slot: the slot stays, so the other buttons keep their places.
    _button = &button->OwnTransform();
    _clicked = button->Clicked.Subscribe(this, &LastChanceIntroController::OnClicked);
    // Set before the wait, so that a hide in the middle of the fade-in also puts out the light.
    _isShown = true;
    co_await _spotlight->ShowAsync({.Targets = {_services->RoomLayoutView->TopPanel()->Panel(), _button},
                                    .WorldTargets = WorldTargets(),
                                    .IsUiMovedToSpotlightLayer = true,
                                    .IsInteractionLimitedToSpotlight = true},
                                   token);
    // The highlight may have been cancelled during the wait. Going on would bring up the finger
    // and the tooltip after the light went out.
    token.ThrowIfCancelled();
    _setupLock.Reset();
    // Not awaited, so that the tooltip loads while the finger appears.
    Forget(Quietly(_finger->ShowAsync(button->FingerPlace(), token)), Log, token);
    co_await ShowTooltipAsync(Assets().InstantiateResourceAsync(_kind.Tooltip, &button->Owner(), token), button, token);
}

std::vector<Handle<Component>> LastChanceIntroController::WorldTargets() const {
    std::vector<Handle<Component>> targets;
    if (_kind.AreOnlyWinningCellsLit) {
        for (const auto& cell : GetOneToGoCells(*_oneToGoChecker, _cards, *_services->RoundData)) {
            targets.emplace_back(cell->View()->CellTransform());
        }
    } else {
        for (const auto& card : _cards) {
            targets.emplace_back(card->View()->Layout()->CardTransform());
        }
    }
    return targets;
}

void LastChanceIntroController::Light(const Handle<RectTransform>& actor) {
    // These events also come when the tutorial lights nothing, and are ignored then.
    if (_isShown) {
        _spotlight->AddTarget(actor);
    }
}

void LastChanceIntroController::OnClicked() {
    if (_setupLock) {
        return;
    }
    // Only the first accepted press counts. HideHighlight drops this subscription together with
    // _highlight, so _highlight is set whenever a press arrives here.
    _clicked.Reset();
    Forget(Quietly(_finger->HideAsync({})));
    // Gives the button back to its panel, so that it leaves with the panel.
    _spotlight->RemoveTarget(_button);
    Forget(ExpectUseAsync(_highlight->Token()), Log, _highlight->Token());
}

// If the press is refused, no event says so, and nothing else would put out the light.
Task<> LastChanceIntroController::ExpectUseAsync(CancellationToken token) {
    // Leaves the press a frame to take the activity lock. A lock held by then means that the use
    // has begun, and the light stays until a hit or an end event.
    co_await NextFrame(token);
    if (!_services->Locks->IsActivityLocked()) {
        HideHighlight();
    }
}

// The player must be able to answer the question whether he really wants to leave, so the light goes out. While it is
// still coming up, the question isn't asked.
void LastChanceIntroController::OnExitRequested(const Room::RoundExitRequestedEvent&) {
    if (!_setupLock) {
        HideHighlight();
    }
}

// May be called at any time and repeatedly, as when a hit is followed by the end of the activity:
// each part is emptied as it is undone. The fades get empty tokens, because the highlight's own
// has just been cancelled.
void LastChanceIntroController::HideHighlight() {
    _setupLock.Reset();
    _clicked.Reset();
    if (auto highlight = std::exchange(_highlight, std::nullopt)) {
        highlight->Cancel();
    }
    if (std::exchange(_isShown, false)) {
        Forget(Quietly(_spotlight->HideAsync({})));
        Forget(Quietly(_finger->HideAsync({})));
    }
}

void LastChanceIntroRulesPhase::Created() {
    Object::Created();
    _cardsReady = _roomEventBus->Subscribe<Room::CardsReadyEvent>(
        this, [](LastChanceIntroRulesPhase* self, const Room::CardsReadyEvent& event) { self->_cards = event.Cards; });
}

Task<bool> LastChanceIntroRulesPhase::ExecuteAsync(CancellationToken token) {
    const bool canWinAtOnce = HasOneToGoOnAnyCard(*_oneToGoChecker, _cards, *_roundData);
    if (!canWinAtOnce && !BingoCards::HasAnyBingo(_cards)) {
        (void)co_await _roundOver->ShowAsync(_roundOverPaths->RoundOverAnimationView(), token);
        co_return false;
    }
    // The hint depends only on whether a win is still possible, so a player with a bingo but no
    // cell to win at once can see it without the rules.
    if (RoundLastChance::CanStillWin(_cards)) {
        co_await _hint->ShowAsync(RoundLastChance::TamboTimeHintViewPath, token);
    }
    // The token is asked again, because the room may have been left during the hint; the phase
    // then returns false.
    if (canWinAtOnce && !token.IsCancelled()) {
        (void)co_await Quietly(_popups->ShowAsync<Features::RulesPopup::RulesPopupController>(
            {.DefinitionPath = _kind.Rules}, token, ShowingBehaviour::Child()));
    }
    co_return !token.IsCancelled();
}

}  // namespace Kavo::Bingo::LastChanceIntro
