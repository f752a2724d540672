/*
 * Keeps a scrolling list of sections and reports two things about it: which section is at the top,
 * and whether a card with power-ups is in sight. Each scroll leads to OnScrolled, which works out
 * both and raises an event only on a change. Sections are replaced by clearing and spawning them,
 * after which RefreshPowerUpOffersVisibility has to collect the cards again. While the list
 * scrolls to a section, or the spacer below it changes its height, the active section isn't
 * updated, so passing sections are not reported.
 */
#include "Kavo/Features/Store/Views/StorePopupView.h"

namespace Kavo::Features::Store {

COMPONENT(StorePopupView);

static const ClassLogger Log("StorePopupView");

// How much of a card must be in view for it to count as seen, and to go on counting.
static constexpr float shareToAppear = 0.85f;
// Lower than the share to appear, so that a card resting near one limit doesn't make the panel
// come and go.
static constexpr float shareToStay = 0.7f;
static constexpr float atEnd = 0.001f;

void StorePopupView::OnCreated() {
    Component::OnCreated();
    _subscriptions.push_back(_scroll->Changed.Subscribe(this, &StorePopupView::OnScrolled));
    _subscriptions.push_back(_closeButton->Clicked.Subscribe(this, &StorePopupView::OnCloseClicked));
    // The expanded height is the one the spacer was laid out with, so it must be read before the
    // collapsed height replaces it.
    _expandedBottomSpacerHeight = _bottomSpacer->PreferredHeight;
    _bottomSpacer->PreferredHeight = _collapsedBottomSpacerHeightPixels;
}

void StorePopupView::OnDestroyed() {
    _subscriptions.clear();
    _scrollKeeper.Cancel();
    Component::OnDestroyed();
}

void StorePopupView::OnEnabled() {
    Component::OnEnabled();
    // Raised before the cards are gathered, so that cards its subscribers create are animated too.
    Shown.RaiseReporting();
    // Makes as many cards as can be seen at once grow in, one after the other.
    auto cards = _sections->Owner().AllInChildren<StoreCardView>();
    cards.resize(std::min<std::size_t>(cards.size(), 12));
    double delay = 0;
    for (const auto& card : cards) {
        Tween::Scale(card, 1, 0.3).From(0.7f).Delay(delay += 0.04).Eased(Ease::OutBack);
    }
}

void StorePopupView::SetCloseButtonVisible(bool isVisible) {
    _closeButton->Owner().SetActive(isVisible);
    _body->SetOffsetMin({0, isVisible ? 0 : _pageBottomPixels});
}

Handle<StoreOffersSectionView> StorePopupView::SpawnOffersSection() {
    _offersSection = Instantiate(_offersSectionTemplate, &_sections->Owner());
    _offersSection->Owner().SetSiblingIndex(0);
    return _offersSection;
}

void StorePopupView::ClearOffersSection() {
    if (_offersSection) {
        Destroy(&_offersSection->Owner());
    }
    _offersSection = nullptr;
    _powerUpCards.clear();
    _activeSectionIndex = 0;
    // Stops a restore that is still waiting, so that of several clears in a row only the last one
    // moves the list.
    std::exchange(_scrollKeeper, CancellationSource(LifetimeToken())).Cancel();
    Forget(KeepScrollAsync(_scrollKeeper.Token()), Log, _scrollKeeper.Token());
}

// Waits until the sections were replaced, and puts the list back to where it was scrolled.
Task<> StorePopupView::KeepScrollAsync(CancellationToken token) {
    // Measured before the first wait, while the list still has its old position.
    const float height = ScrollableHeight();
    const bool wasAtEnd = height > 0 && _scroll->NormalizedPosition().Y <= atEnd;
    const float y = _sections->AnchoredPosition().Y;
    for (int i = 0; i < 3; i++) {
        co_await NextFrame(token);
    }
    RebuildLayout(*_sections);
    _scroll->StopMovement();
    // A list that stood at its end goes to the new end, others return to the same offset. With a
    // viewport of 1200, content that shrinks from 2000 to 1700 moves the end from 800 to 500.
    _sections->SetAnchoredPosition(
        {_sections->AnchoredPosition().X, wasAtEnd ? std::max(ScrollableHeight(), 0.0f) : y});
}

Handle<StoreSingleSectionView> StorePopupView::SpawnSingleSection() {
    const auto& section = _singleSections.emplace_back(Instantiate(_singleSectionTemplate, &_sections->Owner()));
    // Each new section joins the end of the list, so the spacer has to be moved again to remain
    // the room below it.
    _bottomSpacer->Owner().MoveToTop();
    return section;
}

void StorePopupView::ClearSingleSections() {
    for (const auto& section : std::exchange(_singleSections, {})) {
        Destroy(&section->Owner());
    }
    _activeSectionIndex = 0;
    _powerUpCards.clear();
}

void StorePopupView::RefreshPowerUpOffersVisibility() {
    // The cards' corners are measured below, so the layout has to be up to date first.
    RebuildLayout(*_sections);
    _powerUpCards.clear();
    for (const auto& section : _singleSections) {
        std::ranges::copy_if(section->Owner().AllInChildren<StoreCardView>(true), std::back_inserter(_powerUpCards),
                             [](const auto& card) { return card->HasPowerUps(); });
    }
    UpdatePowerUpOffersVisibility();
}

// While the view is hidden, the remembered state stays as it is too, so a change is still noticed
// at the first update after it is active again.
void StorePopupView::UpdatePowerUpOffersVisibility() {
    if (!Owner().IsActiveInHierarchy()) {
        return;
    }
    const bool isVisible = HasPowerUpCardInView();
    if (std::exchange(_isPowerUpOffersVisible, isVisible) != isVisible) {
        PowerUpItemsVisibilityChanged.Raise(isVisible);
    }
}

// Compares the part of a card's area inside the viewport with the share needed. A card of 200 by
// 300 with 240 of its height in view shows 48000 of 60000, or 0.8: enough to stay, not enough to
// appear.
bool StorePopupView::HasPowerUpCardInView() const {
    const auto view = _scroll->Viewport->Rect();
    const auto toView = _scroll->Viewport->WorldToLocal();
    const float threshold = _isPowerUpOffersVisible ? shareToStay : shareToAppear;
    return std::ranges::any_of(_powerUpCards, [&](const auto& card) {
        if (!card || !card->Owner().IsActiveInHierarchy()) {
            return false;
        }
        const auto corners = card->OwnTransform().WorldCorners();
        const auto min = toView.Point(corners[0]).Xy();
        const auto max = toView.Point(corners[2]).Xy();
        // Length of the overlap on one axis, 0 if there is none. From 100 to 400 in a view that
        // starts at 200 and is 500 long, it is 400 - 200 = 200.
        const auto seen = [](float from, float to, float viewFrom, float viewLength) {
            return std::max(std::min(to, viewFrom + viewLength) - std::max(from, viewFrom), 0.0f);
        };
        const float area = (max.X - min.X) * (max.Y - min.Y);
        // Without the check for an area, a card of no size would pass, as 0 >= 0.
        return area > 0 &&
               seen(min.X, max.X, view.X, view.Width) * seen(min.Y, max.Y, view.Y, view.Height) >= threshold * area;
    });
}

// The order here defines the section numbers: the offers are 0 if they exist, and the single
// sections follow. ScrollToSection and FindActiveSection both rely on it.
std::vector<RectTransform*> StorePopupView::SectionRoots() const {
    std::vector<RectTransform*> roots;
    if (_offersSection) {
        roots.push_back(&_offersSection->OwnTransform());
    }
    for (const auto& section : _singleSections) {
        roots.push_back(&section->OwnTransform());
    }
    return roots;
}

float StorePopupView::ScrollableHeight() const {
    return _sections->Size().Y - _scroll->Viewport->Size().Y;
}

// Distance from the top of the content to the top of the section, less the offset, kept within
// what can be scrolled. A section 900 down in a list that scrolls by 800 gives 800, so it stops
// below the top.
float StorePopupView::TopAlignedPosition(const RectTransform& section) const {
    const auto content = _sections->Rect();
    const float top = _sections->ToLocal(section.WorldCorners()[1]).Y;
    return std::clamp(content.Y + content.Height - top - _scrollToSectionTopOffsetPixels, 0.0f,
                      std::max(ScrollableHeight(), 0.0f));
}

void StorePopupView::ScrollToSection(int index) {
    const auto roots = SectionRoots();
    if (index < 0 || index >= static_cast<int>(roots.size())) {
        return;
    }
    _scroll->StopMovement();
    _scrolling.Kill();
    const auto from = _sections->AnchoredPosition();
    // The target is worked out anew at each step, because the layout may change on the way. The
    // section may also be destroyed meanwhile, and then the list stays put.
    const auto move = [this, from, section = Handle(roots[static_cast<std::size_t>(index)])](float part) {
        if (section) {
            _sections->SetAnchoredPosition({from.X, from.Y + (TopAlignedPosition(*section) - from.Y) * part});
        }
    };
    // When cards with power-ups come into sight, so does the panel that counts them, which makes room below the list.
    // Without that room the section may not reach the top, so the list follows until the room is there.
    const auto follow = [this, move](float) {
        if (_isActiveSectionFrozen) {
            move(1);
        }
    };
    // The second part outlasts the spacer's change by 0.1 seconds. Until it ends _scrolling is
    // alive, which also holds back UpdateActiveSection.
    _scrolling = Sequence()
                     .Append(Tween::Value(0, 1, _scrollToSectionDurationSeconds, move).Eased(_scrollToSectionEase))
                     .Append(Tween::Value(0, 1, _bottomSpacerDurationSeconds + 0.1, follow))
                     .LinkTo(this);
}

// Everything that could still move the list is stopped before it goes to the top. The power-up
// state is reset without an event, whereas section 0 is raised even if it was active already.
void StorePopupView::ResetScroll() {
    _scrollKeeper.Cancel();
    _scrolling.Kill();
    RebuildLayout(*_sections);
    _scroll->StopMovement();
    _scroll->SetNormalizedPosition({0, 1});
    _activeSectionIndex = 0;
    _isPowerUpOffersVisible = false;
    ActiveSectionChanged.Raise(0);
}

void StorePopupView::SetBottomSpacerExpanded(bool isExpanded) {
    _spacing.Kill();
    _isActiveSectionFrozen = true;
    _spacing = Tween::PreferredHeight(_bottomSpacer,
                                      isExpanded ? _expandedBottomSpacerHeight : _collapsedBottomSpacerHeightPixels,
                                      _bottomSpacerDurationSeconds)
                   .Eased(Ease::OutCubic);
    // The tween is handed over so that the task can tell later whether it is still the current
    // one.
    Forget(ThawActiveSectionAsync(_spacing, LifetimeToken()), Log, LifetimeToken());
}

// Waits until the list has settled. If the room below it has changed again meanwhile, the later call does this.
Task<> StorePopupView::ThawActiveSectionAsync(Tween spacer, CancellationToken token) {
    co_await spacer.Done(token);
    co_await NextFrame(token);
    co_await NextFrame(token);
    if (spacer == _spacing) {
        _isActiveSectionFrozen = false;
    }
}

void StorePopupView::OnScrolled(Vector2) {
    UpdatePowerUpOffersVisibility();
    UpdateActiveSection();
}

void StorePopupView::UpdateActiveSection() {
    if (_scrolling.IsAlive() || _isActiveSectionFrozen) {
        return;
    }
    const int section = FindActiveSection();
    if (std::exchange(_activeSectionIndex, section) != section) {
        ActiveSectionChanged.Raise(section);
    }
}

int StorePopupView::FindActiveSection() const {
    const auto roots = SectionRoots();
    if (roots.empty()) {
        return 0;
    }
    // At the end the last section counts as active, even if it is too short to reach the top.
    if (_scroll->NormalizedPosition().Y <= atEnd) {
        return static_cast<int>(roots.size()) - 1;
    }
    const auto view = _scroll->Viewport->Rect();
    const auto toView = _scroll->Viewport->WorldToLocal();
    // Y grows upwards. The extra 1 lets a section count that stopped just short of its place: with
    // the top of the view at 600 and no offset the line is 599, so a section at 599.5 is active.
    const float line = view.Y + view.Height - _scrollToSectionTopOffsetPixels - 1;
    // Searched from the bottom, so the lowest section that has reached the line wins. If none has,
    // it is the first.
    for (std::size_t i = roots.size() - 1; i > 0; i--) {
        if (toView.Point(roots[i]->WorldCorners()[1]).Y >= line) {
            return static_cast<int>(i);
        }
    }
    return 0;
}

}  // namespace Kavo::Features::Store
