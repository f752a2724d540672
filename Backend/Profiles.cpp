/*
 * Looks up a profile by player id and lets a player change parts of his own. ProfileOf answers
 * from a fixed table for made-up players; for real ones it starts with the stored record or a
 * guest default, then works out the room and online state afresh. Update reads through ProfileOf,
 * lays the sent fields over the result and writes it back with SetProfile, so a first change also
 * stores the defaults.
 */
#include "Backend/Profiles.h"

// How players look to each other, and the service through which they change that.
namespace Backend {

namespace {

constexpr std::string_view Folder = "user-profile-service";
constexpr std::size_t LongestText = 50;

struct MadeUp {
    const char* Id;
    const char* Name;
    const char* Avatar;
    const char* Country;
    int Room;
};
constexpr MadeUp AllMadeUp[] = {
    {"1111111", "Ines", "4", "PT", 12},        {"2222222", "Jonas Berg", "7", "SE", 3},
    {"3333333", "Mei", "11", "SG", 27},        {"4444444", "Kofi", "2", "GH", 8},
    {"5555555", "Lucia Rossi", "15", "IT", 5}, {"6666666", "Noah", "9", "US", 2},
    {"7777777", "Aisha", "18", "MA", 31},      {"8888888", "Pavel", "13", "CZ", 6},
    {"9999999", "Yuki", "1", "JP", 14},        {"1234567", "Emma Wolf", "6", "DE", 4},
    {"7654321", "Diego", "10", "MX", 9},       {"1212121", "Freya", "16", "NO", 7},
    {"1231231", "Tomas", "3", "AR", 11},       {"3213213", "Zoe", "19", "", 2},
    {"1122334", "Oluwaseun", "12", "NG", 22},
};

// The player's room, read from the progress that UserStateService stores.
std::int32_t RoomOf(const Call& call, const std::string& player) {
    const auto progress = call.Records.Read<JsonValue>("kavo-user-state", player);
    const JsonValue* found = progress ? &*progress : nullptr;
    // Each step goes one object deeper, so "state" is listed twice for a state inside a state. A
    // step that is missing or isn't an object leaves null, which the remaining steps pass on, and
    // the player then counts as being in room 1.
    for (const auto* name : {"partitions", "room", "state", "state", "CurrentRoomNumber"}) {
        const auto* object = found ? found->if_object() : nullptr;
        found = object ? object->if_contains(name) : nullptr;
    }
    return found && found->is_int64() ? static_cast<std::int32_t>(found->get_int64()) : 1;
}

struct Change {
    std::optional<std::string> name;
    std::optional<std::string> avatarId;
    std::optional<std::string> country;
    std::optional<std::string> avatarType;
};
BOOST_DESCRIBE_STRUCT(Change, (), (name, avatarId, country, avatarType))

struct UpdateBody {
    std::string source;
    Change entity;
};
BOOST_DESCRIBE_STRUCT(UpdateBody, (), (source, entity))

Answer Update(const Call& call) {
    const auto change = call.Body<UpdateBody>().entity;
    // Length counts UTF-16 units, so a character that needs a surrogate pair takes two of the 50.
    // An empty name is refused, while the other texts may be empty.
    if (change.name && (change.name->empty() || Text::Utf16Units(*change.name).size() > LongestText)) {
        throw Refusal(400, "invalid_name", "Nobody can be called that.");
    }
    // Friends get them all in one answer, which has its limits.
    for (const auto* text : {&change.avatarId, &change.avatarType, &change.country}) {
        if (*text && Text::Utf16Units(**text).size() > LongestText) {
            throw Refusal(400, "invalid_profile", "That is too long.");
        }
    }
    auto profile = ProfileOf(call, call.Player).value_or(Profile());
    profile.name = change.name.value_or(profile.name);
    profile.avatarId = change.avatarId.value_or(profile.avatarId);
    profile.avatarType = change.avatarType.value_or(profile.avatarType);
    profile.country = change.country ? change.country : profile.country;
    SetProfile(call, call.Player, profile);
    return profile;
}

const Service service({
    {"PUT", "/user-profile-service/v2/public/profile", Access::Player, &Update},
});

}  // namespace

const std::vector<std::string>& MadeUpPlayers() {
    static const auto ids = [] {
        std::vector<std::string> made;
        for (const auto& player : AllMadeUp) {
            made.emplace_back(player.Id);
        }
        return made;
    }();
    return ids;
}

std::optional<Profile> ProfileOf(const Call& call, const std::string& player) {
    const auto* madeUp = std::ranges::find(AllMadeUp, player, &MadeUp::Id);
    if (madeUp != std::end(AllMadeUp)) {
        // The made-up players are online for eight minutes of every twelve, but not all at once.
        const auto minutes = std::chrono::floor<std::chrono::minutes>(call.Now).time_since_epoch().count();
        // Time is cut into four-minute slots, and a player's place in the table shifts his turn:
        // at minute 0 the first is offline, (0 + 0) % 3, and at minute 8 the second, (2 + 1) % 3.
        // Reordering the table changes who is online when.
        return Profile{.name = madeUp->Name,
                       .avatarId = madeUp->Avatar,
                       .roomNumber = madeUp->Room,
                       .country = madeUp->Country,
                       .online = (minutes / 4 + (madeUp - AllMadeUp)) % 3 != 0};
    }
    if (!call.AllPlayers().Exists(player)) {
        return std::nullopt;
    }
    auto profile = call.Records.Read<Profile>(Folder, player).value_or(Profile{.name = "Guest_" + player.substr(0, 8)});
    // The stored copies of these two fields may be out of date, as Update saves the whole profile,
    // so they are overwritten at each read.
    profile.roomNumber = RoomOf(call, player);
    profile.online = call.AllPlayers().IsOnline(player);
    return profile;
}

void SetProfile(const Call& call, const std::string& player, const Profile& profile) {
    call.Records.Write(Folder, player, profile);
}

}  // namespace Backend
