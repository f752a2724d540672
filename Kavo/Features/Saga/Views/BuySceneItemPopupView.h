/*
 * Declares the popup for buying things, the daughter beside it, and the animator that moves both.
 * The view takes no decisions: it hands out the events of its buttons, list and star counter, and
 * offers methods to fill and move its parts. Its owner fills the list and chooses the buttons
 * first, then fits the panel, and later asks for the slider and star animations. Through
 * IBuyAllItemsView, the lobby's tutorial gets at the button that completes the island without
 * knowing this class.
 */
#pragma once

#include "Engine/Animation/StateAnimator.h"
#include "Kavo/Core/UI/BaseView.h"
#include "Kavo/Core/UI/Construct/ScreenConstructAnimator.h"
#include "Kavo/Core/UI/Progress/ProgressBarView.h"
#include "Kavo/Features/Lobby/Ftue/LobbyFtueControllers.h"
#include "Kavo/Features/Lobby/Rewards/StarAnimationViews.h"
#include "Kavo/Features/Saga/Views/BuySceneItemListView.h"
#include "Kavo/Features/SkuSystem/Widgets/BalancePanelWidgetView.h"
#include "Kavo/Features/SkuSystem/Widgets/CommonRewardPanelWidgetView.h"

namespace Kavo::Features::Saga {

// The daughter watches what the player chooses.
class DaughterTaskSelectionView : public Component {
public:
    Task<> PlayEnteringAsync(CancellationToken token);
    // Needs PlayEnteringAsync() to start over afterwards, since the exit is triggered on the same
    // animator.
    Task<> PlayExitingAsync(CancellationToken token);

private:
    // Finishes when the animator has entered `state` and reached its end.
    Task<> PlayAsync(std::string state, CancellationToken token);

    Handle<StateAnimator> _animator;

    BOOST_DESCRIBE_CLASS(DaughterTaskSelectionView, (Component), (), (), (_animator))
};

// Shows the panel and the daughter together. When they leave, the panel goes first.
class BuySceneItemPopupConstructAnimator : public BaseConstructAnimator {
public:
    // Raised when the panel has gone. The daughter is still leaving then.
    Event<> PanelHidden;

    // Finishes when both the panel and the daughter have arrived.
    Task<> PlayConstructAsync(CancellationToken token) override;
    // Finishes a fixed time after the panel has gone, whether or not the daughter's own animation
    // is over.
    Task<> PlayDeconstructAsync(CancellationToken token) override;

private:
    Handle<ScreenConstructAnimator> _screenConstruct;
    Handle<DaughterTaskSelectionView> _daughterTaskSelectionView;
    // Counted from the moment when the panel has gone, not from the start of the daughter's exit.
    float _daughterExitWaitSeconds = 0.5f;

    BOOST_DESCRIBE_CLASS(BuySceneItemPopupConstructAnimator, (BaseConstructAnimator), (), (),
                         (_screenConstruct, _daughterTaskSelectionView, _daughterExitWaitSeconds))
};

// The popup where the player spends stars on things for the island.
class BuySceneItemPopupView : public BaseView, public Lobby::IBuyAllItemsView {
public:
    // The events below belong to the child views themselves, so subscribers are called directly by
    // the child, with no forwarding here.
    Event<SagaItemData, BuySceneItemEffectData>& ItemClicked() { return _itemsList->ItemClicked; }
    Event<>& CloseButtonClickedEvent() { return _closeButton->Clicked; }
    Event<>& ScenesButtonClickedEvent() { return _scenesButton->Clicked; }
    Event<>& CompleteScenesButtonClickedEvent() override { return _completeSceneButton->Clicked; }
    Event<>& StarsClicked() { return _starsBalanceWidgetView->Clicked(); }
    // Taken from the animator on the same object, which therefore has to be a
    // BuySceneItemPopupConstructAnimator.
    Event<>& PanelHiddenEvent();

    BuySceneItemListView& Items() { return *_itemsList; }
    void SetCaption(const Localization::Entry& caption) { _caption->Bind(caption); }
    void SetupReward(const std::vector<SkuItemDataModel>& skus) { _chestWithReward->Setup(skus); }
    void ChangePanelButtons(bool isScenesButtonShown, bool isCompleteAllButtonShown, bool isCloseShown);
    // Makes the panel as low as its content: so many rows, and the buttons below them if there are any. It never gets
    // higher than in the template.
    void FitPanel(std::size_t rows);
    // Jumps to the new value, while UpdateSliderAsync() moves there in half a second.
    void UpdateSlider(int total, int purchased) { _progress->SetProgress(purchased, total); }
    Task<> UpdateSliderAsync(int total, int purchased, CancellationToken token);

    // Flies a star from the counter to `target`.
    Task<> SpendStarAsync(Handle<RectTransform> target, CancellationToken token);
    // The same kind of data that a row sends with its click, so paying for the whole island can
    // use the same star effects as paying for one item.
    BuySceneItemEffectData CompleteSceneButtonEffectData() const {
        return {_completeAllA2bTarget, _pointerFtueSceneCompletedCanvasGroup, _a2BReactionCompleteAll};
    }

    // Not part of IBuyAllItemsView, unlike the anchor below: only code that knows this class can
    // point at the first purchase.
    Handle<RectTransform> PointerFtueFirstItemPurchaseAnchor() const { return _pointerFtueFirstItemPurchaseAnchor; }
    Handle<RectTransform> PointerFtueSceneCompletedAnchor() const override { return _pointerFtueSceneCompletedAnchor; }
    Handle<RectTransform> CompleteScenesButtonTransform() const override {
        return &_completeSceneButton->OwnTransform();
    }
    Handle<RectTransform> StarsBalanceWidgetViewTransform() const override {
        return _starsBalanceWidgetView->Transform();
    }

private:
    Handle<RectTransform> _panel;
    Handle<Button> _closeButton;
    Handle<Button> _scenesButton;
    Handle<Button> _completeSceneButton;
    Handle<LocalizedLabel> _caption;
    // Both the start of each star's flight and the source of StarsClicked().
    Handle<SkuSystem::BalancePanelWidgetView> _starsBalanceWidgetView;
    Handle<BuySceneItemListView> _itemsList;
    Handle<ProgressBarView> _progress;
    Handle<SkuSystem::CommonRewardPanelWidgetView> _chestWithReward;
    Handle<RectTransform> _pointerFtueFirstItemPurchaseAnchor;
    Handle<RectTransform> _pointerFtueSceneCompletedAnchor;
    Handle<CanvasGroup> _pointerFtueSceneCompletedCanvasGroup;
    // Copied for each star that flies, and the copy is destroyed after its flight.
    Template<Lobby::SpendStarAnimationView> _spendStarAnimationViewPrefab;
    Handle<RectTransform> _completeAllA2bTarget;
    Handle<A2bReactionAnimatorBase> _a2BReactionCompleteAll;

    // Nothing in this class assigns the handles. The description makes them reachable by name from
    // outside, so a new handle has to be listed here, too.
    BOOST_DESCRIBE_CLASS(BuySceneItemPopupView, (BaseView), (), (),
                         (_panel, _closeButton, _scenesButton, _completeSceneButton, _caption, _starsBalanceWidgetView,
                          _itemsList, _progress, _chestWithReward, _pointerFtueFirstItemPurchaseAnchor,
                          _pointerFtueSceneCompletedAnchor, _pointerFtueSceneCompletedCanvasGroup,
                          _spendStarAnimationViewPrefab, _completeAllA2bTarget, _a2BReactionCompleteAll))
};

}  // namespace Kavo::Features::Saga
