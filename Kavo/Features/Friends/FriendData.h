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

// How another player stands to this one.
enum class FriendState : std::int32_t {
    None,
    Pending,  // this player has asked him
    Friend,
    Invited,  // he has asked this player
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
