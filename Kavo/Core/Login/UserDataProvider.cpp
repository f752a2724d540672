/*
 * Keeps the user id and the deletion mark in the device's storage, but the session's values only
 * in memory, so they are gone after a restart. Until a login brings a session id, a random one
 * with a leading "@" takes its place.
 */
#include "Kavo/Core/Login/UserDataProvider.h"

#include "Base/Guid.h"

namespace Kavo::Core {

static constexpr auto Partition = "local/LoginData";

UserDataProvider::UserDataProvider(const Ref<IDataProviderFactory>& data)
    : _userId(data->GetDataProvider(Partition), "lastUserId"),
      _isAccountDeleted(data->GetDataProvider(Partition), "IsAccountDeleted"),
      _sessionId("@" + Guid::New().Digits()) {}

bool UserDataProvider::SetIsAccountDeleted(bool isDeleted) {
    // An unchanged mark counts as success without being written.
    return isDeleted == IsAccountDeleted() || _isAccountDeleted.Set(isDeleted);
}

void UserDataProvider::SetUserInfo(const std::string& userId, const std::string& sessionId, std::string userReferenceId,
                                   std::string sessionToken) {
    if (!userId.empty() && userId != UserId()) {
        _userId.Set(userId);
    }
    if (!sessionId.empty()) {
        _sessionId = sessionId;
    }
    // Unlike the two ids above, these are replaced even by empty values.
    _userReferenceId = std::move(userReferenceId);
    _sessionToken = std::move(sessionToken);
}

}  // namespace Kavo::Core
