#include "Kavo/Bingo/Modules/Basis/RoundLastChance/TamboTimeHintAnimator.h"

namespace Kavo::Bingo::RoundLastChance {

static const ClassLogger Log("TamboTimeHintAnimator");

static Task<> PlayFiguresAsync(Handle<ITamboTimeHintView> view, CancellationToken token) {
    co_await WhenAll(view->PlayDaughterAnimationAsync(token), view->PlayTamboMenAsync(token));
}

// Keeps the hint until its figures have left.
static Task<> ReleaseAfterAsync([[maybe_unused]] InstanceResource hint, Task<> figures) {
    co_await Quietly(std::move(figures));
}

Task<> TamboTimeHintAnimator::ShowAsync(std::string assetPath, CancellationToken token) {
    auto hint = co_await _assetLoader->InstantiateResourceAsync(
        assetPath, &_roomLayoutView->RoundPopupsPlaceholder()->Owner(), token);
    if (!hint || token.IsCancelled()) {
        co_return;
    }
    auto view = hint->Get<ITamboTimeHintView>();
    auto figures = PlayFiguresAsync(view, token);
    if (!co_await Quietly(view->ShowTamboTimeTextAsync(token)) || token.IsCancelled()) {
        co_return;
    }
    (void)co_await Quietly(Delay(view->TransitionDelaySeconds(), token));
    Forget(ReleaseAfterAsync(std::move(hint), std::move(figures)), Log, token);
}

}  // namespace Kavo::Bingo::RoundLastChance
