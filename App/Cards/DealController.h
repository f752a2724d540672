#pragma once

#include "App/Cards/CardsTable.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Round/Api/StartRoundDataModel.h"
#include "Kavo/Core/Controllers/ScopedControllerWithResultBase.h"

namespace App {

struct DealArguments {
    Handle<CardsTable> Table;
    std::size_t CardCount = 0;
};

// One deal of the Cards scene: has the cards module build and run the first cards of a round, and calls its balls.
class DealController final : public ScopedControllerWithResultBase<DealArguments> {
private:
    void Install(ContainerBuilder& builder) override;
    void OnStart() override;
    void OnStop() override;
    Task<> FlowAsync(CancellationToken token) override;
    Task<> PutModifiersAsync(Bingo::BingoCards::BingoCardList cards, CancellationToken token);
    Task<> CallBallsAsync(Ref<const Bingo::Round::StartRoundDataModel> round, CancellationToken token);
    void OnBingoRequested(const Bingo::Room::BingoRequestedEvent& event);

    Subscription _bingoRequested;
    int _claims = 0;
};

}  // namespace App
