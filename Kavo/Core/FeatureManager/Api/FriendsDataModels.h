/*
 * Gives the JSON layer the shapes of two server states and one configuration. The friends state
 * holds four pages, a page holds a list of users with its position in the whole, and a user may
 * carry a profile. The state of the invitations stands apart, with its own events and offsets.
 * Structs contain one another by value, so one has to be defined before another that holds it.
 * JsonRules says how members behave on the wire, and the Boost.Describe line after a struct lists
 * its members for reflection.
 */
#pragma once

#include "Base/SoundList.h"

namespace Kavo::Core {

struct FriendsCenterUserProfileDataModel {
    std::string Name;
    std::string AvatarId;
    std::string AvatarType;
    int RoomNumber = 0;
    // Has no rule below; as an optional it can already tell a missing country from an empty one.
    std::optional<std::string> Country;
    bool Online = false;

    static constexpr auto JsonRules =
        Json::Wire(Json::Member(&FriendsCenterUserProfileDataModel::Name, Json::MayBeMissing),
                   Json::Member(&FriendsCenterUserProfileDataModel::AvatarId, Json::MayBeMissing),
                   Json::Member(&FriendsCenterUserProfileDataModel::AvatarType, Json::MayBeMissing),
                   Json::Member(&FriendsCenterUserProfileDataModel::RoomNumber, Json::MayBeMissing),
                   Json::Member(&FriendsCenterUserProfileDataModel::Online, Json::MayBeMissing));
};
// Boost.Describe sees just what is listed here: a new field needs its name in this list too,
// besides a rule above if it wants one.
BOOST_DESCRIBE_STRUCT(FriendsCenterUserProfileDataModel, (), (Name, AvatarId, AvatarType, RoomNumber, Country, Online))

struct FriendsCenterUserDataModel {
    std::string UserId;
    // A user can come without a profile, so check this before reading a name or the online flag.
    std::optional<FriendsCenterUserProfileDataModel> Profile;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(FriendsCenterUserDataModel, (), (UserId, Profile))

// A part of a longer list.
struct FriendsCenterUsersPageDataModel {
    SoundList<FriendsCenterUserDataModel> Content;
    int PageOffset = 0;
    int PageSize = 0;
    // 64 bits wide, unlike the offset and the size: storing it in an int could cut it off.
    std::int64_t TotalCount = 0;

    static constexpr auto JsonRules =
        Json::Wire(Json::Member(&FriendsCenterUsersPageDataModel::Content, Json::MayBeMissing),
                   Json::Member(&FriendsCenterUsersPageDataModel::PageOffset, Json::MayBeMissing),
                   Json::Member(&FriendsCenterUsersPageDataModel::PageSize, Json::MayBeMissing),
                   Json::Member(&FriendsCenterUsersPageDataModel::TotalCount, Json::MayBeMissing));
};
BOOST_DESCRIBE_STRUCT(FriendsCenterUsersPageDataModel, (), (Content, PageOffset, PageSize, TotalCount))

// The server's state of "friends_center".
struct FriendsCenterStateDataModel {
    FriendsCenterUsersPageDataModel Friends;
    FriendsCenterUsersPageDataModel Invites;
    FriendsCenterUsersPageDataModel Requests;
    FriendsCenterUsersPageDataModel SuggestedUsers;
    // Stays 0 if nothing is read into it, so a 0 alone doesn't prove that the player may have no
    // friends.
    int MaxFriendsCount = 0;

    static constexpr auto JsonRules =
        Json::Wire(Json::Member(&FriendsCenterStateDataModel::Friends, Json::MayBeMissing),
                   Json::Member(&FriendsCenterStateDataModel::Invites, Json::MayBeMissing),
                   Json::Member(&FriendsCenterStateDataModel::Requests, Json::MayBeMissing),
                   Json::Member(&FriendsCenterStateDataModel::SuggestedUsers, Json::MayBeMissing),
                   Json::Member(&FriendsCenterStateDataModel::MaxFriendsCount, Json::MayBeMissing));
};
BOOST_DESCRIBE_STRUCT(FriendsCenterStateDataModel, (), (Friends, Invites, Requests, SuggestedUsers, MaxFriendsCount))

struct InviteFriendsUserJoinedEventDataModel {
    SoundValue<std::string> Name;
    SoundValue<std::string> AvatarId;

    static constexpr auto JsonRules =
        Json::Wire(Json::Member(&InviteFriendsUserJoinedEventDataModel::Name, Json::MayBeMissing),
                   Json::Member(&InviteFriendsUserJoinedEventDataModel::AvatarId, Json::OmitDefault));
};
BOOST_DESCRIBE_STRUCT(InviteFriendsUserJoinedEventDataModel, (), (Name, AvatarId))

// The server's state of "invite_friends": who came through the player's invitations, a page of them.
struct InviteFriendsStateDataModel {
    // Each friend counts towards a prize.
    CountedList<InviteFriendsUserJoinedEventDataModel> UserJoinedEvents;
    std::int64_t NextOffset = 0;
    // False by default, so an answer that doesn't mention it claims no further page.
    bool HasMore = false;
    // The game's own note: after which offset it had asked for the page.
    std::optional<std::int64_t> AskedOffset;

    static constexpr auto JsonRules =
        Json::Wire(Json::Member(&InviteFriendsStateDataModel::UserJoinedEvents, Json::MayBeMissing),
                   Json::Member(&InviteFriendsStateDataModel::HasMore, Json::MayBeMissing));
};
BOOST_DESCRIBE_STRUCT(InviteFriendsStateDataModel, (), (UserJoinedEvents, NextOffset, HasMore, AskedOffset))

// The configuration of "invite_link".
struct InviteLinkConfigurationDataModel {
    std::string Link;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(InviteLinkConfigurationDataModel, (), (Link))

}  // namespace Kavo::Core
