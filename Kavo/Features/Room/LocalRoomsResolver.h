#pragma once

#include "Kavo/Core/Settings/IUserSegmentSeed.h"
#include "Kavo/Features/Room/RoomFeature.h"

namespace Kavo::Features::Room {

// The rooms whose rounds the game ships, each in the variant that this player has. A variant goes by its file's name.
class ILocalRoomsResolver {
public:
    virtual ~ILocalRoomsResolver() = default;
    // Empty for a room whose rounds the server deals.
    virtual std::optional<std::string> GetFileName(int roomNumber) const = 0;
    // Throws ArgumentError for a name that GetFileName doesn't give.
    virtual std::vector<LocalRoundSetConfig> GetRoundSets(const std::string& roomFileName) const = 0;
    // The files of the rooms whose configuration is shipped, too.
    virtual std::vector<std::string> GetLocalRoomFileNames() const = 0;
};

class LocalRoomsResolver final : public Object, public ILocalRoomsResolver {
public:
    LocalRoomsResolver(Ref<RoomFeatureConfiguration> configuration, Ref<IUserSegmentSeed> seed)
        : _configuration(std::move(configuration)), _seed(std::move(seed)) {}

    std::optional<std::string> GetFileName(int roomNumber) const override;
    std::vector<LocalRoundSetConfig> GetRoundSets(const std::string& roomFileName) const override;
    std::vector<std::string> GetLocalRoomFileNames() const override;

private:
    Ref<const LocalRoomsConfig> Rooms() const;
    const LocalRoomVariantConfig& VariantOf(const LocalRoomConfig& room) const;

    Ref<RoomFeatureConfiguration> _configuration;
    Ref<IUserSegmentSeed> _seed;
    // Used if the server's configuration disappears while the game runs.
    mutable Ref<const LocalRoomsConfig> _lastKnown;
};

}  // namespace Kavo::Features::Room
