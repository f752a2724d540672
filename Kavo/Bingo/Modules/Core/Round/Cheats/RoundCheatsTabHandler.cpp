/*
 * Fills a developers' tab with controls that bend the running round: game speed, forced bingos,
 * daub switches, character moods, reward flights and a simulated bad connection. Room events
 * supply the cards and clear them when the round ends, while most services are looked up at the
 * click. A speed set with the slider is remembered as an override, so that the end of the round or
 * Dispose can undo it. Work that outlasts a click runs on the token of _animations, which Dispose
 * cancels; the connection display lives as long as its label.
 */
#include "Kavo/Bingo/Modules/Core/Round/Cheats/RoundCheatsTabHandler.h"

#include "Engine/Frames/FrameLoop.h"
#include "Kavo/Bingo/Modules/Basis/BallCaller/IBallService.h"
#include "Kavo/Bingo/Modules/Basis/Character/CharacterProgressBarView.h"
#include "Kavo/Bingo/Modules/Basis/Character/ICharacterChargeService.h"
#include "Kavo/Bingo/Modules/Core/Room/Animations/RoomAnimations.h"
#include "Kavo/Bingo/Modules/Core/Round/RoundCompletionService.h"
#include "Kavo/Bingo/Modules/Plugins/InstantBingoPowerUp/InstantBingoApplyAnimator.h"
#include "Kavo/Bingo/Modules/Plugins/RoundConnection/RoundConnectionService.h"
#include "Kavo/Core/CheatSystem/FindInScene.h"

namespace Kavo::Bingo::Round {

using Character::CharacterAnimationState;
using Character::CharacterFigure;
using namespace CheatElements;

static const ClassLogger Log("RoundCheatsTabHandler");

static std::string FormatSpeed(float speed) {
    return Text::Fixed(speed, 1) + "×";
}

void RoundCheatsTabHandler::Initialize() {
    BaseCheatsTabHandler::Initialize();
    // The cards are known only from this event. Before it, and again after the round has ended,
    // _cards is empty, and the cheats that need cards report that and stop.
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::CardsReadyEvent>(
        this, [](RoundCheatsTabHandler* self, const Room::CardsReadyEvent& event) { self->_cards = event.Cards; }));
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::RoundEndedEvent>(
        this, [](RoundCheatsTabHandler* self, const Room::RoundEndedEvent&) { self->OnRoundEnded(); }));
}

void RoundCheatsTabHandler::Dispose() {
    // The subscriptions go first, so that no room event reaches a tab that is being taken down.
    // The cancellation then stops reward flights, parrot flights and a timed stay in the
    // background.
    _subscriptions.clear();
    _animations.Cancel();
    ResumeApp();
    // Goes back to Online whichever mode was chosen. The simulator is optional, so it may be
    // absent.
    if (_network) {
        _network->SetMode(SimulatedNetworkMode::Online);
    }
    RestoreSpeedIfOverridden();
    BaseCheatsTabHandler::Dispose();
}

void RoundCheatsTabHandler::OnRoundEnded() {
    RestoreSpeedIfOverridden();
    _cards.clear();
    // Resets only what the toggles remember, for the next time the tab is built; the figure itself
    // is not told.
    _isOptimistic = _isExcited = _isLively = false;
}

void RoundCheatsTabHandler::BuildContent() {
    // Starts from the speed the game has now, which need not be 1. The slider runs from 0 to 1 and
    // is mapped linearly to 0.1 to 10: its middle gives 5.05, and normal speed sits near 0.09.
    const auto speed = FrameLoop::Current().TimeScale();
    _speedSlider = AddSlider(*Root(), "Time speed", (speed - MinSpeed) / (MaxSpeed - MinSpeed), [this](float value) {
        // Set only here, by the player's hand on the slider. Without it the speed counts as
        // someone else's and is left alone at the end.
        _isSpeedOverridden = true;
        SetSpeed(Lerp(MinSpeed, MaxSpeed, value));
    });
    _speedLabel = AddNote(*_speedSlider->Owner().Parent(), FormatSpeed(speed));
    AddButton("Reset speed (1.0×)", [this] { ResetSpeed(); });
    AddNote(*Root(), "The speed is that of the whole game: all animations follow it, but for those in real time.");
    AddButton("Skip round to end", [this] { _room->Resolve<IRoundCompletionService>()->EndRound(); });
    AddButton("Complete All Bingos", [this] { CompleteBingoAllCards(); });
    BuildDaubSwitches();
    BuildCharacterSection();
    BuildInstantBingoSection();
    BuildConnectionSection();
}

