/*
 * Declares the module that adds a last chance to the end of a round, together with its two phases.
 * The first phase remembers the room's cards and shows a hint if a bingo is still possible. The
 * second has no logic of its own and leaves its course to a signal, which the module's controller
 * waits for and completes. Their order comes from the room's list of phase orders.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceActivities.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/TamboTimeHintAnimator.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/SignalRoundEndPhase.h"

namespace Kavo::Bingo::RoundLastChance {

inline constexpr auto LastChancePanelViewPath =
    "BingoRoom/Prefabs/RoomBasis/RoundLastChance/RoundLastChancePanelView.prefab";
inline constexpr auto TamboTimeHintViewPath = "BingoRoom/Prefabs/RoomBasis/RoundLastChance/TamboTimeHintView.prefab";

// Whether any card that takes daubs has a bingo left.
bool CanStillWin(const BingoCards::BingoCardList& cards);

// Announces the last chance.
class TamboTimeRoundEndPhase final : public Object, public Room::IRoundEndPhase {
public:
    TamboTimeRoundEndPhase(Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<TamboTimeHintAnimator> animator,
                           Ref<ILastChanceActivationsBudget> budget)
        : _roomEventBus(std::move(roomEventBus)), _animator(std::move(animator)), _budget(std::move(budget)) {}
    void Created() override;
    int Order() const override { return Room::RoundEndPhaseOrder::TamboTimeAnimation; }
    Task<bool> ExecuteAsync(CancellationToken token) override;

private:
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<TamboTimeHintAnimator> _animator;
    Ref<ILastChanceActivationsBudget> _budget;
    // Empty until the cards are ready; CanStillWin is false then, and no hint is shown.
    BingoCards::BingoCardList _cards;
    // Kept as a member, so that the subscription lasts as long as the phase.
    Subscription _cardsReady;
};

// A type of its own, so that the container can tell this signal from those of other phases.
class LastChancePhaseSignal final : public Room::RoundEndPhaseSignal {};

// Has nothing but its place in the order: what happens during the phase is up to whoever holds the
// signal.
class LastChanceRoundEndPhase final : public Room::SignalRoundEndPhase {
public:
    explicit LastChanceRoundEndPhase(Ref<LastChancePhaseSignal> signal) : SignalRoundEndPhase(std::move(signal)) {}
    int Order() const override { return Room::RoundEndPhaseOrder::LastChance; }
};

// What follows the last ball, in rooms with a cannon or wild daubs.
class RoundLastChanceModule final : public Room::ModuleBase<RoundLastChanceModule> {
public:
    static constexpr auto Id = "RoundLastChanceInfoProvider";
    static constexpr auto Type = Room::ModuleType::Basis;
    // Either of the two is enough; a room with both has a single last chance for them together.
    static bool IsActiveIn(const Room::RoomModulesDataModel& modules) { return modules.Cannon || modules.WildDaub; }
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::RoundLastChance
