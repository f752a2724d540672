#pragma once

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Controllers/ViewController.h"
#include "Kavo/Features/Friends/FriendsSection.h"
#include "Kavo/Features/Friends/IFriendsService.h"
#include "Kavo/Features/InviteFriends/IInviteShareService.h"
#include "Kavo/Features/UserProfile/IFacebookProfilePictureLoader.h"

namespace Kavo::Features::Friends {

// The friends page: friends, players who have asked to be, suggestions, and search results. It follows every change
// while it lives, also while another page is shown.
class FriendsPageViewController final : public ViewController<IFriendsPageView>, public IInitializable {
public:
    FriendsPageViewController(Ref<IFriendsService> friends, Ref<InviteFriends::IInviteShareService> inviteShare,
                              Ref<UserProfile::IFacebookProfilePictureLoader> facebookPictures,
                              Ref<IUiAnalyticsTracker> analytics)
        : _friends(std::move(friends)),
          _inviteShare(std::move(inviteShare)),
          _facebookPictures(std::move(facebookPictures)),
          _analytics(std::move(analytics)) {}

    void Initialize() override;
    void Dispose() override;

private:
    using ShowButtons = void (FriendItemView::*)();
    struct Action;

    // Describes one of the page's lists; the search results are none of them.
    struct List {
        const char* Title;
        std::vector<FriendData> FriendsSectionsData::* Players;
        ShowButtons Buttons;
        bool IsTitleAlwaysVisible;
    };
    static const std::array<List, 4> Lists;
    // What the page keeps for each row. A row that has left its section is kept too, as it stays in the scene, without
    // height.
    struct Shown {
        FriendData Data;
        Subscription Clicked;
        bool IsSwipedAway = false;
    };

    void Start(Task<> task);
    void Track(const char* button) const;
    std::array<std::vector<FriendData>, 4> GetPlayers() const;
    void AddSection(FriendsSection::Parts parts);
    FriendsSection& SearchSection() const { return *_sections.at(Lists.size()); }
    Handle<FriendItemView> CreateItem(const FriendData& data);
    void RefreshItem(const Handle<FriendItemView>& item, const FriendData& data);
    void RefreshSearchResults();
    Task<> UpdateSectionsAsync(CancellationToken token);

    void OnFriendsChanged();
    Task<> ApplyChangesAsync(CancellationToken token);
    // Adds the rows that have left the section to `removed`. Returns whether rows have come or gone.
    bool ApplyChangesToSection(std::size_t index, const std::vector<FriendData>& players,
                               std::vector<Handle<FriendItemView>>& removed);

    void OnSearchQueryChanged(const std::string& query);
    void SearchAgain();
    Task<> ApplySearchAsync(std::string playerId, CancellationToken token);
    void OnSearchPanelExpanded();
    void OnSearchPanelCollapsed();

    void OnItemClicked(FriendItemView* item, RowButton button);
    Task<> RunActionAsync(const Action* action, Handle<FriendItemView> item, CancellationToken token);
    Task<> CallService(const Action& action, const std::string& playerId, CancellationToken token);
    void OnInviteClicked();

    Task<> LoadSpritesAsync(Handle<FriendItemView> item, FriendData data, CancellationToken token);
    Task<Ref<const Picture>> LoadAvatarAsync(FriendData data, CancellationToken token);
    Task<Ref<const Picture>> LoadFlagAsync(std::string country, CancellationToken token);

    const Ref<IFriendsService> _friends;
    const Ref<InviteFriends::IInviteShareService> _inviteShare;
    const Ref<UserProfile::IFacebookProfilePictureLoader> _facebookPictures;
    const Ref<IUiAnalyticsTracker> _analytics;
    CancellationSource _lifetime;
    CancellationSource _searching;
    std::map<const FriendItemView*, Shown> _shown;
    bool _isPlayerChanging = false;              // while the lists change because of the player's own tap
    std::vector<Ref<FriendsSection>> _sections;  // in the order of Lists, and then the search results
};

}  // namespace Kavo::Features::Friends
