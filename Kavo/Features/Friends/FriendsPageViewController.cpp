/*
 * Runs the friends page: it fills four lists and a search section with rows, and passes taps on to
 * the friends service. Each row has an entry in _shown, keyed by its view, with its player's data
 * and its click subscription. A tap goes through OnItemClicked() and RunActionAsync() to the
 * service; when that announces a change, ApplyChangesAsync() compares its lists with the rows and
 * animates the difference. A query switches between the lists and the search section. Tasks
 * started here get a token that is cancelled in Dispose().
 */
#include "Kavo/Features/Friends/FriendsPageViewController.h"

#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Features/UserProfile/PlayerLooks.h"

namespace Kavo::Features::Friends {

using namespace UserProfile;

static const ClassLogger Log("FriendsPageViewController");

// The order matters: the same index is used for _sections, for the empty states in Initialize()
// and for SwipedList in OnItemClicked(), where 2 means the friends. Each entry has the title, the
// source of the players, the method that shows a row's buttons, and whether the title stays when
// the list is empty.
const std::array<FriendsPageViewController::List, 4> FriendsPageViewController::Lists{
    {{"friends.section-invitations", &FriendsSectionsData::Invites, &FriendItemView::ShowInviteButtons, false},
     {"friends.section-recommendations", &FriendsSectionsData::Suggestions, &FriendItemView::ShowAddButton, true},
     {"friends.section-friends", &FriendsSectionsData::Friends, &FriendItemView::ShowDotsButton, true},
     {"friends.section-pending", &FriendsSectionsData::Pending, &FriendItemView::ShowPending, false}}};

// What a row's button does, whichever list the row is in.
struct FriendsPageViewController::Action {
    RowButton Button;
    const char* Label;
    // Tracked instead of Label if the tapped row is a search result.
    const char* SearchLabel;
    Task<> (IFriendsService::*Run)(std::string playerId, CancellationToken token);
    // The index of the list out of which the player's row is swiped; empty if it only shrinks.
    std::optional<std::size_t> SwipedList;
};

// Builds the sections from what the service knows already, without animations. Later changes come
// through OnFriendsChanged().
void FriendsPageViewController::Initialize() {
    const auto players = GetPlayers();
    const auto& view = View();
    view->SuggestionsEmptyState()->SetText("friends.empty-recommendations");
    view->FriendsEmptyState()->SetText("friends.empty-friends");
    view->SearchEmptyState()->SetText("friends.search-empty", "");
    // One for each entry of Lists. Invites and pending requests have none, and their titles aren't
    // always visible either.
    const Handle<EmptyStateView> emptyStates[] = {nullptr, view->SuggestionsEmptyState(), view->FriendsEmptyState(),
                                                  nullptr};
    for (std::size_t i = 0; i < Lists.size(); i++) {
        FriendsSection::Parts parts{.Separator = view->AddSeparator(Lists[i].Title),
                                    .EmptyState = emptyStates[i],
                                    .IsSeparatorAlwaysVisible = Lists[i].IsTitleAlwaysVisible};
        for (const auto& player : players[i]) {
            parts.Items.push_back(CreateItem(player));
            (parts.Items.back().Get()->*Lists[i].Buttons)();
        }
        AddSection(std::move(parts));
    }
    // Added after the four lists, so that _sections[i] keeps matching Lists[i].
    AddSection({.Separator = view->AddSeparator("friends.section-search"),
                .EmptyState = view->SearchEmptyState(),
                .IsSeparatorAlwaysVisible = true});
    // Off until there is a query. Set before the loop below, which applies the first visibility.
    SearchSection().SetEnabled(false);
    for (const auto& section : _sections) {
        section->ApplyInitialVisibility();
    }
    view->SearchSpacer()->SetVisible(false);

    using Self = FriendsPageViewController;
    const auto panel = view->SearchPanel();
    AddDisposable(panel->QueryChanged().Subscribe(this, &Self::OnSearchQueryChanged));
    AddDisposable(panel->Expanded.Subscribe(this, &Self::OnSearchPanelExpanded));
    AddDisposable(panel->Collapsed.Subscribe(this, &Self::OnSearchPanelCollapsed));
    AddDisposable(view->InviteClicked().Subscribe(this, &Self::OnInviteClicked));
    AddDisposable(_friends->Changed().Subscribe(this, &Self::OnFriendsChanged));
    AddDisposable(_friends->FoundPlayersForgotten().Subscribe(this, &Self::SearchAgain));
    // Comes after the subscriptions, so that a change it brings about isn't missed.
    _friends->RequestRefresh();
}

void FriendsPageViewController::Dispose() {
    // Cancelled first, so that running tasks are told to stop before the base class cleans up.
    _lifetime.Cancel();
    ViewController::Dispose();
}

void FriendsPageViewController::AddSection(FriendsSection::Parts parts) {
    parts.SeeMoreButton = View()->AddSeeMoreButton();
    const auto section = Make<FriendsSection>(std::move(parts), _lifetime.Token());
    AddDisposable(section->SeeMoreClicked.Subscribe(this, [](auto* self) { self->Track(UiButtons::SeeMore); }));
    _sections.push_back(section);
}

// For event handlers, which can't wait for a task themselves.
void FriendsPageViewController::Start(Task<> task) {
    Forget(std::move(task), Log, _lifetime.Token());
}

void FriendsPageViewController::Track(const char* button) const {
    _analytics->TrackAction(UiScreens::Friends, button);
}

// Returns the players of each list. A player who is in a list twice is returned once.
std::array<std::vector<FriendData>, 4> FriendsPageViewController::GetPlayers() const {
    auto sections = _friends->GetSections();
    std::array<std::vector<FriendData>, 4> players;
    for (std::size_t i = 0; i < Lists.size(); i++) {
        // Made anew for each list, so a player who is in two lists appears in both. For the ids a,
        // b, a in one list, a and b remain, in that order.
        std::set<std::string> ids;
        for (auto& player : sections.*Lists[i].Players) {
            if (ids.insert(player.Id).second) {
                players[i].push_back(std::move(player));
            }
        }
    }
    return players;
}

Handle<FriendItemView> FriendsPageViewController::CreateItem(const FriendData& data) {
    const auto item = View()->AddItem();
    // Has to be there before anything looks the row up with at(). The entry holds the subscription
    // too, so erasing it also ends the handling of clicks.
    _shown[item.Get()] = {data, item->Clicked.Subscribe(this, &FriendsPageViewController::OnItemClicked)};
    item->SetName(data.ShortName());
    item->SetLevel(data.Level);
    item->SetOnline(data.IsOnline);
    // The pictures arrive later. LoadSpritesAsync() calls Show() on the row once loading has
    // ended, well or not.
    Start(LoadSpritesAsync(item, data, _lifetime.Token()));
    return item;
}

void FriendsPageViewController::OnFriendsChanged() {
    Start(ApplyChangesAsync(_lifetime.Token()));
}

// Changes the lists before its first wait; the animations follow.
Task<> FriendsPageViewController::ApplyChangesAsync(CancellationToken token) {
    const auto players = GetPlayers();
    std::vector<Handle<FriendItemView>> removed;
    bool hasMoved = false;
    for (std::size_t i = 0; i < Lists.size(); i++) {
        // With |= each list is brought up to date, even after an earlier one has reported a
        // change; || would skip the rest.
        hasMoved |= ApplyChangesToSection(i, players[i], removed);
    }
    // The flag is set just while the service runs inside CallService(), so it must be read before
    // the first wait. After the player's own tap the list isn't covered.
    if (hasMoved && !_isPlayerChanging) {
        // The player may be about to tap somebody who stands elsewhere now.
        View()->CoverList();
    }
    // Search results aren't in the four lists, but their buttons may have to change with them.
    RefreshSearchResults();
    std::set<const FriendItemView*> swiped;
    std::vector<Task<>> swipes;
    for (const auto& item : removed) {
        item->SetInteractable(false);
        // Reads the mark that RunActionAsync() left and clears it, so that a row is swiped once.
        if (std::exchange(_shown.at(item.Get()).IsSwipedAway, false)) {
            swiped.insert(item.Get());
            swipes.push_back(item->SwipeAwayAsync(token));
        }
    }
    // Rows are swiped out first. Only then do the gaps close and the sections update, all
    // together.
    co_await WhenAll(std::move(swipes));
    std::vector<Task<>> changes{UpdateSectionsAsync(token)};
    for (const auto& item : removed) {
        const auto place = FriendsLayoutScaleAnimator::Of(*item);
        changes.push_back(swiped.contains(item.Get()) ? place->CollapseAsync(token) : place->ShrinkAsync(token));
    }
    co_await WhenAll(std::move(changes));
}

// New players come on top; those who stay keep their places.
bool FriendsPageViewController::ApplyChangesToSection(std::size_t index, const std::vector<FriendData>& players,
                                                      std::vector<Handle<FriendItemView>>& removed) {
    auto& section = *_sections[index];
    // The vector is shared by all four lists, so what this list adds can only be told from the
    // size before.
    const auto removedBefore = removed.size();
    std::set<std::string> kept;
    for (const auto& item : FriendsSection::Items(section.Rows())) {
        const auto& id = _shown.at(item.Get()).Data.Id;
        const auto player = std::ranges::find(players, id, &FriendData::Id);
        if (player != players.end()) {
            kept.insert(id);
            RefreshItem(item, *player);
        } else {
            section.Remove(item.Get());
            removed.push_back(item);
        }
    }
    // Goes backwards because each row is put on top: for new players A and B above C, B is added
    // first and then A, which gives A, B, C.
    for (auto player = players.rbegin(); player != players.rend(); ++player) {
        if (!kept.contains(player->Id)) {
            const auto item = CreateItem(*player);
            (item.Get()->*Lists[index].Buttons)();
            // Hidden before it joins the section, so it doesn't appear at full size ahead of the
            // section's update.
            FriendsLayoutScaleAnimator::Of(*item)->SetVisible(false);
            section.AddToTop(item);
        }
    }
    // True if somebody left or came: with three players and two kept, one is new. This relies on
    // GetPlayers() having removed duplicates, since kept is a set and would otherwise be smaller
    // than the list each time.
    return removed.size() > removedBefore || kept.size() < players.size();
}

void FriendsPageViewController::RefreshItem(const Handle<FriendItemView>& item, const FriendData& data) {
    // Stores the new data and keeps the old for the comparisons below, so that a sync which
    // changes nothing doesn't load the pictures again.
    const auto before = std::exchange(_shown.at(item.Get()).Data, data);
    if (before.Name != data.Name) {
        item->SetName(data.ShortName());
    }
    if (before.Level != data.Level) {
        item->SetLevel(data.Level);
    }
    if (before.IsOnline != data.IsOnline) {
        item->SetOnline(data.IsOnline);
    }
    // The country counts here because LoadSpritesAsync() loads the flag together with the avatar.
    if (before.AvatarId != data.AvatarId || before.AvatarType != data.AvatarType || before.Country != data.Country) {
        Start(LoadSpritesAsync(item, data, _lifetime.Token()));
    }
}

// Gives each search result the buttons that fit: a friend can be removed, a stranger can be asked, and so on.
void FriendsPageViewController::RefreshSearchResults() {
    for (const auto& item : SearchSection().Rows()) {
        // Asked afresh each time, because a tap on the result itself can change the answer.
        switch (_friends->GetState(_shown.at(item.Get()).Data.Id)) {
            case FriendState::Pending:
                item->ShowPending();
                break;
            case FriendState::Friend:
                item->ShowDotsButton();
                break;
            case FriendState::Invited:
                item->ShowInviteButtons();
                break;
            case FriendState::None:
                item->ShowAddButton();
                break;
        }
    }
}

Task<> FriendsPageViewController::UpdateSectionsAsync(CancellationToken token) {
    std::vector<Task<>> updates;
    for (const auto& section : _sections) {
        updates.push_back(section->UpdateAsync(token));
    }
    return WhenAll(std::move(updates));
}

void FriendsPageViewController::OnSearchQueryChanged(const std::string& query) {
    // Puts a new source in place and cancels the old one, so a digit typed during the wait stops
    // the search for the shorter id. The new source is tied to _lifetime, so closing the page
    // cancels it too.
    std::exchange(_searching, CancellationSource(_lifetime.Token())).Cancel();
    Forget(ApplySearchAsync(Text::Trim(query), _searching.Token()), Log, _searching.Token());
}

// Repeats the current query once the service has forgotten the players it found. Without a query
// there are no results to renew.
void FriendsPageViewController::SearchAgain() {
    if (const auto query = View()->SearchPanel()->Query(); !query.empty()) {
        OnSearchQueryChanged(query);
    }
}

// Shows the results for an id, or leaves the search if the id is empty. In the second case there
// is no wait and no request: the results go and the four lists return.
Task<> FriendsPageViewController::ApplySearchAsync(std::string playerId, CancellationToken token) {
    const bool isSearching = !playerId.empty();
    std::vector<FriendData> found;
    if (isSearching) {
        // Waits until the player has stopped typing.
        co_await Delay(0.3, token);
        found = co_await _friends->SearchAsync(playerId, token);
        // Stops an answer that comes late from replacing the results of a newer query.
        token.ThrowIfCancelled();
    }
    View()->CoverList();
    // Must run before Clear(), while Rows() still names the views whose entries have to go.
    for (const auto& item : SearchSection().Rows()) {
        _shown.erase(item.Get());
    }
    SearchSection().Clear();
    if (isSearching) {
        // The typed text is escaped so that tags in it are shown as text and not as formatting.
        View()->SearchEmptyState()->SetText("friends.search-empty", EscapeTags(playerId));
        for (const auto& player : found) {
            SearchSection().AddToTop(CreateItem(player));
        }
        RefreshSearchResults();
    }
    for (const auto& section : _sections) {
        // True for just the search section during a search, and for just the four lists otherwise:
        // a list gives true == false while searching and false == false when not.
        section->SetEnabled(isSearching == (section.get() == &SearchSection()));
    }
    co_await UpdateSectionsAsync(token);
}

void FriendsPageViewController::OnSearchPanelExpanded() {
    Track(UiButtons::Search);
    Start(View()->SearchSpacer()->SetVisibleAsync(true, _lifetime.Token()));
}

void FriendsPageViewController::OnSearchPanelCollapsed() {
    Start(View()->SearchSpacer()->SetVisibleAsync(false, _lifetime.Token()));
}

void FriendsPageViewController::OnInviteClicked() {
    Track(UiButtons::Invite);
    _inviteShare->Share();
}

void FriendsPageViewController::OnItemClicked(FriendItemView* item, RowButton button) {
    using enum RowButton;
    using Service = IFriendsService;
    // Static because RunActionAsync() keeps a pointer to an entry while it waits. The last column
    // is an index into Lists, so it must change with their order. Each button that a row can send
    // needs an entry, as the result of find() is used directly.
    static const Action actions[] = {
        {Accept, UiButtons::AcceptInvitation, UiButtons::AcceptSearch, &Service::AcceptInviteAsync, {}},
        {Reject, UiButtons::RejectInvitation, UiButtons::RejectSearch, &Service::RejectInviteAsync, 0},
        {Add, UiButtons::AddRecommendation, UiButtons::AddSearch, &Service::SendFriendRequestAsync, {}},
        {Delete, UiButtons::DeleteFriend, UiButtons::DeleteSearchFriend, &Service::RemoveFriendAsync, 2},
        {CancelRequest, UiButtons::CancelRequest, UiButtons::CancelSearchRequest, &Service::CancelRequestAsync, 3},
    };
    const auto* action = std::ranges::find(actions, button, &Action::Button);
    const bool isFound = SearchSection().Has(item);
    Track(isFound ? action->SearchLabel : action->Label);
    // The handle is made with the row's Life(), so the task can tell after its wait whether the
    // row still exists.
    Start(RunActionAsync(action, {item, item->Life()}, _lifetime.Token()));
}

// The service changes the lists inside this call.
Task<> FriendsPageViewController::CallService(const Action& action, const std::string& playerId,
                                              CancellationToken token) {
    // Lets ApplyChangesAsync() know that the change comes from the player's own tap.
    _isPlayerChanging = true;
    // Resets the flag when this function returns, even by an exception. That is before the server
    // answers, so changes that arrive during the wait count as somebody else's.
    const Subscription end([this] { _isPlayerChanging = false; });
    return (_friends.get()->*action.Run)(playerId, std::move(token));
}

Task<> FriendsPageViewController::RunActionAsync(const Action* action, Handle<FriendItemView> item,
                                                 CancellationToken token) {
    // A copy, because the call below may change the entry it comes from.
    const auto id = _shown.at(item.Get()).Data.Id;
    // Must be done before the call, since the service changes the lists inside it and
    // ApplyChangesAsync() reads the marks then.
    if (action->SwipedList) {
        // Looks for the player and not for the tapped row, which may be a search result while his
        // row in the list is the one to swipe.
        for (const auto& row : _sections[*action->SwipedList]->Rows()) {
            auto& shown = _shown.at(row.Get());
            shown.IsSwipedAway |= shown.Data.Id == id;
        }
    }
    auto call = CallService(*action, id, token);
    // Prevents a second tap while the service waits for its answer.
    item->SetInteractable(false);
    // Holds a failure back, so that the row can be made tappable again before Rethrow() passes it
    // on.
    const auto answer = co_await Settled(std::move(call));
    // The row is still there if it is a search result, or if the player was listed twice.
    const auto isListed = [&](const auto& section) { return section->Has(item.Get()); };
    // The row may be gone after the wait, so the handle is tested first. After a success, a row
    // that has left all sections stays disabled while it is animated out.
    if (item && (!answer.IsCompleted() || std::ranges::any_of(_sections, isListed))) {
        item->SetInteractable(true);
    }
    answer.Rethrow();
}

// Takes the row's handle and the data by value, because the task runs on after the caller's
// references have ended.
Task<> FriendsPageViewController::LoadSpritesAsync(Handle<FriendItemView> item, FriendData data,
                                                   CancellationToken token) {
    auto loaded = co_await Settled(WhenAll(LoadAvatarAsync(data, token), LoadFlagAsync(data.Country, token)));
    if (!item) {
        co_return;
    }
    // If either load fails, neither picture is set and the row keeps those it has. A null avatar
    // alone doesn't hold back the flag.
    if (loaded.IsCompleted()) {
        const auto& [avatar, flag] = loaded.Value();
        if (avatar) {
            item->SetAvatar(avatar);
        }
        if (flag) {
            item->SetCountry(flag);
        }
    }
    // Comes before Rethrow(), so that a failed load doesn't leave the row hidden.
    item->Show();
    loaded.Rethrow();
}

// Returns null if the row should keep its default avatar, after reporting why. A cancellation and
// a failure to load one of the game's own pictures are passed on as errors.
Task<Ref<const Picture>> FriendsPageViewController::LoadAvatarAsync(FriendData data, CancellationToken token) {
    const auto report = [&](const std::string& problem) {
        ErrorHandler::Report(Errors::Friends::AvatarLoadFailedWarning,
                             "No avatar '" + data.AvatarId + "', keeping the default one: " + problem);
    };
    if (data.AvatarType == UserProfileAvatarIds::FacebookType && !data.AvatarId.empty()) {
        auto picture = co_await Settled(_facebookPictures->LoadAsync(data.AvatarId, FacebookAvatarMask::Circle, token));
        // Comes before the report, so that closing the page isn't reported as a missing avatar.
        token.ThrowIfCancelled();
        if (picture.IsCompleted()) {
            co_return picture.Value();
        }
        report(Describe(picture.Error()));
        co_return nullptr;
    }
    // The server's id is translated first, because IsKnown() and the asset path go by the game's
    // own ids.
    const auto avatarId = UserProfileAvatarIds::ToLocalId(data.AvatarId);
    if (!UserProfileAvatarIds::IsKnown(avatarId)) {
        report("The game doesn't have it.");
        co_return nullptr;
    }
    co_return co_await Assets().LoadAssetAsync<Picture>(UserProfileAssetPaths::Avatar(avatarId), token);
}

Task<Ref<const Picture>> FriendsPageViewController::LoadFlagAsync(std::string country, CancellationToken token) {
    // An unknown country is reported and then treated like an empty one, which gets the default
    // flag without a report.
    if (!country.empty() && !UserProfileCountryIds::IsKnown(country)) {
        ErrorHandler::Report(Errors::Friends::FlagLoadFailedWarning,
                             "No flag for country '" + country + "', using the default one: The game doesn't have it.");
        country.clear();
    }
    return Assets().LoadAssetAsync<Picture>(
        UserProfileAssetPaths::Flag(country.empty() ? UserProfileCountryIds::Default : country), std::move(token));
}

}  // namespace Kavo::Features::Friends
