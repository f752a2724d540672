/*
 * Declares the controller that takes a round from card models to playable cards, and the hook by
 * which other modules extend those cards. The models arrive as the controller's argument, the
 * factory makes a card from each, the decorators work on the finished list, and the views then go
 * to the layout and the animator. From there the cards are handed on in two ways: to a
 * RoundCardController, which handles play, and in a CardsReadyEvent, which tells the rest of the
 * room.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCardsFactory.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Common/BingoCardsAssetPathProvider.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Layout/IBingoCardsLayoutView.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"
#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"
#include "Kavo/Core/UI/CameraProvider.h"
#include "Kavo/Core/UI/ContainerProvider.h"
#include "Kavo/Core/Utility/ScreenSizeObserver.h"

namespace Kavo::Bingo::BingoCards {

// Lets plugins add their panels to the cards before these are laid out.
class IBingoCardDecorator {
public:
    virtual ~IBingoCardDecorator() = default;
    // Awaited before the next decorator starts and before the cards appear, so a slow one delays
    // the whole round. The token is cancelled when the room closes.
    virtual Task<> DecorateAsync(BingoCardList cards, CancellationToken token) = 0;
};

// Builds the round's cards, all or none, lays them out and activates them. Fails if there are no cards in the end,
// unless the room closes.
class BingoCardsLayoutController final : public ViewControllerWithResultBase<std::vector<BingoCardModel>> {
public:
    // The decorators run in the order of this list, which may be empty.
    BingoCardsLayoutController(Ref<IBingoCardsAssetPathProvider> assetPathProvider,
                               Ref<Room::IRoomLayoutView> roomLayoutView, Ref<IBingoCardsFactory> bingoCardsFactory,
                               Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<IContainerProvider> containerProvider,
                               Ref<ICameraProvider> cameraProvider, Ref<IScreenSizeObserver> screenSizeObserver,
                               Ref<CardsAnimatorProvider> cardsAnimatorProvider,
                               std::vector<Ref<IBingoCardDecorator>> cardDecorators)
        : _assetPathProvider(std::move(assetPathProvider)),
          _roomLayoutView(std::move(roomLayoutView)),
          _bingoCardsFactory(std::move(bingoCardsFactory)),
          _roomEventBus(std::move(roomEventBus)),
          _containerProvider(std::move(containerProvider)),
          _cameraProvider(std::move(cameraProvider)),
          _screenSizeObserver(std::move(screenSizeObserver)),
          _cardsAnimatorProvider(std::move(cardsAnimatorProvider)),
          _cardDecorators(std::move(cardDecorators)) {}

protected:
    // Disposes the cards that were built, even if the flow stopped halfway.
    void OnStop() override;

private:
    Task<> FlowAsync(CancellationToken token) override;
    // Has to run before CreateCardsAsync, which gives up its cards if there is no layout view.
    Task<> CreateLayoutViewAsync(CancellationToken token);
    Task<> CreateCardsAsync(CancellationToken token);
    // Does nothing without cards, so no event goes out for an empty round.
    void ActivateCards();

    Ref<IBingoCardsAssetPathProvider> _assetPathProvider;
    Ref<Room::IRoomLayoutView> _roomLayoutView;
    Ref<IBingoCardsFactory> _bingoCardsFactory;
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<IContainerProvider> _containerProvider;
    Ref<ICameraProvider> _cameraProvider;
    Ref<IScreenSizeObserver> _screenSizeObserver;
    // A shared holder through which code outside this controller gets the animator once the cards
    // are set.
    Ref<CardsAnimatorProvider> _cardsAnimatorProvider;
    std::vector<Ref<IBingoCardDecorator>> _cardDecorators;

    // Empty until the whole group has been created, and again after OnStop. An empty list at the
    // end of the flow counts as failure.
    BingoCardList _cards;
    Handle<IBingoCardsLayoutView> _cardsLayoutView;
    Handle<ICardsAnimator> _cardsAnimator;
};

}  // namespace Kavo::Bingo::BingoCards
