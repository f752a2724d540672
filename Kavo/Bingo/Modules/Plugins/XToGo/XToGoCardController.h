/*
 * Declares the controller that frames the winning cells of one card, which it receives as its
 * argument. Room events for called balls, valid daubs, applied modifiers, faded daubers and the
 * end of the round each have a handler here. Updates are tasks that take a cancellation token, so
 * a newer one can replace one still under way. Between events the controller keeps its frames, the
 * bingo count behind their colour and whether the round is over.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Patterns/BingoChecks.h"
#include "Kavo/Bingo/Modules/Core/Round/Data/RoundDataService.h"
#include "Kavo/Bingo/Modules/Plugins/XToGo/XToGoIndicatorView.h"
#include "Kavo/Bingo/Modules/Plugins/XToGo/XToGoInfoProvider.h"
#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"

namespace Kavo::Bingo::XToGo {

// Frames the cells of a card whose daub would win a bingo.
class XToGoCardController final : public ViewControllerWithResultBase<Ref<BingoCards::IBingoCard>> {
public:
    XToGoCardController(Ref<BingoCards::IXToGoChecker> checker, Ref<Round::IRoundDataService> roundDataService,
                        Ref<XToGoAssetPathProvider> assetPathProvider, Ref<Room::IBingoRoomEventBus> roomEventBus)
        : _checker(std::move(checker)),
          _roundDataService(std::move(roundDataService)),
          _assetPathProvider(std::move(assetPathProvider)),
          _roomEventBus(std::move(roomEventBus)) {}

private:
    void OnStart() override;
    void OnStop() override;
    void OnBallCalled(const Room::BallCalledEvent& event);
    void OnCellValidDaubed(const Room::CellValidDaubedEvent& event);
    void OnModifierApplied(const Room::ModifierAppliedEvent& event);
    void OnDaubersFaded(const Room::RegularDaubersFadedEvent& event);
    void OnRoundEnded(const Room::RoundEndedEvent& event);

    // Starts a new update, and cancels the one before if it still runs.
    void ScheduleUpdate();
    Task<> UpdateAsync(CancellationToken token);
    Task<> ShowAsync(int cellIndex, CancellationToken token);
    void Apply(int cellIndex, XToGoIndicatorView& indicator) const;
    void ApplyActive() const;
    // Holds for a count below zero too, not just for exactly none left.
    bool HasAllBingos() const { return Args()->RemainingBingoCount() <= 0; }

    Ref<BingoCards::IXToGoChecker> _checker;
    Ref<Round::IRoundDataService> _roundDataService;
    Ref<XToGoAssetPathProvider> _assetPathProvider;
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    std::map<int, Handle<XToGoIndicatorView>> _indicators;  // by cell
    // This count isn't meant to go back down: the tests send 0, 1, 2, 3 and then 1, and expect the
    // colour for 3 to stay.
    int _indicatorBingoCount = 0;
    // Once the round is over, a frame moves even if the ball of its cell was not called, as the
    // tests expect for cell 4.
    bool _isRoundEnded = false;
    CancellationSource _updating;
};

}  // namespace Kavo::Bingo::XToGo
