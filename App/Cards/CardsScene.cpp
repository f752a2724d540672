/*
 * Starts a deal of two cards when the scene is created and a new one for each tap on a deal
 * button, with one cancellation source that belongs to the current deal.
 */
#include "App/Cards/CardsScene.h"

#include "App/Cards/DealController.h"

namespace App {

COMPONENT(CardsScene);

static const ClassLogger Log("CardsScene");

void CardsScene::OnCreated() {
    AppScene::OnCreated();
    _dealTwo = _table->DealTwo().Subscribe(this, [](CardsScene* self) { self->Deal(2); });
    _dealFour = _table->DealFour().Subscribe(this, [](CardsScene* self) { self->Deal(4); });
    Deal(2);
}

void CardsScene::OnDisabled() {
    _dealing.Cancel();
    AppScene::OnDisabled();
}

void CardsScene::Deal(std::size_t cardCount) {
    // The old deal is cancelled and a fresh source put in its place, before the new deal takes its
    // token.
    std::exchange(_dealing, CancellationSource()).Cancel();
    Forget(DealAsync(cardCount, _dealing.Token()), Log, _dealing.Token());
}

Task<> CardsScene::DealAsync(std::size_t cardCount, CancellationToken token) {
    // The deal before has to be gone.
    co_await NextFrame(token);
    co_await Controllers()->ExecuteAndWaitResultAsync<DealController>({_table, cardCount}, token);
}

}  // namespace App
