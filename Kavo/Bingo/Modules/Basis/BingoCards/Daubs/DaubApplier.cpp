/*
 * Shows a daub on a cell in stages. The dauber and a break effect are loaded together, the cell's
 * view takes the dauber, and the dauber stays inactive until the cell's hide animation is over.
 * The effect and the dauber's show animation are left running on their own, so the task ends
 * before they need to.
 */
#include "Kavo/Bingo/Modules/Basis/BingoCards/Daubs/DaubApplier.h"

#include "Kavo/Core/UI/Graphics/ShadowedParticlesView.h"

namespace Kavo::Bingo::BingoCards {

static const ClassLogger Log("DaubApplier");

Task<> DaubApplier::ApplyAsync(Ref<ICardCell> cell, int bingoCount, CancellationToken token) {
    // The dauber and the effect load side by side.
    auto loadingDauber = _assetLoader->InstantiateAsync(_assetPathProvider->RegularDauberView(), nullptr, token);
    auto effect =
        co_await Quietly(_assetLoader->InstantiateResourceAsync(_assetPathProvider->TileBreakView(), nullptr, token));
    // Awaited even when the effect failed to load, so that a dauber which did arrive can be
    // destroyed below.
    auto object = co_await Quietly(std::move(loadingDauber));
    auto dauber = object && *object ? (*object)->Get<IRegularDauberView>() : Handle<IRegularDauberView>();
    // Power-ups also daub cells that have a dauber already. A second one would stay in the middle of the screen.
    if (!effect || !dauber || token.IsCancelled() || !cell->View()->SetRegularDauber(dauber)) {
        if (object) {
            Destroy(*object);
        }
        co_return;
    }
    auto view = cell->View();
    view->SetTappable(false);
    view->HideModifiers();
    auto& dauberObject = **object;
    // Inactive while the tile still hides; otherwise both would be seen at once.
    dauberObject.SetActive(false);
    Forget(PlayTileBreakAsync(std::move(*effect), view, token), Log, token);
    co_await view->CellAnimations()->PlayCellHideAnimationAsync(token);
    (*object)->SetActive(true);
    Forget(dauber->PlayShowAnimationAsync(bingoCount, token), Log, token);
}

Task<> DaubApplier::PlayTileBreakAsync(InstanceResource effect, Handle<ICardCellView> cell, CancellationToken token) {
    if (!effect) {
        co_return;
    }
    // As a child of the cell's object, the effect follows the cell if the cards move.
    effect->SetParent(&cell->CellTransform()->Owner(), Keep::Local);
    effect->OwnTransform().SetPosition(cell->CellTransform()->Position());
    effect->SetActive(true);
    if (auto particles = effect->Get<IShadowedParticlesView>()) {
        co_await particles->PlayAsync(token);
    }
}

}  // namespace Kavo::Bingo::BingoCards
