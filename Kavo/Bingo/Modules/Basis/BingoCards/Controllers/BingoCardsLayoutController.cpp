/*
 * Runs the steps that bring the round's cards on screen and decides how the whole ends. The steps
 * share _cardsLayoutView, _cardsAnimator and _cards: the layout view must exist before the cards
 * are accepted, and the cards must be stored before they are activated. A step that can't go on
 * returns quietly and leaves its field empty, and FlowAsync turns that into an error at the end.
 */
#include "Kavo/Bingo/Modules/Basis/BingoCards/Controllers/BingoCardsLayoutController.h"

#include "Kavo/Bingo/Modules/Basis/BingoCards/Controllers/CardController.h"
#include "Kavo/Core/UnitOfWork/TransactionsFacade.h"
#include "Kavo/Core/Utility/Flow.h"

namespace Kavo::Bingo::BingoCards {

static const ClassLogger Log("BingoCardsLayoutController");

void BingoCardsLayoutController::OnStop() {
    // The list is emptied before the first card is disposed, so code that runs during the disposal
    // finds no half-disposed cards in _cards.
    for (const auto& card : std::exchange(_cards, {})) {
        card->Dispose();
    }
    ViewControllerWithResultBase::OnStop();
}

Task<> BingoCardsLayoutController::FlowAsync(CancellationToken token) {
    auto self = Self(this);
    // Settled hands back the outcome instead of throwing, so the three endings can be told apart
    // below. The lambdas hold self, which keeps the controller alive while the steps run.
    auto outcome = co_await Settled(Flow(token, "CreateCardsAsync")
                                        .WithTask([self, token] { return self->CreateLayoutViewAsync(token); })
                                        .WithTask([self, token] { return self->CreateCardsAsync(token); })
                                        .WithVoid([self] { self->ActivateCards(); })
                                        .RunAsync());
    // Comes first, so that closing the room ends as a cancellation and isn't reported as a failure
    // to build the cards.
    token.ThrowIfCancelled();
    if (outcome.IsFailed()) {
        outcome.Rethrow();
    }
    // The round waits for the cards without a limit. If building them was cancelled, but not by the room's end, that
    // has to be a failure too.
    if (outcome.IsCancelled() || _cards.empty()) {
        throw InvalidOperationError("The cards of the round could not be built.");
    }
}

Task<> BingoCardsLayoutController::CreateLayoutViewAsync(CancellationToken token) {
    auto object =
        co_await Assets().InstantiateAsync(_assetPathProvider->LayoutView(), _containerProvider->Bingo(), token);
    // Without a view the method just returns; CreateCardsAsync then finds _cardsLayoutView empty
    // and drops its cards, so the flow ends in the error for missing cards.
    if (!object || token.IsCancelled()) {
        co_return;
    }
    _cardsLayoutView = object->Get<IBingoCardsLayoutView>();
    _cardsAnimator = object->Get<ICardsAnimator>();
    _cardsLayoutView->Init(_cameraProvider, _screenSizeObserver, _roomLayoutView);
    _roomLayoutView->SetCardsLayout(_cardsLayoutView);
}

Task<> BingoCardsLayoutController::CreateCardsAsync(CancellationToken token) {
    std::vector<Task<Ref<IBingoCard>>> creating;
    for (const auto& model : Args()) {
        creating.push_back(_bingoCardsFactory->CreateAsync(model, token));
    }
    // The tasks are awaited as one group, so a single card that can't be made leaves the round
    // with none rather than with a part of them.
    auto cards = co_await TransactionsFacade::CreateAllOrDisposeAsync(std::move(creating), token);
    if (!cards || !_cardsLayoutView) {
        DisposeAll(cards);
        co_return;
    }
    // Stored before the decorators run, so that OnStop can dispose the cards if a decorator fails
    // or the room closes meanwhile.
    _cards = std::move(*cards);
    for (const auto& decorator : _cardDecorators) {
        // Decorators run one after another, each seeing what the earlier ones added. The views are
        // handed to the layout only after the last.
        co_await decorator->DecorateAsync(_cards, token);
    }
    if (token.IsCancelled()) {
        co_return;
    }
    std::vector<Handle<ICardView>> views;
    for (const auto& card : _cards) {
        views.push_back(card->View());
    }
    _cardsLayoutView->SetCards(views);
    _cardsAnimator->SetCards(views);
    // The cards start hidden, and the animator is published only after that, so whoever takes it
    // from the provider gets one that already has its cards.
    _cardsAnimator->SnapToHiddenState();
    _cardsAnimatorProvider->Animator = _cardsAnimator;
}

void BingoCardsLayoutController::ActivateCards() {
    if (_cards.empty()) {
        return;
    }
    // Launched without waiting, since the round controller goes on for as long as the cards are in
    // play. It comes before the activation and the event, and LifetimeToken ends it together with
    // this controller.
    Forget(ExecuteAndWaitResultAsync<RoundCardController>(_cards, LifetimeToken()), Log, LifetimeToken());
    for (const auto& card : _cards) {
        card->Activate();
    }
    // Published last, so listeners such as EachCardController receive cards that are already
    // decorated, laid out and activated.
    _roomEventBus->Publish(Room::CardsReadyEvent{_cards});
}

}  // namespace Kavo::Bingo::BingoCards
