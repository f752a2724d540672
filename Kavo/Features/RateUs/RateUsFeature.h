#pragma once

#include "Kavo/Core/FeatureManager/FeatureConfiguration.h"
#include "Kavo/Core/FeatureManager/FeatureState.h"

namespace Kavo::Features::RateUs {

struct RateUsConfigDto {
    bool IsEnabled = true;
    // This many stars or more lead to the store's review; players who give fewer are asked why.
    std::int32_t RatingThreshold = 4;
    std::int32_t DismissCooldownSeconds = 7 * 24 * 60 * 60;
    std::int32_t FirstShowRoom = 10;
    // Each time the player dismisses the prompt, it waits for this many more rooms.
    std::int32_t RepeatEveryRooms = 20;

    static constexpr auto JsonRules = Json::Wire(
        Json::SnakeCase, Json::Member(&RateUsConfigDto::IsEnabled, Json::Name("enabled"), Json::MayBeMissing),
        Json::Member(&RateUsConfigDto::RatingThreshold, Json::MayBeMissing),
        Json::Member(&RateUsConfigDto::DismissCooldownSeconds, Json::MayBeMissing),
        Json::Member(&RateUsConfigDto::FirstShowRoom, Json::MayBeMissing),
        Json::Member(&RateUsConfigDto::RepeatEveryRooms, Json::MayBeMissing));
};
BOOST_DESCRIBE_STRUCT(RateUsConfigDto, (),
                      (IsEnabled, RatingThreshold, DismissCooldownSeconds, FirstShowRoom, RepeatEveryRooms))

class RateUsFeatureConfiguration final : public FeatureConfiguration<RateUsConfigDto> {
public:
    std::string Key() const override { return "rate_us"; }
};

struct RateUsStateDto {
    // A player who has rated the game is never asked again.
    bool HasRated = false;
    std::optional<UtcTime> LastDismissUtc;
    // Empty before the first dismissal.
    std::optional<std::int32_t> NextEligibleRoom;

    static constexpr auto JsonRules = Json::Stored(Json::SnakeCase);
};
BOOST_DESCRIBE_STRUCT(RateUsStateDto, (), (HasRated, LastDismissUtc, NextEligibleRoom))

class RateUsFeatureState final : public FeatureState<RateUsStateDto> {
public:
    std::string Key() const override { return "rate_us"; }

private:
    void Initialize(Ref<RateUsStateDto> data) override {
        SetData(data ? std::move(data) : std::make_shared<RateUsStateDto>());
    }
};

}  // namespace Kavo::Features::RateUs