void RoundCheatsTabHandler::BuildDaubSwitches() {
    // A room without the switches simply gets no daub toggles.
    const auto switches = _room->TryResolve<RoundCheatSwitches>();
    if (!switches) {
        return;
    }
    AddToggle(*Root(), "Free daub", switches->IsFreeDaub, [switches](bool isOn) { switches->IsFreeDaub = isOn; });
    // Goes through SetEnabled instead of writing the flag, because cells called earlier have to be
    // daubed at once. Free daub needs no such step: its flag is read at each daub.
    AddToggle(*Root(), "Auto daub", switches->IsAutoDaub,
              [this](bool isOn) { _room->Resolve<AutoDaubCheat>()->SetEnabled(isOn); });
}

// Ends a simulated pause before the speed changes: if it ended later, it would bring back the old speed.
void RoundCheatsTabHandler::ResumeApp() {
    if (_application) {
        _application->SimulateResume();
    }
}

void RoundCheatsTabHandler::SetSpeed(float speed) {
    ResumeApp();
    FrameLoop::Current().SetTimeScale(speed);
    // The label may be gone by now, since Dispose and the end of the round also lead here.
    if (_speedLabel) {
        _speedLabel->Text = FormatSpeed(speed);
    }
}

void RoundCheatsTabHandler::ResetSpeed() {
    _isSpeedOverridden = false;
    SetSpeed(1);
    if (_speedSlider) {
        // Must not notify: the slider's callback would mark the speed as overridden again, right
        // after the reset.
        _speedSlider->SetWithoutNotify((1 - MinSpeed) / (MaxSpeed - MinSpeed));
    }
}

void RoundCheatsTabHandler::RestoreSpeedIfOverridden() {
    if (_isSpeedOverridden) {
        ResetSpeed();
    }
}

void RoundCheatsTabHandler::CompleteBingoAllCards() {
    if (_cards.empty()) {
        ErrorHandler::Report(Errors::Bingo::Round::CheatNoCardsLoadedWarning,
                             "CompleteBingoAllCards: no cards are loaded yet.");
        return;
    }
    // Goes through a copy of _cards, because the last bingo may end the round, which clears them.
    for (const auto& card : BingoCards::BingoCardList(_cards)) {
        const int before = card->BingoCount();
        const int remaining = card->RemainingBingoCount();
        // Guards the cast below as well: a negative count would turn into a huge vector size.
        if (remaining < 1) {
            continue;
        }
        card->CompleteBingoPatterns(std::vector(static_cast<std::size_t>(remaining), BingoPattern({0}, 0)));
        // One request covers all bingos of the card, then each is confirmed with its running
        // total. With 1 bingo before and 2 remaining, the request says 2 and the confirmations say
        // 2 and 3.
        _roomEventBus->Publish(Room::BingoRequestedEvent{card->Id(), remaining});
        for (int bingo = 1; bingo <= remaining; bingo++) {
            _roomEventBus->Publish(Room::BingoReceivedEvent{card->Id(), before + bingo});
        }
    }
}

