#pragma once

#include "Base/SoundList.h"

// What the game and the service that keeps players' friends tell each other.
namespace Kavo::Features::Friends {

struct MakeFriendRequest {
    std::string UserId;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(MakeFriendRequest, (), (UserId))

struct FriendRequestActionRequest {
    std::string UserId;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(FriendRequestActionRequest, (), (UserId))

struct DeclineFriendSuggestionRequest {
    std::string UserId;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DeclineFriendSuggestionRequest, (), (UserId))

struct UserProfileDataModel {
    std::string UserId;
    // The members of FriendsCenterUserProfileDataModel, and whatever else the service knows.
    OrderedMap<std::string, JsonValue> Profile;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(UserProfileDataModel, (), (UserId, Profile))

// A part of a longer list.
struct PageDataModel {
    SoundList<UserProfileDataModel> Content;
    std::optional<std::int32_t> PageOffset;
    std::optional<std::int32_t> PageSize;
    std::optional<std::int64_t> TotalCount;

    static constexpr auto JsonRules = Json::Wire(Json::Member(&PageDataModel::Content, Json::MayBeMissing));
};
BOOST_DESCRIBE_STRUCT(PageDataModel, (), (Content, PageOffset, PageSize, TotalCount))

struct AcceptFriendRequestResponse {
    std::optional<PageDataModel> Friends;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(AcceptFriendRequestResponse, (), (Friends))

// The players who are suggested from now on.
struct FriendSuggestionsResponse {
    SoundList<UserProfileDataModel> SuggestedUsers;

    static constexpr auto JsonRules =
        Json::Wire(Json::Member(&FriendSuggestionsResponse::SuggestedUsers, Json::MayBeMissing));
};
BOOST_DESCRIBE_STRUCT(FriendSuggestionsResponse, (), (SuggestedUsers))

// Each request has a key, by which the service knows a request that it has had already.
class IFriendsCenterApiClient {
public:
    virtual ~IFriendsCenterApiClient() = default;

    virtual Task<> SendFriendRequestAsync(MakeFriendRequest body, std::string idempotencyKey,
                                          CancellationToken token) = 0;
    // Fails with the status 404 if nobody has the id.
    virtual Task<UserProfileDataModel> SearchUserAsync(std::string targetUserId, CancellationToken token) = 0;
    virtual Task<> DeleteFriendAsync(std::string id, std::string idempotencyKey, CancellationToken token) = 0;
    // The service may answer the next three calls with an empty body. The response then names no players.
    virtual Task<FriendSuggestionsResponse> AcceptFriendSuggestionAsync(MakeFriendRequest body,
                                                                        std::string idempotencyKey,
                                                                        CancellationToken token) = 0;
    virtual Task<FriendSuggestionsResponse> DeclineFriendSuggestionAsync(DeclineFriendSuggestionRequest body,
                                                                         std::string idempotencyKey,
                                                                         CancellationToken token) = 0;
    virtual Task<AcceptFriendRequestResponse> AcceptFriendRequestAsync(FriendRequestActionRequest body,
                                                                       std::string idempotencyKey,
                                                                       CancellationToken token) = 0;
    virtual Task<> DeclineFriendRequestAsync(FriendRequestActionRequest body, std::string idempotencyKey,
                                             CancellationToken token) = 0;
    virtual Task<> CancelFriendRequestAsync(FriendRequestActionRequest body, std::string idempotencyKey,
                                            CancellationToken token) = 0;
};

}  // namespace Kavo::Features::Friends
