/*
 * Runs the motion of the purchase popup and fits its panel to what it shows. The construct
 * animator brings in panel and daughter together; on the way out it reports PanelHidden between
 * the end of the panel's animation and the end of the daughter's time. The view itself sets
 * buttons and sizes, and flies stars from the counter to what was bought.
 */
#include "Kavo/Features/Saga/Views/BuySceneItemPopupView.h"

namespace Kavo::Features::Saga {

COMPONENT(DaughterTaskSelectionView);
COMPONENT(BuySceneItemPopupConstructAnimator);
COMPONENT(BuySceneItemPopupView);

static const ClassLogger Log("BuySceneItemPopupConstructAnimator");
static constexpr float AnimationTime = 0.5f;
static constexpr float ButtonsMargin = 60;

Task<> DaughterTaskSelectionView::PlayEnteringAsync(CancellationToken token) {
    // The daughter may still be leaving, so her animator begins anew.
    _animator->Rebind();
    return PlayAsync("Entering", std::move(token));
}

Task<> DaughterTaskSelectionView::PlayExitingAsync(CancellationToken token) {
    _animator->SetTrigger("Exit");
    return PlayAsync("Exiting", std::move(token));
}

Task<> DaughterTaskSelectionView::PlayAsync(std::string state, CancellationToken token) {
    // The animator needn't be in the state yet, so wait for its start first and only then for its
    // end.
    co_await _animator->WaitForState(state, token);
    co_await _animator->WaitForStateEnd(state, token);
}

Task<> BuySceneItemPopupConstructAnimator::PlayConstructAsync(CancellationToken token) {
    return WhenAll(_screenConstruct->PlayConstructAsync(token), _daughterTaskSelectionView->PlayEnteringAsync(token));
}

Task<> BuySceneItemPopupConstructAnimator::PlayDeconstructAsync(CancellationToken token) {
    Forget(_daughterTaskSelectionView->PlayExitingAsync(token), Log, token);
    co_await _screenConstruct->PlayDeconstructAsync(token);
    // A cancelled animation must not report that the panel has gone.
    token.ThrowIfCancelled();
    PanelHidden.Raise();
    co_await Quietly(Delay(_daughterExitWaitSeconds, token));
}

Event<>& BuySceneItemPopupView::PanelHiddenEvent() {
    return Get<BuySceneItemPopupConstructAnimator>()->PanelHidden;
}

void BuySceneItemPopupView::ChangePanelButtons(bool isScenesButtonShown, bool isCompleteAllButtonShown,
                                               bool isCloseShown) {
    _scenesButton->Owner().SetActive(isScenesButtonShown);
    _completeSceneButton->Owner().SetActive(isCompleteAllButtonShown);
    _closeButton->Owner().SetActive(isCloseShown);
}

// Call it once, after the list is filled and ChangePanelButtons() has run, because it reads both
// and shrinks the current sizes. Example: a list of 600 whose rows need 320 leaves 280 unused. If
// both lower buttons are off and a button is 100 high, 100 + 60 is added, and the panel gets lower
// by 440.
void BuySceneItemPopupView::FitPanel(std::size_t rows) {
    auto& list = _itemsList->OwnTransform();
    auto unused = std::max(list.Size().Y - _itemsList->HeightOf(rows), 0.0f);
    list.SetSize({list.Size().X, list.Size().Y - unused});
    if (!_scenesButton->Owner().IsActiveSelf() && !_completeSceneButton->Owner().IsActiveSelf()) {
        unused += _scenesButton->OwnTransform().Size().Y + ButtonsMargin;
    }
    _panel->SetSize({_panel->Size().X, _panel->Size().Y - unused});
}

Task<> BuySceneItemPopupView::UpdateSliderAsync(int total, int purchased, CancellationToken token) {
    // The bar takes the purchased count first, the other way round than this method.
    return _progress->SetProgressAsync(purchased, total, AnimationTime, std::move(token));
}

Task<> BuySceneItemPopupView::SpendStarAsync(Handle<RectTransform> target, CancellationToken token) {
    _starsBalanceWidgetView->PlaySkuReactAnimation();
    const auto star = Instantiate(_spendStarAnimationViewPrefab, &Owner());
    // Removes the star however the flight ends, even by cancellation. The star may be gone
    // already, for example together with the popup, hence the check.
    const Subscription end([star] {
        if (star) {
            Destroy(&star->Owner());
        }
    });
    star->Initialize(_starsBalanceWidgetView->SkuAnchor(), std::move(target));
    co_await star->PlayAnimationAsync(std::move(token));
}

}  // namespace Kavo::Features::Saga