void RoundCheatsTabHandler::BuildCharacterSection() {
    AddSectionHeader("Character");
    for (const auto& [name, state] : std::initializer_list<std::pair<const char*, CharacterAnimationState>>{
             {"Happy", CharacterAnimationState::Happy},
             {"Cheerful", CharacterAnimationState::Cheerful},
             {"Thrilled", CharacterAnimationState::Thrilled},
             {"Satisfied", CharacterAnimationState::Satisfied},
             {"Disappointed", CharacterAnimationState::Disappointed},
             {"IdleVariation1 (LookLeft)", CharacterAnimationState::LookLeft},
             {"IdleVariation2 (LookBottom)", CharacterAnimationState::LookBottom}}) {
        AddButton(name, [state = state] {
            // The figure is looked up at each click, so the buttons also work on one that appeared
            // after the tab was built. Without a figure the click does nothing.
            if (const auto figure = FindInScene<CharacterFigure>()) {
                figure->Show(state);
            }
        });
    }
    AddButton("Charge +1", [this] { _room->Resolve<Character::ICharacterChargeService>()->Charge(1); });
    AddButton("Charge to overflow (leave 2)", [this] {
        const auto charge = _room->Resolve<Character::ICharacterChargeService>();
        // Fills the bar and adds 2 steps beyond it: with 10 steps to fill and 7 done, it charges
        // 10 - 7 + 2 = 5.
        charge->Charge(charge->StepsToFill() - charge->CurrentStep() + 2);
    });
    AddCharacterToggle("Optimistic", _isOptimistic, &CharacterFigure::SetOptimistic);
    AddCharacterToggle("Excited", _isExcited, &CharacterFigure::SetExcited);
    AddCharacterToggle("ShouldActivateCompositeIdle", _isLively, &CharacterFigure::SetLively);
    AddButton("Give bingo room reward", [this] { GiveReward(SkuId::Coins, 5); });
    AddButton("Give bingo room reward (cannon)", [this] { GiveReward(SkuId::FreeLastChanceCannon, 1); });
    AddButton("Give bingo room reward (wild daubs)", [this] { GiveReward(SkuId::FreeLastChanceWildDaubs, 1); });
}

void RoundCheatsTabHandler::AddCharacterToggle(const std::string& name, bool& remembered,
                                               void (CharacterFigure::*set)(bool)) {
    // The callback keeps a reference to the flag and outlives this call, so pass a member of this
    // object, never a local variable. The flag is stored even when no figure is in the scene.
    AddToggle(*Root(), name, remembered, [&remembered, set](bool isOn) {
        remembered = isOn;
        if (const auto figure = FindInScene<CharacterFigure>()) {
            (figure.Get()->*set)(isOn);
        }
    });
}

// Shows only the flight: no balance changes.
void RoundCheatsTabHandler::GiveReward(SkuId sku, int amount) {
    const auto bar = FindInScene<Character::CharacterProgressBarView>();
    if (!bar) {
        ErrorHandler::Report(Errors::Bingo::Round::CheatProgressBarViewNotFoundWarning,
                             "Give bingo room reward: CharacterProgressBarView not found in scene");
        return;
    }
    const auto mediator = _room->Resolve<Room::IBingoRoomAnimationMediator>();
    Forget(mediator->AnimateAsync(Room::RewardGrantedAnimation{amount, bar->RewardOrigin(), sku}, _animations.Token()),
           Log, _animations.Token());
}

void RoundCheatsTabHandler::BuildInstantBingoSection() {
    AddSectionHeader("Instant Bingo");
    const auto row = AddRow();
    const auto card = AddNumberField(*row, "Card Index", 0);
    const auto cell = AddNumberField(*row, "Cell Index", 0);
    // Created before the button, whose callback captures it.
    const auto status = AddNote(*Root(), "");
    AddButton("Instant Bingo", [this, card, cell, status] {
        // Both numbers are read at the click, not when the tab is built.
        Forget(FlyInstantBingoParrotAsync(NumberIn(*card), NumberIn(*cell), status), Log, _animations.Token());
    });
    status->Owner().MoveToTop();
}

// Checks cards, animator, card and cell in that order and names the first one missing in the
// label; only then does the parrot fly.
Task<> RoundCheatsTabHandler::FlyInstantBingoParrotAsync(int cardId, int cellIndex, Handle<Label> status) {
    if (_cards.empty()) {
        status->SetText("No cards loaded.");
        co_return;
    }
    const auto animator = _room->TryResolve<InstantBingoPowerUp::InstantBingoApplyAnimator>();
    if (!animator) {
        status->SetText("Instant Bingo module is not active this round.");
        co_return;
    }
    // The number typed in is compared with the cards' ids, not with their positions in the list.
    const auto found = std::ranges::find(_cards, cardId, &BingoCards::IBingoCard::Id);
    if (found == _cards.end()) {
        status->SetText("No card with id {0}.", cardId);
        co_return;
    }
    // Copies the reference, because the round may end during the flight and clear _cards, which
    // would leave the iterator dangling.
    const auto card = *found;
    const auto cell = card->CellsByIndexes().find(cellIndex);
    if (cell == card->CellsByIndexes().end()) {
        status->SetText("Card {0} has no cell at index {1}.", cardId, cellIndex);
        co_return;
    }
    status->SetText("Flying to card {0}, cell {1}...", cardId, cellIndex);
    co_await animator->PlayApplyAsync(cell->second->View(), card->View(), cardId, _animations.Token());
    // The tab may have been torn down during the flight, so the label is checked again after the
    // wait.
    if (status) {
        status->SetText("Done.");
    }
}

