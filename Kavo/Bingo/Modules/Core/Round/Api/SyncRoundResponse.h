#pragma once

#include "Base/SoundList.h"
#include "Kavo/Bingo/Modules/Core/Round/Api/RoundRequests.h"
#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"

// What the server tells about a running round. Times are Unix milliseconds.
namespace Kavo::Bingo::Round {

enum class SyncRoundResponseRoundStatus : std::int32_t { Active, Ended };
BOOST_DESCRIBE_ENUM(SyncRoundResponseRoundStatus, Active, Ended)

struct BallsDeltaDataModel {
    std::vector<int> Balls;
    int StartIndex = 0;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(BallsDeltaDataModel, (), (Balls, StartIndex))

struct UserProfileAvatarDataModel {
    std::string Id;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(UserProfileAvatarDataModel, (), (Id))

struct UserProfileDataModel {
    SoundValue<std::string> Id;
    SoundValue<std::string> Name;
    SoundValue<UserProfileAvatarDataModel> Avatar;

    static constexpr auto JsonRules = Json::Wire(Json::Member(&UserProfileDataModel::Id, Json::MayBeMissing),
                                                 Json::Member(&UserProfileDataModel::Name, Json::MayBeMissing),
                                                 Json::Member(&UserProfileDataModel::Avatar, Json::OmitDefault));
};
BOOST_DESCRIBE_STRUCT(UserProfileDataModel, (), (Id, Name, Avatar))

// Another player's bingo, whose time may lie ahead. The round ends with its last bingo, so each counts, whatever the
// player's profile is like.
struct WinnerEventDataModel {
    int Place = 0;
    std::int64_t TimestampMs = 0;
    SoundValue<UserProfileDataModel> Profile;

    static constexpr auto JsonRules = Json::Wire(Json::Member(&WinnerEventDataModel::TimestampMs, Json::MayBeMissing),
                                                 Json::Member(&WinnerEventDataModel::Profile, Json::MayBeMissing));
};
BOOST_DESCRIBE_STRUCT(WinnerEventDataModel, (), (Place, TimestampMs, Profile))

struct SyncRoundResponse {
    SyncRoundResponseRoundStatus RoundStatus = SyncRoundResponseRoundStatus::Active;
    int BingosLeft = 0;
    std::optional<BallsDeltaDataModel> BallsDelta;
    // A winner without a place or with an odd time is left out, because he mustn't cost anybody the round.
    std::optional<SoundList<WinnerEventDataModel>> WinnersDelta;
    SyncCursorDataModel Cursor;
    std::int64_t ServerTimeMs = 0;

    static constexpr auto JsonRules = Json::Wire(Json::Member(&SyncRoundResponse::ServerTimeMs, Json::MayBeMissing));
};
BOOST_DESCRIBE_STRUCT(SyncRoundResponse, (), (RoundStatus, BingosLeft, BallsDelta, WinnersDelta, Cursor, ServerTimeMs))

struct BingoResultDataModel {
    int CardId = 0;
    std::int64_t Place = 0;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(BingoResultDataModel, (), (CardId, Place))

struct FinalResultDataModel {
    std::vector<BingoResultDataModel> Bingos;
    std::vector<SkuItemDataModel> Rewards;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(FinalResultDataModel, (), (Bingos, Rewards))

}  // namespace Kavo::Bingo::Round
