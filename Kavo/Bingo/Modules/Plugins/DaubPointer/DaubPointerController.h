#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Plugins/DaubAlert/IDaubAlertInfoProvider.h"
#include "Kavo/Core/PointingFinger/IPointingFinger.h"

namespace Kavo::Bingo::DaubPointer {

using Features::RoomProgression::DaubPointerDataModel;

// Points a finger at a cell that the player has overlooked, a while after its alert. There is only one finger, which
// moves on to the latest number. Ends with the round.
class DaubPointerController final : public ControllerWithResultBase<DaubPointerDataModel> {
public:
    DaubPointerController(Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<IPointingFinger> finger,
                          Optional<DaubAlert::IDaubAlertInfoProvider> alert)
        : _roomEventBus(std::move(roomEventBus)), _finger(std::move(finger)), _alert(std::move(alert)) {}

private:
    void OnStart() override;
    void OnStop() override;
    void OnBallCalled(const Room::BallCalledEvent& event);
    void OnCellDaubed(const Room::CellValidDaubedEvent& event);
    Task<> PointLaterAsync(Ref<BingoCards::ICardCell> cell, float seconds, CancellationToken token);
    void LetGo();

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<IPointingFinger> _finger;
    Optional<DaubAlert::IDaubAlertInfoProvider> _alert;
    BingoCards::BingoCardList _cards;
    int _showCount = 0;
    Ref<BingoCards::ICardCell> _pointedCell;
    CancellationSource _pointing;
};

}  // namespace Kavo::Bingo::DaubPointer
