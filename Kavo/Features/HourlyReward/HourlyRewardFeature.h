#pragma once

#include "Kavo/Core/FeatureManager/FeatureConfiguration.h"
#include "Kavo/Core/FeatureManager/FeatureState.h"
#include "Kavo/Core/SkuSystem/Dto/SkuCollectionDto.h"
#include "Kavo/Features/Room/IRoomProgressService.h"

// A reward that the player can claim in the lobby again and again: its configuration from the server, and what the game
// remembers of it.
namespace Kavo::Features::HourlyReward {

struct HourlyRewardConfigDto {
    static constexpr int DefaultSecondsInterval = 60;

    int UnlockRoomNumber = 0;
    // The least time from one claim to the next.
    int SecondsInterval = DefaultSecondsInterval;
    SkuCollectionDto Reward;

    static constexpr auto JsonRules =
        Json::Wire(Json::SnakeCase, Json::Member(&HourlyRewardConfigDto::UnlockRoomNumber, Json::MayBeMissing),
                   Json::Member(&HourlyRewardConfigDto::SecondsInterval, Json::MayBeMissing),
                   Json::Member(&HourlyRewardConfigDto::Reward, Json::MayBeMissing));
};
BOOST_DESCRIBE_STRUCT(HourlyRewardConfigDto, (), (UnlockRoomNumber, SecondsInterval, Reward))

class HourlyRewardFeatureConfiguration final : public FeatureConfiguration<HourlyRewardConfigDto> {
public:
    std::string Key() const override { return "hourly_reward"; }
};

struct HourlyRewardStateDto {
    std::optional<UtcTime> LastClaimTime;  // by the device's clock

    static constexpr auto JsonRules = Json::Stored(Json::SnakeCase);
};
BOOST_DESCRIBE_STRUCT(HourlyRewardStateDto, (), (LastClaimTime))

class HourlyRewardFeatureState final : public FeatureState<HourlyRewardStateDto> {
public:
    static constexpr auto Id = "hourly_reward";
    std::string Key() const override { return Id; }

private:
    void Initialize(Ref<HourlyRewardStateDto> data) override {
        SetData(data ? std::move(data) : std::make_shared<HourlyRewardStateDto>());
    }
};

// Whether the player has reached the room that unlocks the feature.
class HourlyRewardFeatureRunChecker final : public Object {
public:
    HourlyRewardFeatureRunChecker(Ref<HourlyRewardFeatureConfiguration> configuration,
                                  Ref<Room::IRoomProgressService> rooms)
        : _configuration(std::move(configuration)), _rooms(std::move(rooms)) {}

    // Raised when CanRun() may have changed.
    Event<>& Changed() { return _changed; }
    bool CanRun() const;

    void Created() override;
    void Dispose() override { _subscriptions.clear(); }

private:
    Ref<HourlyRewardFeatureConfiguration> _configuration;
    Ref<Room::IRoomProgressService> _rooms;
    Event<> _changed;
    std::vector<Subscription> _subscriptions;
};

}  // namespace Kavo::Features::HourlyReward
