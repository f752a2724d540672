#pragma once

#include "Base/Random.h"
#include "Kavo/Bingo/Modules/Basis/Social/PlayerDataModel.h"
#include "Kavo/Bingo/Modules/Core/Round/Api/SyncRoundResponse.h"
#include "Kavo/Features/UserProfile/IUserProfileService.h"

namespace Kavo::Bingo::Social {

// How others see a player. AvatarType is the one of PlayerDataModel.
struct PlayerAppearance {
    std::string AvatarId;
    std::string Country;
    std::string AvatarType;

    bool operator==(const PlayerAppearance&) const = default;
};

// Makes up the other players of the room. A player keeps the same looks as long as the room is open.
class IMockPlayerDataService {
public:
    virtual ~IMockPlayerDataService() = default;
    virtual const PlayerDataModel& MainPlayer() const = 0;
    // The players' ids count from 0 in each call, so the players of two calls share ids and looks.
    virtual std::vector<PlayerDataModel> CreateMockPlayers(int amount) = 0;
    // The avatars are all different, as long as there are enough.
    virtual std::vector<std::string> CreateMockAvatars(int amount) = 0;
    virtual PlayerAppearance GetAppearance(const std::string& playerId) = 0;
    // Returns winners in the order of their places, more of them early in the round than late. Short rounds have none.
    virtual std::vector<Round::WinnerEventDataModel> CreateMockWinners(int count, std::int64_t roundStartTimeServerMs,
                                                                       float roundDurationSeconds) = 0;
};

class MockPlayerDataService final : public Object, public IMockPlayerDataService {
public:
    static constexpr float MinTimeBeforeFirstWinnerSeconds = 25;

    explicit MockPlayerDataService(Ref<Features::UserProfile::IUserProfileService> profile);

    const PlayerDataModel& MainPlayer() const override { return _mainPlayer; }
    std::vector<PlayerDataModel> CreateMockPlayers(int amount) override;
    std::vector<std::string> CreateMockAvatars(int amount) override;
    PlayerAppearance GetAppearance(const std::string& playerId) override;
    std::vector<Round::WinnerEventDataModel> CreateMockWinners(int count, std::int64_t roundStartTimeServerMs,
                                                               float roundDurationSeconds) override;

private:
    Random _random;
    PlayerDataModel _mainPlayer;
    std::unordered_map<std::string, PlayerAppearance> _appearances;
};

}  // namespace Kavo::Bingo::Social
