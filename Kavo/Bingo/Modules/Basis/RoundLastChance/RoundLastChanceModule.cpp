/*
 * Registers what the last chance consists of, and decides whether its announcement is shown. Two
 * phases take part in the end of the round: one plays the hint, the other waits for a signal that
 * the module's controller completes. Both the hint and the controller ask CanStillWin, so that
 * neither starts when no bingo is left.
 */
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/RoundLastChanceModule.h"

#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpPlugin.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/Cheats/TamboTimeCheatsTabHandler.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceActivityController.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceFreeBoostersExitRoundContent.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceServices.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/RoundLastChanceModuleController.h"

namespace Kavo::Bingo::RoundLastChance {

bool CanStillWin(const BingoCards::BingoCardList& cards) {
    // Inactive cards don't count, however many bingos they have left, and an empty list gives
    // false.
    return std::ranges::any_of(cards,
                               [](const auto& card) { return card->IsActive() && card->RemainingBingoCount() > 0; });
}

void TamboTimeRoundEndPhase::Created() {
    Object::Created();
    // ExecuteAsync needs the cards, which come only with this event, so the phase has to listen
    // from its creation on.
    _cardsReady = _roomEventBus->Subscribe<Room::CardsReadyEvent>(
        this, [](TamboTimeRoundEndPhase* self, const Room::CardsReadyEvent& event) { self->_cards = event.Cards; });
}

Task<bool> TamboTimeRoundEndPhase::ExecuteAsync(CancellationToken token) {
    if (_budget->ShouldShowTamboTimeHint() && CanStillWin(_cards)) {
        co_await _animator->ShowAsync(TamboTimeHintViewPath, std::move(token));
    }
    // The result is the same with and without the hint.
    co_return true;
}

void RoundLastChanceModule::LoadAtBootstrap(ContainerBuilder& builder) {
    PowerUps::Preload(builder, {LastChancePanelViewPath, TamboTimeHintViewPath});
    builder.Register<TamboTimeHintAnimator>(Lifetime::Transient);
    builder.Register<TamboTimeRoundEndPhase>(Lifetime::Transient).As<Room::IRoundEndPhase>();
    // Scoped, as the phase that waits and the controller that completes have to share one signal.
    // With one each, the phase would never hear of the end.
    builder.Register<LastChancePhaseSignal>(Lifetime::Scoped);
    builder.Register<LastChanceRoundEndPhase>(Lifetime::Transient).As<Room::IRoundEndPhase>();
    Room::StartWithModule<RoundLastChanceModuleController, Room::ModuleInfo<RoundLastChanceModule>>(builder);
    // One instance serves both interfaces, so that the controller finds what the activities have
    // registered. The services below are scoped for the same reason: locks, timer and selections
    // are state that several classes share within a room.
    builder.Register<RoundLastChanceActivitiesRegistry>(Lifetime::Scoped)
        .As<IRoundLastChanceActivitiesRegistry, IRoundLastChanceActivitiesProvider>();
    builder.Register<LastChanceActivityLocksHandler>(Lifetime::Scoped).As<ILastChanceActivityLocksHandler>();
    builder.Register<LastChanceActivityServices>(Lifetime::Scoped);
    builder.Register<LastChanceCandyTargetsResolver>(Lifetime::Scoped).As<ILastChanceCandyTargetsResolver>();
    builder.Register<LastChanceAutoCloseTimer>(Lifetime::Scoped).As<ILastChanceAutoCloseTimer>();
    builder.Register<LastChanceConfigurationProvider>(Lifetime::Scoped).As<ILastChanceConfigurationProvider>();
    builder.Register<LastChanceActivationsBudget>(Lifetime::Scoped).As<ILastChanceActivationsBudget>();
    Features::ExitRoundConfirmation::RegisterExitRoundContent<LastChanceFreeBoostersExitRoundContentProvider>(builder);
    RegisterCheatsTab<TamboTimeCheatsTabHandler>(builder);
}

}  // namespace Kavo::Bingo::RoundLastChance
