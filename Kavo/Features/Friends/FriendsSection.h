#pragma once

#include "Kavo/Features/Friends/Views/FriendsPageView.h"

namespace Kavo::Features::Friends {

// A part of the friends list: a title, the first few players, and a button that shows them all. It doesn't know whether
// they are friends or have yet to answer.
class FriendsSection final : public Object {
public:
    using Items = std::vector<Handle<FriendItemView>>;
    static constexpr std::size_t VisibleItemCount = 3;

    struct Parts {
        Handle<SeparatorTitledView> Separator;
        // The players' rows, the topmost first.
        FriendsSection::Items Items;
        Handle<SeeMoreButtonView> SeeMoreButton;
        // Shown when there are no players; may be empty.
        Handle<EmptyStateView> EmptyState;
        bool IsSeparatorAlwaysVisible = false;
    };
    // The token is cancelled when the page ends.
    FriendsSection(Parts parts, CancellationToken lifetime)
        : _parts(std::move(parts)), _lifetime(std::move(lifetime)) {}

    Event<> SeeMoreClicked;

    const Items& Rows() const { return _parts.Items; }
    bool Has(const FriendItemView* item) const {
        return std::ranges::any_of(_parts.Items, [&](const auto& each) { return each.TryGet() == item; });
    }
    // Like changes of the rows, this shows only with the next UpdateAsync().
    void SetEnabled(bool isEnabled) { _isEnabled = isEnabled; }
    // Takes the row out of the section, but leaves it in the scene as it is.
    void Remove(const FriendItemView* item);
    void AddToTop(const Handle<FriendItemView>& item);
    // Destroys all rows.
    void Clear();

    void ApplyInitialVisibility();
    Task<> UpdateAsync(CancellationToken token);

    void Created() override;

private:
    bool HasHiddenItems() const { return _isEnabled && _parts.Items.size() > VisibleItemCount; }
    // Calls `function` with each element, and with whether the element is to be seen.
    template <class TFunction>
    void ForEachElement(TFunction function) const;
    void ShowLabel();
    void OnSeeMore();
    void PlaceAfterSeparator(SceneObject& element) const;

    Parts _parts;
    const CancellationToken _lifetime;
    bool _isEnabled = true;
    bool _isExpanded = false;
    Subscription _seeMoreClicked;
};

}  // namespace Kavo::Features::Friends
