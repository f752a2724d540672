#pragma once

namespace Kavo::Core {

// The server's state of "user_profile": how others see the player.
struct UserProfileStateDataModel {
    std::string Name;
    std::optional<std::string> AvatarId;
    std::optional<std::string> AvatarType;
    int RoomNumber = 0;
    std::optional<std::string> Country;

    static constexpr auto JsonRules =
        Json::Wire(Json::Member(&UserProfileStateDataModel::Name, Json::MayBeMissing),
                   Json::Member(&UserProfileStateDataModel::RoomNumber, Json::MayBeMissing));
};
BOOST_DESCRIBE_STRUCT(UserProfileStateDataModel, (), (Name, AvatarId, AvatarType, RoomNumber, Country))

}  // namespace Kavo::Core
