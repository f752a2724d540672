/*
 * Carries out a use of the cannon, from the choice of the target cells to the daubs, and registers
 * the plugin's parts with the container. PrepareUse picks a target per card and leaves them in
 * _targets, where UseAsync finds them after the payment, so the two must run in that order.
 * UseAsync creates the view and runs a ShootAtAsync for each card that has a target; that one
 * waits for FlyAsync and then daubs the cell. The view is optional all the way: without it the
 * shots still daub.
 */
#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/LastChanceCannonModule.h"

#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpPlugin.h"
#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/CellScores/BingoCardsCellScoreDebugBridge.h"
#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/Cheats/CannonCheatsTabHandler.h"
#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Core/UI/SpaceUtils.h"

namespace Kavo::Bingo::LastChanceCannon {

static const ClassLogger Log("LastChanceCannonController");

static constexpr auto ShotViewPath = "BingoRoom/Prefabs/RoomPlugins/LastChanceCannon/CannonShot/CannonShotView";

// constinit makes the compiler set up this object before any code runs, so its fields can be read
// at any time, as LoadAtBootstrap does without a controller.
constinit const RoundLastChance::LastChanceActivityKind LastChanceCannonController::Kind{
    .Slot = RoundLastChance::RoundLastChanceActivitySlotId::Slot2,
    .FreeUse = SkuId::FreeLastChanceCannon,
    .Type = Room::LastChanceActivationType::Cannon,
    .Button = UiButtons::Cannon,
    .BalanceSource = "Cannon",
    .ButtonView = "BingoRoom/Prefabs/RoomPlugins/LastChanceCannon/LastChanceCannonView",
    .PaymentFailed = Errors::Bingo::LastChanceCannon::ShotResourcesConsumeFailedError,
    .PaymentFailedMessage = "Unable to consume shot resources"};

// Runs before the player pays, so that he doesn't pay for a shot that the server hasn't described.
bool LastChanceCannonController::PrepareUse() {
    // The number of uses consumed so far is also the index of the next shot: after two uses it is
    // 2, which picks the third shot.
    const int number = Services().Budget->ConsumedCount();
    const auto& shots = _configuration->Shots();
    if (number >= static_cast<int>(shots.size())) {
        ErrorHandler::Report(Errors::Bingo::LastChanceCannon::OutcomeNotConfiguredError,
                             Text::Format("No cannon outcome configured for shot {0}", number));
        return false;
    }
    auto& roundData = *Services().RoundData;
    PatternsByCard patterns;
    for (const auto& card : Cards()) {
        patterns.emplace(card->Id(), roundData.GetBingoPatternsForCard(card->Id()));
    }
    const auto& round = roundData.RoundData();
    // A round without experience data, or with data that has no modifiers, is calculated with
    // default modifiers.
    auto result = _targetCalculator->GetTargets(
        Cards(), shots[static_cast<std::size_t>(number)], number, patterns,
        round->Experience ? round->Experience->Modifiers.value_or(ExperienceModifiers()) : ExperienceModifiers());
    // The choice is recorded under the same number that picked the shot. The cheats tab looks it
    // up by the shot's place in the list.
    _configuration->RecordSelectedOutcome(number, result.SelectedOutcomeIndex, result.UsedBingoScores);
    _targets = std::move(result.Targets);
    return true;
}

Task<> LastChanceCannonController::UseAsync(CancellationToken token) {
    // If the payment fails, nothing has been shown or daubed yet, so the use simply ends.
    if (!TryPay()) {
        co_return;
    }
    auto object = co_await Assets().InstantiateResourceAsync(
        ShotViewPath, &Services().RoomLayoutView->BottomPanelPlaceholder()->Owner(), token);
    token.ThrowIfCancelled();
    // If the prefab or its component is missing, the view stays null and the shots go on without
    // pictures.
    auto view = object ? object->Get<CannonShotView>() : nullptr;
    if (view) {
        Services().RoomEventBus->Publish(Room::CannonShotReadyEvent{&view->OwnTransform()});
    }
    // The flag is reset for each use, so that the first hit of this use is announced again.
    _hasHit = false;
    std::vector<Task<>> shots;
    for (std::size_t i = 0; i < Cards().size(); i++) {
        const int cardId = Cards()[i]->Id();
        // A card can be without a target, for example when it has no scored cells. It is reported
        // and skipped, and the other cards are still shot at.
        if (auto target = std::ranges::find(_targets, cardId, &CardCellData::CardId); target != _targets.end()) {
            shots.push_back(ShootAtAsync(view, i, *target, token));
        } else {
            ErrorHandler::Report(Errors::Bingo::LastChanceCannon::TargetCellNotFoundError,
                                 Text::Format("No matching target cell or card {0}", cardId));
        }
    }
    // Settled holds back a failure of the shots, so that the view can still play its exit. Rethrow
    // passes the failure on afterwards.
    auto outcome = co_await Settled(WhenAll(std::move(shots)));
    if (view) {
        co_await view->PlayExitAsync(token);
    }
    outcome.Rethrow();
}

// The view and the target are taken by value, because a coroutine keeps its own copies of such
// parameters while it is suspended. It therefore doesn't depend on _targets staying unchanged.
Task<> LastChanceCannonController::ShootAtAsync(Handle<CannonShotView> view, std::size_t place, CardCellData target,
                                                CancellationToken token) {
    auto card = Cards()[place];
    auto cell = card->CellsByIndexes().at(target.CellIndex);
    // The player has paid, so the cell is daubed even if the flight can't be shown.
    co_await TryAsync(FlyAsync(view, place, cell, token), Log, token);
    // std::exchange returns the old value, so only the shot that arrives first sees false and
    // publishes the event. Three cards hit in one use give one event.
    if (!std::exchange(_hasHit, true)) {
        Services().RoomEventBus->Publish(Room::LastChanceCannonShotHitEvent{});
    }
    if (view) {
        view->PlayImpact(place);
    }
    Services().Vibration->Vibrate(VibrationRequest::Hard());
    auto animations = card->View()->CardAnimations();
    auto shake = animations->ShakeCardAsync(token);
    auto wave = animations->PlayCellsShockWaveLastChanceCannon(cell->View(), card->View()->CellsViews(), token);
    // An explosion that the same shot set off may have daubed the cell already.
    if (!cell->DaubState().IsDaubed) {
        constexpr auto source = DaubSource::LastChanceCannon;
        // The strategy is looked up for this cell and this source, so another one with a higher
        // priority can take the place of the cannon's own. The shake and the wave are awaited only
        // after the daub has been applied.
        co_await _strategies->GetTopPriority(*cell, source)->ApplyAsync(cell, card, source, token);
    }
    co_await WhenAll(std::move(shake), std::move(wave));
}

Task<> LastChanceCannonController::FlyAsync(Handle<CannonShotView> view, std::size_t place, Ref<ICardCell> cell,
                                            CancellationToken token) const {
    // Returning at once lets ShootAtAsync daub the cell without any delay.
    if (!view) {
        co_return;
    }
    co_await Delay(view->DelayOf(place), token);
    co_await view->FallAsync(place, token);
    Services().Vibration->Vibrate(VibrationRequest::Soft());
    // The position is read after the fall, so the flight aims at where the cell is at that moment.
    // It is converted from the world of the orthographic camera to the view's own coordinates.
    auto target = SpaceUtils::WorldToUILocalPosition(cell->View()->CellTransform()->Position(), view->OwnTransform(),
                                                     _cameras->Orthographic(), _cameras->UI());
    co_await view->FlyAsync(place, target, token);
}

void LastChanceCannonModule::LoadAtBootstrap(ContainerBuilder& builder) {
    PowerUps::Preload(builder, {LastChanceCannonController::Kind.ButtonView, ShotViewPath});
    RoundLastChance::LoadLastChanceActivity<LastChanceCannonModule, LastChanceCannonController, LastChanceCannonService,
                                            ILastChanceCannonService>(builder);
    PowerUps::DaubWith(builder, {DaubSource::LastChanceCannon, DaubStrategyPriority::LastChanceCannon});
    builder.Register<LastChanceCannonTargetCalculator>(Lifetime::Scoped);
    builder.Register<BingoCardsCellScoreDebugBridge>(Lifetime::Scoped);
    // The cheats tab reaches the bridge through its static Current and never resolves it, so the
    // bridge is created here as soon as the scope is built.
    builder.OnBuilt([](Resolver& scope) { (void)scope.Resolve<BingoCardsCellScoreDebugBridge>(); });
    RegisterCheatsTab<CannonCheatsTabHandler>(builder);
}

}  // namespace Kavo::Bingo::LastChanceCannon
