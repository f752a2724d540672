/*
 * Carries changes of the profile to the server in a PUT request. The service fills an
 * UpdateProfileRequest, the client writes it as JSON, and the answer is read into a
 * UserProfileDataModel. Users depend on the interface only, so that another client can take its
 * place.
 */
#pragma once

#include "Kavo/Core/Network/ApiClientBase.h"

namespace Kavo::Features::UserProfile {

// Members that are empty stay as the server has them.
struct UserProfileUpdateDataModel {
    // Members that are not set don't appear in the JSON at all: with only a name, the entity is
    // {"name":"Bo"}.
    std::optional<std::string> Name;
    std::optional<std::string> AvatarId;
    std::optional<std::string> Country;
    // Tells how AvatarId is to be read, so the two belong together: "7" is an avatar of the game
    // if this is "embedded", and an account if it is "facebook".
    std::optional<std::string> AvatarType;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(UserProfileUpdateDataModel, (), (Name, AvatarId, Country, AvatarType))

struct UpdateProfileRequest {
    std::string Source;
    UserProfileUpdateDataModel Entity;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(UpdateProfileRequest, (), (Source, Entity))

struct UserProfileDataModel {
    std::string Name;
    std::optional<std::string> AvatarId;
    std::optional<std::string> AvatarType;
    std::optional<std::int32_t> RoomNumber;
    std::optional<std::string> Country;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(UserProfileDataModel, (), (Name, AvatarId, AvatarType, RoomNumber, Country))

class IUserProfileApiClient {
public:
    virtual ~IUserProfileApiClient() = default;
    virtual Task<UserProfileDataModel> UpdateProfileAsync(UpdateProfileRequest body, CancellationToken token) = 0;
};

class UserProfileApiClient final : public ApiClientBase, public IUserProfileApiClient {
public:
    UserProfileApiClient(Ref<IHttpClient> http, const Ref<IServerConfig>& server)
        : ApiClientBase(std::move(http), server, "user-profile-service") {}

    Task<UserProfileDataModel> UpdateProfileAsync(UpdateProfileRequest body, CancellationToken token) override {
        // Body and token are taken by value, so the coroutine owns them while it waits for the
        // answer.
        co_return Json::Read<UserProfileDataModel>(
            co_await SendAsync("PUT", "/v2/public/profile", Json::Write(body), std::move(token)));
    }
};

}  // namespace Kavo::Features::UserProfile
