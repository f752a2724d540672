#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/UI/ScrollView.h"
#include "Kavo/Features/Store/Views/StoreOffersSectionView.h"
#include "Kavo/Features/Store/Views/StoreSingleSectionView.h"

namespace Kavo::Features::Store {

// The store, as a page and as a popup: one list of sections, the offers first. It tells which section is at the top,
// and whether power-ups are in sight.
class StorePopupView : public Component, public virtual IView {
public:
    // Raised when the view becomes active, so that its content begins anew.
    Event<> Shown;
    Event<> CloseClicked;
    Event<bool> PowerUpItemsVisibilityChanged;
    // Raised with the number of the section at the top, counted from 0.
    Event<int> ActiveSectionChanged;

    // Creates the section of offers at the top. Needs ClearOffersSection() first.
    Handle<StoreOffersSectionView> SpawnOffersSection();
    // Removes the section of offers. The list stays where it is scrolled.
    void ClearOffersSection();
    Handle<StoreSingleSectionView> SpawnSingleSection();
    void ClearSingleSections();
    // Call this after the sections have changed. Raises nothing while the view is hidden, because another store may be
    // open then.
    void RefreshPowerUpOffersVisibility();

    void ScrollToSection(int index);
    void ResetScroll();
    // Makes room below the list for the panel of power-ups.
    void SetBottomSpacerExpanded(bool isExpanded);
    void SetMaintenanceOverlayVisible(bool isVisible) { _maintenanceOverlay->SetActive(isVisible); }
    void SetCloseButtonVisible(bool isVisible);

    void OnCreated() override;
    void OnEnabled() override;
    void OnDestroyed() override;

private:
    std::vector<RectTransform*> SectionRoots() const;
    float ScrollableHeight() const;
    // How far the list has to be moved up for `section` to stand at the top.
    float TopAlignedPosition(const RectTransform& section) const;
    bool HasPowerUpCardInView() const;
    int FindActiveSection() const;
    void OnScrolled(Vector2 position);
    void OnCloseClicked() { CloseClicked.Raise(); }
    void UpdatePowerUpOffersVisibility();
    void UpdateActiveSection();
    Task<> KeepScrollAsync(CancellationToken token);
    Task<> ThawActiveSectionAsync(Tween spacer, CancellationToken token);

    double _scrollToSectionDurationSeconds = 0.3;
    Ease _scrollToSectionEase = Ease::OutCubic;
    float _scrollToSectionTopOffsetPixels = 0;
    float _collapsedBottomSpacerHeightPixels = 50;
    double _bottomSpacerDurationSeconds = 0.2;
    float _pageBottomPixels = 190;  // as a page, the store ends above the lobby's tabs
    Handle<RectTransform> _body;
    Handle<Button> _closeButton;
    Handle<ScrollView> _scroll;
    Handle<RectTransform> _sections;  // the list that scrolls
    Template<StoreOffersSectionView> _offersSectionTemplate;
    Template<StoreSingleSectionView> _singleSectionTemplate;
    Handle<LayoutElement> _bottomSpacer;
    Handle<SceneObject> _maintenanceOverlay;

    Handle<StoreOffersSectionView> _offersSection;
    std::vector<Handle<StoreSingleSectionView>> _singleSections;
    std::vector<Handle<StoreCardView>> _powerUpCards;
    float _expandedBottomSpacerHeight = 0;
    bool _isPowerUpOffersVisible = false;
    int _activeSectionIndex = 0;
    bool _isActiveSectionFrozen = false;
    Tween _scrolling;
    Tween _spacing;
    CancellationSource _scrollKeeper;
    std::vector<Subscription> _subscriptions;

    BOOST_DESCRIBE_CLASS(StorePopupView, (Component), (), (),
                         (_scrollToSectionDurationSeconds, _scrollToSectionEase, _scrollToSectionTopOffsetPixels,
                          _collapsedBottomSpacerHeightPixels, _bottomSpacerDurationSeconds, _pageBottomPixels, _body,
                          _closeButton, _scroll, _sections, _offersSectionTemplate, _singleSectionTemplate,
                          _bottomSpacer, _maintenanceOverlay))
};

}  // namespace Kavo::Features::Store
