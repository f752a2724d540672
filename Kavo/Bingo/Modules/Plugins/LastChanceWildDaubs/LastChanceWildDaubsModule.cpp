/*
 * Lets the player choose an undaubed cell, takes the payment, and daubs the cell after an archer
 * has shot at it. UseAsync sets the order: create the archer, wait for the choice, pay, daub, and
 * let the archer leave. Without an archer only his animations are skipped; choice, payment and
 * daub go on. LoadAtBootstrap registers the controller with its resources, the views to preload,
 * and the daub strategy for the source that DaubAsync uses.
 */
#include "Kavo/Bingo/Modules/Plugins/LastChanceWildDaubs/LastChanceWildDaubsModule.h"

#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpPlugin.h"
#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Core/UI/SpaceUtils.h"

namespace Kavo::Bingo::LastChanceWildDaubs {

using BingoCards::DaubSource;

static const ClassLogger Log("LastChanceWildDaubsController");

static constexpr auto ArcherViewPath = "BingoRoom/Prefabs/RoomPlugins/LastChanceWildDaubs/Archer/TamboTimeArcher";

// With constinit the initialiser must be constant, so Kind is ready before any static that is
// initialised at run time.
constinit const RoundLastChance::LastChanceActivityKind LastChanceWildDaubsController::Kind{
    .Slot = RoundLastChance::RoundLastChanceActivitySlotId::Slot3,
    .FreeUse = SkuId::FreeLastChanceWildDaubs,
    .Type = Room::LastChanceActivationType::Wild,
    .Button = UiButtons::WildDaub,
    .BalanceSource = "Wild",
    .ButtonView = "BingoRoom/Prefabs/RoomPlugins/LastChanceWildDaubs/LastChanceWildDaubsView",
    .PaymentFailed = Errors::Bingo::LastChanceWildDaubs::WildDaubStrategyApplyFailedError,
    .PaymentFailedMessage = "Unable to apply wild daub strategy due to lack of resources"};

Task<> LastChanceWildDaubsController::UseAsync(CancellationToken token) {
    auto object = co_await Assets().InstantiateResourceAsync(
        ArcherViewPath, &Services().RoomLayoutView->BottomPanelPlaceholder()->Owner(), token);
    token.ThrowIfCancelled();
    auto archer = object ? object->Get<ArcherView>() : nullptr;
    if (archer) {
        Services().RoomEventBus->Publish(Room::WildDaubAnimatedViewCreatedEvent{&archer->OwnTransform()});
    }
    auto cell = co_await ChooseCellAsync(token);
    // If TryPay returns false, the chosen cell stays as it is, but the archer still plays his
    // exit.
    if (TryPay()) {
        co_await DaubAsync(archer, cell, token);
    }
    if (archer) {
        co_await archer->PlayExitAsync(token);
    }
}

Task<Ref<BingoCards::ICardCell>> LastChanceWildDaubsController::ChooseCellAsync(CancellationToken token) const {
    // Each click handler holds a share of the choice. The first click completes it, and
    // TryComplete ignores any that follow.
    auto choice = std::make_shared<CompletionSource<Ref<BingoCards::ICardCell>>>();
    std::vector<Subscription> clicks;
    for (const auto& card : Cards()) {
        for (const auto& cell : card->Cells()) {
            // Daubed and predaubed cells are made untappable, so that a use isn't spent on a cell
            // that gains nothing from it.
            cell->View()->SetTappable(!cell->DaubState().IsDaubed && !cell->IsPredaubed());
            clicks.push_back(cell->Clicked().Subscribe(
                [choice](const Ref<BingoCards::ICardCell>& clicked) { choice->TryComplete(clicked); }));
        }
    }
    // However the choice ends, no cell can be tapped afterwards.
    Subscription end([cards = Cards()] {
        for (const auto& card : cards) {
            for (const auto& cell : card->Cells()) {
                // This runs at whatever moment the choice ends, so a cell that has no view by then
                // is passed over.
                if (auto view = cell->View()) {
                    view->SetTappable(false);
                }
            }
        }
    });
    // Awaiting here, instead of handing the task on, keeps clicks and end alive in this coroutine
    // until a cell is chosen or the token is cancelled.
    co_return co_await CancelledBy(choice, token);
}

Task<> LastChanceWildDaubsController::DaubAsync(Handle<ArcherView> archer, Ref<BingoCards::ICardCell> cell,
                                                CancellationToken token) const {
    // The player has paid, so the cell is daubed even if the shot can't be shown.
    co_await TryAsync(ShootAsync(archer, cell, token), Log, token);
    Services().Vibration->Vibrate(VibrationRequest::Hard());
    // The cell gives its card's id, but the strategy needs the card itself. The search relies on
    // the cell belonging to one of Cards(), where ChooseCellAsync takes its cells from.
    auto card = *std::ranges::find(Cards(), cell->CardId(), [](const auto& each) { return each->Id(); });
    auto shake = card->View()->CardAnimations()->ShakeCardAsync(token);
    constexpr auto source = DaubSource::LastChanceWildDaubs;
    co_await _strategies->GetTopPriority(*cell, source)->ApplyAsync(cell, card, source, token);
    // The shake is awaited only after the strategy has been applied, so the daub doesn't wait for
    // the shake to end, yet the archer's exit does.
    co_await std::move(shake);
}

Task<> LastChanceWildDaubsController::ShootAsync(Handle<ArcherView> archer, Ref<BingoCards::ICardCell> cell,
                                                 CancellationToken token) const {
    if (archer) {
        // ArcherView::ShootAsync expects a position local to the archer. The cell's world position
        // is therefore converted by way of the orthographic and the UI camera.
        auto target =
            SpaceUtils::WorldToUILocalPosition(cell->View()->TileTransform()->Position(), archer->OwnTransform(),
                                               _cameras->Orthographic(), _cameras->UI());
        co_await archer->ShootAsync(target, token);
    }
}

void LastChanceWildDaubsModule::LoadAtBootstrap(ContainerBuilder& builder) {
    PowerUps::Preload(builder, {LastChanceWildDaubsController::Kind.ButtonView, ArcherViewPath});
    RoundLastChance::LoadLastChanceActivity<LastChanceWildDaubsModule, LastChanceWildDaubsController,
                                            LastChanceWildDaubsService, ILastChanceWildDaubsService>(builder);
    // The source must be the one that DaubAsync passes to GetTopPriority, or this strategy isn't
    // registered for its daubs.
    PowerUps::DaubWith(builder,
                       {DaubSource::LastChanceWildDaubs, BingoCards::DaubStrategyPriority::LastChanceWildDaubs});
}

}  // namespace Kavo::Bingo::LastChanceWildDaubs
