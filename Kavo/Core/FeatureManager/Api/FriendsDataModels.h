#pragma once

namespace Kavo::Core {

struct FriendsCenterUserProfileDataModel {
    std::string Name;
    std::string AvatarId;
    std::string AvatarType;
    int RoomNumber = 0;
    std::optional<std::string> Country;
    bool Online = false;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(FriendsCenterUserProfileDataModel, (), (Name, AvatarId, AvatarType, RoomNumber, Country, Online))

struct FriendsCenterUserDataModel {
    std::string UserId;
    FriendsCenterUserProfileDataModel Profile;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(FriendsCenterUserDataModel, (), (UserId, Profile))

// A part of a longer list.
struct FriendsCenterUsersPageDataModel {
    std::vector<FriendsCenterUserDataModel> Content;
    int PageOffset = 0;
    int PageSize = 0;
    std::int64_t TotalCount = 0;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(FriendsCenterUsersPageDataModel, (), (Content, PageOffset, PageSize, TotalCount))

// The server's state of "friends_center".
struct FriendsCenterStateDataModel {
    FriendsCenterUsersPageDataModel Friends;
    FriendsCenterUsersPageDataModel Invites;
    FriendsCenterUsersPageDataModel Requests;
    FriendsCenterUsersPageDataModel SuggestedUsers;
    int MaxFriendsCount = 0;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(FriendsCenterStateDataModel, (), (Friends, Invites, Requests, SuggestedUsers, MaxFriendsCount))

struct InviteFriendsUserJoinedEventDataModel {
    std::string Name;
    std::string AvatarId;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(InviteFriendsUserJoinedEventDataModel, (), (Name, AvatarId))

// The server's state of "invite_friends": who came through the player's invitations, a page of them.
struct InviteFriendsStateDataModel {
    std::vector<InviteFriendsUserJoinedEventDataModel> UserJoinedEvents;
    std::int64_t NextOffset = 0;
    bool HasMore = false;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(InviteFriendsStateDataModel, (), (UserJoinedEvents, NextOffset, HasMore))

// The configuration of "invite_link".
struct InviteLinkConfigurationDataModel {
    std::string Link;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(InviteLinkConfigurationDataModel, (), (Link))

}  // namespace Kavo::Core
