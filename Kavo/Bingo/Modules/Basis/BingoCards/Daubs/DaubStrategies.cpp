/*
 * Chooses the rule by which a cell is daubed and carries out the ordinary one. The provider sorts
 * its strategies once and then takes the first that applies. The ordinary strategy asks the cell
 * to daub itself, and the answer picks one of two paths: each publishes its event first, then
 * pulses, plays a sound and starts an animation.
 */
#include "Kavo/Bingo/Modules/Basis/BingoCards/Daubs/DaubStrategies.h"

#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"

namespace Kavo::Bingo::BingoCards {

static const ClassLogger Log("NormalDaubStrategy");

static constexpr double VibrationDebounceSeconds = 0.2;

namespace {

// The provider's answer when no strategy applies, so that callers need no null check. Its task is
// finished at once and the cell stays as it was.
class NullDaubStrategy final : public Object, public IDaubStrategy {
public:
    DaubStrategyPriority Priority() const override { return DaubStrategyPriority::Normal; }
    bool IsApplicable(const ICardCell&, DaubSource) const override { return false; }
    Task<> ApplyAsync(Ref<ICardCell>, Ref<IBingoCard>, DaubSource, CancellationToken) override { return ReadyTask(); }
};

}  // namespace

DaubStrategiesProvider::DaubStrategiesProvider(std::vector<Ref<IDaubStrategy>> strategies)
    : _strategies(std::move(strategies)) {
    // Sorted from high to low, so the search can stop at its first match. The sort is stable to
    // keep equals in the order of registration.
    std::ranges::stable_sort(_strategies, std::greater(), [](const auto& strategy) { return strategy->Priority(); });
}

Ref<IDaubStrategy> DaubStrategiesProvider::GetTopPriority(const ICardCell& cell, DaubSource source) const {
    auto found =
        std::ranges::find_if(_strategies, [&](const auto& strategy) { return strategy->IsApplicable(cell, source); });
    if (found != _strategies.end()) {
        return *found;
    }
    ErrorHandler::Report(Errors::Bingo::BingoCards::DaubStrategyNotFoundWarning,
                         "Can not find applicable DaubStrategy. Null strategy will be used.");
    return Make<NullDaubStrategy>();
}

Task<> NormalDaubStrategy::ApplyAsync(Ref<ICardCell> cell, Ref<IBingoCard> card, DaubSource source,
                                      CancellationToken token) {
    if (!cell->Daub(source, false)) {
        _roomEventBus->Publish(Room::CellInvalidDaubedEvent{cell, source, card->Id()});
        TryVibrate();
        _audioPlayer->PlayInvalidDaubSound();
        return cell->View()->PlayInvalidDaubAnimationAsync(std::move(token));
    }
    // The bingos of this very daub are completed while the event is handled. The dauber shows the count before them.
    int bingoCount = card->BingoCount();
    _roomEventBus->Publish(Room::CellValidDaubedEvent{cell, source, card->Id()});
    TryVibrate();
    _audioPlayer->PlayValidDaubSound();
    Forget(card->View()->CardAnimations()->PlayCellsShockWaveDaub(cell->View(), ViewsOf(*card), token), Log, token);
    return _daubApplier->ApplyAsync(std::move(cell), bingoCount, std::move(token));
}

// Valid and invalid daubs share one time. A skipped pulse doesn't move it: daubs at 0, 0.1 and
// 0.25 seconds pulse at 0 and 0.25.
void NormalDaubStrategy::TryVibrate() {
    auto now = FrameClockOfProcess().Unscaled();
    if (!_lastVibrateTime || now - *_lastVibrateTime >= VibrationDebounceSeconds) {
        _vibrationSystem->Vibrate(VibrationRequest::Soft());
        _lastVibrateTime = now;
    }
}

CardCellViews ViewsOf(const IBingoCard& card) {
    CardCellViews views;
    for (const auto& cell : card.Cells()) {
        views.push_back(cell->View());
    }
    return views;
}

}  // namespace Kavo::Bingo::BingoCards
