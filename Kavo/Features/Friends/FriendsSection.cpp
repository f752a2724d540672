/*
 * Holds the rows of one list and decides which of its elements are to be seen. ForEachElement()
 * makes that decision for both ApplyInitialVisibility(), which applies it at once, and
 * UpdateAsync(), which animates towards it. Adding or removing rows doesn't refresh what is seen,
 * so UpdateAsync() has to follow.
 */
#include "Kavo/Features/Friends/FriendsSection.h"

namespace Kavo::Features::Friends {

static const ClassLogger Log("FriendsSection");

void FriendsSection::Created() {
    _seeMoreClicked = _parts.SeeMoreButton->Clicked().Subscribe(this, &FriendsSection::OnSeeMore);
    if (_parts.EmptyState) {
        PlaceAfterSeparator(_parts.EmptyState->Owner());
    }
}

void FriendsSection::PlaceAfterSeparator(SceneObject& element) const {
    const auto separator = _parts.Separator->Owner().SiblingIndex();
    // Taking an element away from above the separator moves the separator up by one place.
    element.SetSiblingIndex(element.SiblingIndex() < separator ? separator : separator + 1);
}

void FriendsSection::Remove(const FriendItemView* item) {
    std::erase_if(_parts.Items, [&](const auto& each) { return each.TryGet() == item; });
}

void FriendsSection::AddToTop(const Handle<FriendItemView>& item) {
    _parts.Items.insert(_parts.Items.begin(), item);
    PlaceAfterSeparator(item->Owner());
}

void FriendsSection::Clear() {
    for (const auto& item : std::exchange(_parts.Items, {})) {
        Destroy(&item->Owner());
    }
}

template <class TFunction>
void FriendsSection::ForEachElement(TFunction function) const {
    for (std::size_t i = 0; i < _parts.Items.size(); i++) {
        // With five rows in a collapsed section, rows 0 to 2 are seen, and 3 and 4 are hidden.
        function(*_parts.Items[i], _isEnabled && (_isExpanded || i < VisibleItemCount));
    }
    function(*_parts.SeeMoreButton, HasHiddenItems());
    function(*_parts.Separator, _isEnabled && (_parts.IsSeparatorAlwaysVisible || !_parts.Items.empty()));
    if (_parts.EmptyState) {
        function(*_parts.EmptyState, _isEnabled && _parts.Items.empty());
    }
}

void FriendsSection::ShowLabel() {
    _parts.SeeMoreButton->SetLabel({"Friends", _isExpanded ? "friends.see-less" : "friends.see-more"});
}

void FriendsSection::ApplyInitialVisibility() {
    ShowLabel();
    ForEachElement([](const Component& element, bool isVisible) {
        FriendsLayoutScaleAnimator::Of(element)->SetVisible(isVisible);
    });
}

Task<> FriendsSection::UpdateAsync(CancellationToken token) {
    // A section that shrinks to three rows or is disabled collapses here, so it is still collapsed
    // when it grows again.
    _isExpanded = _isExpanded && HasHiddenItems();
    // Without hidden rows the button is on its way out, and keeps its label until it is gone.
    if (HasHiddenItems()) {
        ShowLabel();
    }
    std::vector<Task<>> changes;
    ForEachElement([&](const Component& element, bool isVisible) {
        changes.push_back(FriendsLayoutScaleAnimator::Of(element)->SetVisibleAsync(isVisible, token));
    });
    return WhenAll(std::move(changes));
}

void FriendsSection::OnSeeMore() {
    _isExpanded = !_isExpanded;
    SeeMoreClicked.Raise();
    Forget(UpdateAsync(_lifetime), Log, _lifetime);
}

}  // namespace Kavo::Features::Friends
