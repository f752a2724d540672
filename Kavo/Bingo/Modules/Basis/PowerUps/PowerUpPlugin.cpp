/*
 * Carries out the daubs of power-ups and registers what their plug-ins add to the room's
 * container. A strategy from DaubWith marks the cell, announces it, and then hands over to the
 * daub applier. Seen and TargetsOf help appliers to await a show and to reach the targets in the
 * round's data.
 */
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpPlugin.h"

#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"

namespace Kavo::Bingo::PowerUps {

static const ClassLogger Log("PowerUpPlugin");

// An error of `show` is logged and not passed on, so the caller continues. Cancellation of `token`
// does throw, and is tested first so that it isn't logged as an error.
Task<> Seen(Task<> show, CancellationToken token) {
    auto end = co_await Settled(std::move(show));
    token.ThrowIfCancelled();
    if (!end.IsCompleted()) {
        LogTaskError(Log, end.Error());
    }
}

Targets* TargetsOf(const Round::PowerUpDataModel& powerUp) {
    // Both the details and the targets within them may be absent. The pointer leads into the
    // power-up's own data and must not outlive it.
    return powerUp.Details && (*powerUp.Details)->Targets ? &*(*powerUp.Details)->Targets : nullptr;
}

Task<> PowerUpDaubStrategy::ApplyAsync(Ref<BingoCards::ICardCell> cell, Ref<BingoCards::IBingoCard> card,
                                       BingoCards::DaubSource source, CancellationToken token) {
    // The cell is daubed before the event, so that handlers find it marked.
    cell->Daub(source, true);
    // The bingos of this very daub are completed while the event is handled. The dauber shows the count before them.
    int bingoCount = card->BingoCount();
    _roomEventBus->Publish(Room::CellValidDaubedEvent{cell, source, card->Id()});
    _vibration->Vibrate(VibrationRequest::Medium());
    if (_daubs.HasSound) {
        _audioPlayer->PlayValidDaubSound();
    }
    return _daubApplier->ApplyAsync(std::move(cell), bingoCount, std::move(token));
}

void DaubWith(ContainerBuilder& builder, PowerUpDaubs daubs) {
    builder
        .RegisterFactory<PowerUpDaubStrategy>(
            [daubs](Resolver& scope) { return scope.Create<PowerUpDaubStrategy>(daubs); }, Lifetime::Transient)
        .As<BingoCards::IDaubStrategy>();
}

namespace {

class PreloadedAssets final : public Object, public Room::IModulePreloadAssetPathProvider {
public:
    explicit PreloadedAssets(std::vector<std::string> keys) : _keys(std::move(keys)) {}
    std::vector<std::string> GetMandatoryAssets() const override { return _keys; }

private:
    std::vector<std::string> _keys;
};

}  // namespace

void Preload(ContainerBuilder& builder, std::vector<std::string> keys) {
    // The lambda keeps the keys and copies them into each provider, so every scope gets the full
    // list.
    builder
        .RegisterFactory<PreloadedAssets>([keys = std::move(keys)](Resolver&) { return Make<PreloadedAssets>(keys); },
                                          Lifetime::Scoped)
        .As<Room::IModulePreloadAssetPathProvider>();
}

}  // namespace Kavo::Bingo::PowerUps
