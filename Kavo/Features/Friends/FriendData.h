#pragma once

namespace Kavo::Features::Friends {

// A player as the friends page shows him.
struct FriendData {
    std::string Id;
    std::string Name;
    int Level = 0;
    std::string Country;
    // The server's id of an embedded avatar, or the Facebook user's id.
    std::string AvatarId;
    bool IsOnline = false;
    std::string AvatarType;

    // The name up to the first space.
    std::string ShortName() const { return Name.substr(0, Name.find(' ')); }
};

// Whether the player and another one are friends, or who of them has asked the other.
enum class FriendState : std::int32_t {
    None,
    Pending,  // the player has asked the other one
    Friend,
    Invited,  // the other one has asked the player
};
BOOST_DESCRIBE_ENUM(FriendState, None, Pending, Friend, Invited)

// The players in each of the friends page's lists, as they were when GetSections() was called.
struct FriendsSectionsData {
    std::vector<FriendData> Invites;
    std::vector<FriendData> Suggestions;
    std::vector<FriendData> Friends;
    std::vector<FriendData> Pending;
};

}  // namespace Kavo::Features::Friends