// Shown only if this kind of round can lose the server, and this game can simulate that.
void RoundCheatsTabHandler::BuildConnectionSection() {
    const auto connection = _room->TryResolve<RoundConnection::IRoundConnectionService>();
    const auto exit = _room->TryResolve<Room::IRoundExitService>();
    const auto balls = _room->TryResolve<BallCaller::IBallBuffer>();
    const auto config = _room->TryResolve<RoundConnection::RoundConnectionConfig>();
    if (!_network || !_application || !connection || !exit || !balls || !config) {
        return;
    }
    AddSectionHeader("Connection");
    const auto status = AddNote(*Root(), "");
    // Captures the services themselves and not this object, so the display loop needs nothing from
    // the handler. A missing timeout or buffer is shown as a dash.
    auto describe = [connection, balls, network = _network] {
        const auto timeout = connection->RemainingTimeoutSeconds();
        const auto buffer = balls->RemainingBufferBallsCount();
        return Text::Format("State: {0} | Timeout left: {1} | Buffer: {2} | Network: {3}{4}", connection->State(),
                            timeout ? Text::Fixed(*timeout, 1) + "s" : "-", buffer ? Text::From(*buffer) : "-",
                            network->Mode(), buffer ? "" : "\nA round without a buffer needs no server.");
    };
    Forget(ShowConnectionAsync(status, std::move(describe)), Log, status->LifetimeToken());

    const auto modes = AddRow();
    CheatElements::AddButton(*modes, "Online", [this] { _network->SetMode(SimulatedNetworkMode::Online); });
    CheatElements::AddButton(*modes, "No network", [this] { _network->SetMode(SimulatedNetworkMode::NoNetwork); });
    CheatElements::AddButton(*modes, "Sync fails", [this] { _network->SetMode(SimulatedNetworkMode::RoundSyncFails); });
    const auto background = AddRow();
    CheatElements::AddButton(*background, "Go background", [this] { _application->SimulatePause(); });
    CheatElements::AddButton(*background, "Return", [this] { _application->SimulateResume(); });
    // Asks for the exit directly with the reason of a lost connection, without touching the
    // simulated network or waiting for the timeout.
    AddButton("Leave round (disconnect)", [exit] { exit->RequestExit(Room::RoundExitReason::ConnectionLost); });
    const auto timed = AddRow();
    const auto seconds = AddNumberField(*timed, "Background seconds", 5);
    CheatElements::AddButton(*timed, "Background for N s", [this, seconds] {
        Forget(GoToBackgroundAsync(NumberIn(*seconds), _animations.Token()), Log, _animations.Token());
    });
    // The field holds whole seconds, so a fractional timeout is shown rounded. The config changes
    // only when the field is edited.
    AddNumberField(*Root(), "Disconnect timeout (s)", RoundToInt(config->DisconnectTimeout),
                   [config](std::int32_t value) { config->DisconnectTimeout = static_cast<float>(value); });
    AddNote(*Root(),
            "Network and background simulation reset when the round ends. The timeout applies to the next disconnect.");
}

Task<> RoundCheatsTabHandler::ShowConnectionAsync(Handle<Label> status, std::function<std::string()> describe) {
    const auto token = status->LifetimeToken();
    while (status) {
        status->Text = describe();
        // Refreshes four times a second in real time, so the display keeps its pace at any game
        // speed. The label's token ends the wait when the label goes.
        co_await Delay(0.25, token, Time::Unscaled);
    }
}

Task<> RoundCheatsTabHandler::GoToBackgroundAsync(int seconds, CancellationToken token) {
    _application->SimulatePause();
    // Settled holds back a cancellation or failure until the app has been resumed; a plain await
    // would skip that and leave the game paused. Rethrow then passes it on. The wait is in real
    // time: in game time, 5 seconds at 0.1× would last 50.
    const auto waited = co_await Settled(Delay(seconds, std::move(token), Time::Unscaled));
    _application->SimulateResume();
    waited.Rethrow();
}

}  // namespace Kavo::Bingo::Round
