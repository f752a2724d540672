/*
 * Builds the friends page's list piece by piece for its caller, passes on invite clicks, and runs
 * the search panel that widens over the title. Opening and closing the panel share one tween,
 * _animation, so the later tap replaces what the earlier one started. New rows, separators and
 * buttons all go under _itemsContainer, and their content is left mostly to the caller.
 */
#include "Kavo/Features/Friends/Views/FriendsPageView.h"

#include "Engine/UI/ScrollView.h"
#include "Kavo/Features/Friends/Views/TapCover.h"

namespace Kavo::Features::Friends {

COMPONENT(SearchPanelView);
COMPONENT(EmptyStateView);
COMPONENT(FriendsPageView);

static const ClassLogger Log("SearchPanelView");

void SearchPanelView::OnCreated() {
    Component::OnCreated();
    // Read before anything resizes the bar, since CollapseAsync returns to this width.
    _collapsedWidth = _bar->Size().X;
    _expandedGroup->Alpha = 0;
    _expandedGroup->Owner().SetActive(false);
    _clicks.push_back(_openButton->Clicked.Subscribe(this, &SearchPanelView::OnOpen));
    _clicks.push_back(_closeButton->Clicked.Subscribe(this, &SearchPanelView::OnClose));
}

void SearchPanelView::OnOpen() {
    Forget(ExpandAsync(LifetimeToken()), Log, LifetimeToken());
    Expanded.Raise();
}

void SearchPanelView::OnClose() {
    Forget(CollapseAsync(LifetimeToken()), Log, LifetimeToken());
    Collapsed.Raise();
}

Task<> SearchPanelView::ExpandAsync(CancellationToken token) {
    _openButton->Owner().SetActive(false);
    _expandedGroup->Owner().SetActive(true);
    // Wide enough to cover the page's title, on a tablet too.
    const float width = OwnTransform().Size().X + 1.5f * _bar->AnchoredPosition().X;
    // With a panel 1000 wide and the bar at X -40, the width is 940 and beats the default 770. A
    // panel 600 wide gives 540, so 770 is used.
    co_await PlayAsync(std::max(_expandedWidth, width), 1, token);
    // Stops here if the panel's lifetime ended during the wait, so that its input isn't touched.
    token.ThrowIfCancelled();
    _input->Focus();
}

Task<> SearchPanelView::CollapseAsync(CancellationToken token) {
    _input->Unfocus();
    _input->SetText("");
    co_await PlayAsync(_collapsedWidth, 0, token);
    token.ThrowIfCancelled();
    _expandedGroup->Owner().SetActive(false);
    _openButton->Owner().SetActive(true);
}

Task<> SearchPanelView::PlayAsync(float width, float contentAlpha, CancellationToken token) {
    constexpr double seconds = 0.25;
    constexpr double fadeSeconds = 0.15;
    _animation.Kill();
    auto fade = Tween::Fade(_expandedGroup, contentAlpha, fadeSeconds);
    // Opening delays the fade by 0.25 - 0.15 = 0.1 seconds, so the content appears as the bar
    // reaches its width. Closing fades at once and is done 0.1 seconds before the bar.
    if (contentAlpha > 0) {
        fade.Delay(seconds - fadeSeconds);
    }
    _animation = Sequence()
                     .Append(Tween::Size(_bar, {width, _bar->SizeDelta().Y}, seconds).Eased(Ease::OutCubic))
                     .Join(fade)
                     .LinkTo(this);
    return _animation.DoneQuietly(std::move(token));
}

void FriendsPageView::OnCreated() {
    Component::OnCreated();
    _clicks.push_back(_inviteButton->Clicked.Subscribe(this, &FriendsPageView::OnInvite));
    // Whichever link is tapped in these texts, it counts as an invite click.
    for (const auto& state : {_friendsEmptyState, _suggestionsEmptyState, _searchEmptyState}) {
        _clicks.push_back(
            state->LinkClicked().Subscribe(this, [](FriendsPageView* self, const auto&) { self->OnInvite(); }));
    }
}

Handle<SeparatorTitledView> FriendsPageView::AddSeparator(const char* titleKey) {
    auto separator = Instantiate(_separatorTemplate, _itemsContainer.Get());
    separator->SetTitle({"Friends", titleKey});
    return separator;
}

Handle<FriendItemView> FriendsPageView::AddItem() {
    auto item = Instantiate(_itemTemplate, _itemsContainer.Get());
    // The caller has to call Show once the row is filled.
    item->Hide();
    return item;
}

Handle<SeeMoreButtonView> FriendsPageView::AddSeeMoreButton() {
    return Instantiate(_seeMoreTemplate, _itemsContainer.Get());
}

void FriendsPageView::CoverList() {
    // Covers the viewport and not the container, whose size follows its rows. The container has to
    // sit inside a ScrollView.
    CoverAgainstTaps(*_itemsContainer->FindInParents<ScrollView>(true)->Viewport);
}

}  // namespace Kavo::Features::Friends
