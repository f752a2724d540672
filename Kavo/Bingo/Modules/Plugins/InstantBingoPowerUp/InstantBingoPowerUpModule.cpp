/*
 * Wires the instant bingo power-up into the room and holds its behaviour on the cards. When a
 * cell's effect starts, the round controller hands the effect's task to the pre-bingo awaiter and
 * publishes an event, while PlayEffectAsync shows the parrot on the cell. Separately, the
 * contribution provider tells how many bingos a chain of daubs earns through this modifier.
 */
#include "Kavo/Bingo/Modules/Plugins/InstantBingoPowerUp/InstantBingoPowerUpModule.h"

#include "Engine/Animation/ClipPlayer.h"
#include "Kavo/Core/Utility/SceneObjects.h"

namespace Kavo::Bingo::InstantBingoPowerUp {

void InstantBingoPowerUpRoundController::OnEffectStarted(const BingoCards::IBingoCard& card,
                                                         const Ref<BingoCards::ICardCell>& cell, Task<> end) {
    // The task is added first, because the bingo is won while the event is published, and waits for the tasks that are
    // there by then.
    _preBingo->AddTask(card.Id(), std::move(end));
    RoomEvents().Publish(Room::InstantBingoEvent{cell});
}

Task<> InstantBingoPowerUpRoundController::PlayEffectAsync(Ref<BingoCards::IBingoCard> card,
                                                           Ref<BingoCards::ICardCell> cell, CancellationToken token) {
    auto parrot = co_await Assets().InstantiateResourceAsync(AssetPaths::CellHitView,
                                                             &cell->View()->TileHolder()->Owner(), token);
    token.ThrowIfCancelled();
    ResetLocalTransformation(parrot->OwnTransform());
    parrot->SetActive(true);
    auto view = cell->View();
    // The effect lasts as long as the longer of the two animations, since both must finish.
    co_await WhenAll(parrot->Get<ClipPlayer>()->PlayAsync("Scream", token),
                     card->View()->CardAnimations()->PlayCellsShockWaveBomb(view, card->View()->CellsViews(), token));
}

int InstantBingoModifierBingoContributionProvider::GetBingoCount(int cardId,
                                                                 const std::vector<BingoCards::CardCellData>& daubChain,
                                                                 const BingoCards::BingoCardList& cards) const {
    auto card = std::ranges::find(cards, cardId, [](const auto& each) { return each->Id(); });
    // A card that isn't in the list contributes nothing.
    if (card == cards.end()) {
        return 0;
    }
    const auto& cells = (*card)->CellsByIndexes();
    // A chain can hold cells of several cards, so the card id is compared too. With the links (1,
    // 3), (1, 7) and (2, 3), all with the modifier active, card 1 gets 2 and card 2 gets 1. A link
    // whose index the card doesn't have is skipped.
    return static_cast<int>(std::ranges::count_if(daubChain, [&](const auto& link) {
        auto cell = cells.find(link.CellIndex);
        return link.CardId == cardId && cell != cells.end() &&
               cell->second->IsModifierActive(BingoCards::ModifierType::InstantBingo);
    }));
}

void InstantBingoPowerUpModule::LoadAtBootstrap(ContainerBuilder& builder) {
    // The list repeats the constants of AssetPaths, so a prefab added there is preloaded only if
    // it is added here as well.
    PowerUps::Preload(builder, {AssetPaths::ApplyView, AssetPaths::CellHitView, AssetPaths::Hit, AssetPaths::Feathers});
    Room::StartWithModule<PowerUps::ModifierModuleController<InstantBingoPowerUpRoundController>,
                          Room::ModuleInfo<InstantBingoPowerUpModule>>(builder);
    PowerUps::ApplyPowerUpsBy<InstantBingoPowerUpApplier, Round::PowerUpType::InstantBingo>(builder);
    builder.Register<InstantBingoApplyAnimator>(Lifetime::Scoped);
    builder.Register<InstantBingoModifierBingoContributionProvider>(Lifetime::Scoped)
        .As<BingoCards::IModifierBingoContributionProvider>();
}

}  // namespace Kavo::Bingo::InstantBingoPowerUp
