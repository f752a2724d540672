/*
 * Looks up the shipped rooms in the feature's active configuration and picks one variant of each
 * by the player's segment seed. The lookups share Rooms() and VariantOf(), so a name from
 * GetFileName() leads GetRoundSets() to the same variant as long as configuration and seed stay
 * the same.
 */
#include "Kavo/Features/Room/LocalRoomsResolver.h"

namespace Kavo::Features::Room {

Ref<const LocalRoomsConfig> LocalRoomsResolver::Rooms() const {
    if (auto entry = _configuration->GetActiveEntry(); entry && entry->Data) {
        _lastKnown = entry->Data;
    }
    // Reached without a value only if no active entry with data has been seen since this object
    // was created.
    if (!_lastKnown) {
        throw InvalidOperationError("Nobody has said which rooms are shipped.");
    }
    return _lastKnown;
}

const LocalRoomVariantConfig& LocalRoomsResolver::VariantOf(const LocalRoomConfig& room) const {
    // Spreads the seeds evenly over the variants. If Count were 100, seed 70 among 3 variants
    // would give 210 / 100 = 2, the last one. The multiplication must come first, since 70 / 100
    // is 0 in integers.
    auto index = static_cast<std::size_t>(_seed->Value()) * room.Variants.size() / IUserSegmentSeed::Count;
    return room.Variants.at(index);
}

std::optional<std::string> LocalRoomsResolver::GetFileName(int roomNumber) const {
    auto config = Rooms();
    auto found = std::ranges::find(config->Rooms, roomNumber, &LocalRoomConfig::RoomNumber);
    return found == config->Rooms.end() ? std::nullopt : std::optional(VariantOf(*found).RoomFileName);
}

std::vector<LocalRoundSetConfig> LocalRoomsResolver::GetRoundSets(const std::string& roomFileName) const {
    // This reference keeps the configuration alive while `variant` points into it.
    auto config = Rooms();
    for (const auto& room : config->Rooms) {
        if (const auto& variant = VariantOf(room); variant.RoomFileName == roomFileName) {
            return variant.RoundSets;
        }
    }
    throw ArgumentError("roomFileName", "There is no shipped room " + roomFileName);
}

std::vector<std::string> LocalRoomsResolver::GetLocalRoomFileNames() const {
    auto config = Rooms();
    std::vector<std::string> names;
    for (const auto& room : config->Rooms) {
        if (!room.ShouldLoadRoomConfigFromServer) {
            names.push_back(VariantOf(room).RoomFileName);
        }
    }
    return names;
}

}  // namespace Kavo::Features::Room
