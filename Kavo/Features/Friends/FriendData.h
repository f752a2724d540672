#pragma once

namespace Kavo::Features::Friends {

// A player as the friends page shows him.
struct FriendData {
    std::string Id;
    std::string Name;
    int Level = 0;
    std::string Country;
    // Of an embedded avatar the server's id, of a Facebook player the user's id there.
    std::string AvatarId;
    bool IsOnline = false;
    std::string AvatarType;

    // Up to the first space.
    std::string ShortName() const { return Name.substr(0, Name.find(' ')); }
};

// What another player is to this one.
enum class FriendState : std::int32_t {
    None,
    Pending,  // was asked by this player
    Friend,
    Invited,  // has asked this player
};
BOOST_DESCRIBE_ENUM(FriendState, None, Pending, Friend, Invited)

// All that the player has to do with others, as it was when he asked.
struct FriendsSectionsData {
    std::vector<FriendData> Invites;
    std::vector<FriendData> Suggestions;
    std::vector<FriendData> Friends;
    std::vector<FriendData> Pending;
};

}  // namespace Kavo::Features::Friends
