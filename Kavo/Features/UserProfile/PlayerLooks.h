#pragma once

// What players may look like, for all who show them.
namespace Kavo::Features::UserProfile {

// The game knows its own avatars as "Avatar7", the server as "7".
namespace UserProfileAvatarIds {
inline constexpr auto EmbeddedType = "embedded";
// The type of an avatar that is the picture of a Facebook account. Its id is then the user's id there.
inline constexpr auto FacebookType = "facebook";
inline constexpr std::string_view Prefix = "Avatar";

inline constexpr auto Default = "Avatar1";
// For players whose avatar this version doesn't know.
inline constexpr auto Unknown = "Unknown";
// The cell among the avatars that connects a Facebook account.
inline constexpr auto FacebookConnectPlaceholder = "AvatarFacebook";
const std::vector<std::string>& All();
bool IsKnown(const std::string& localId);

inline std::string ToServerId(const std::string& localId) {
    return localId.substr(std::min(Prefix.size(), localId.size()));
}
inline std::string ToLocalId(const std::string& serverId) {
    return std::string(Prefix) + serverId;
}
}  // namespace UserProfileAvatarIds

// Countries by their two letters.
namespace UserProfileCountryIds {
// The game's own flag, for players who have chosen none.
inline constexpr auto Default = "tambo";
// The default comes first.
const std::vector<std::string>& All();
bool IsKnown(const std::string& id);
}  // namespace UserProfileCountryIds

namespace UserProfileAssetPaths {
std::string Avatar(const std::string& localId);
std::string Flag(const std::string& countryId);
}  // namespace UserProfileAssetPaths

}  // namespace Kavo::Features::UserProfile
