#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Presentation/PreBingoTaskAwaiter.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpPlugin.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundEndTaskAwaiter.h"
#include "Kavo/Bingo/Modules/Core/Round/Data/RoundDataService.h"
#include "Kavo/Bingo/Modules/Core/Round/Rewards/IRoundRewardsService.h"
#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"
#include "Kavo/Core/UI/CameraProvider.h"

namespace Kavo::Bingo::PowerUps {

// Runs as long as the room, and plays the effect of a modifier when its cell is daubed, by whomever. The last chance
// and the end of the round wait for the effects.
class ModifierEffectController : public ViewControllerWithResultBase<> {
public:
    ModifierEffectController(Ref<Room::IBingoRoomEventBus> roomEventBus,
                             Ref<Round::IModifierEffectsTaskAwaiter> modifierEffects,
                             Ref<Room::IRoundEndTaskAwaiter> roundEnd)
        : _roomEventBus(std::move(roomEventBus)),
          _modifierEffects(std::move(modifierEffects)),
          _roundEnd(std::move(roundEnd)) {}

protected:
    void OnStart() override;
    virtual BingoCards::ModifierType Modifier() const = 0;
    // Called while the daub's event is handled.
    virtual Task<> PlayEffectAsync(Ref<BingoCards::IBingoCard> card, Ref<BingoCards::ICardCell> cell,
                                   CancellationToken token) = 0;
    // Returns the part of the effect that the last chance waits for; the end of the round waits for the whole effect.
    // Called right after the effect has started.
    virtual Task<> MainPart(Task<> effect) { return effect; }
    // Called right after the effect has started. The task ends with the effect.
    virtual void OnEffectStarted(const BingoCards::IBingoCard&, const Ref<BingoCards::ICardCell>&, Task<>) {}

    const BingoCards::BingoCardList& Cards() const { return _cards; }
    Room::IBingoRoomEventBus& RoomEvents() const { return *_roomEventBus; }

private:
    void OnCardsReady(const Room::CardsReadyEvent& event) { _cards = event.Cards; }
    void OnCellDaubed(const Room::CellValidDaubedEvent& event);

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<Round::IModifierEffectsTaskAwaiter> _modifierEffects;
    Ref<Room::IRoundEndTaskAwaiter> _roundEnd;
    BingoCards::BingoCardList _cards;
};

// The controller of a module that only runs a ModifierEffectController.
template <class TController>
class ModifierModuleController final : public Room::ModuleControllerBase {
    Task<> FlowAsync(CancellationToken token) override {
        co_await this->template ExecuteAndWaitResultAsync<TController>(std::move(token));
    }
};

}  // namespace Kavo::Bingo::PowerUps
