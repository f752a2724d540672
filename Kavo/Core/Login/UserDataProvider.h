#pragma once

#include "Kavo/Core/DataProvider/StoredValue.h"
#include "Kavo/Core/Login/IUserDataProvider.h"

namespace Kavo::Core {

// Remembers on this device who played last.
class UserDataProvider final : public Object, public IUserDataProvider {
public:
    explicit UserDataProvider(const Ref<IDataProviderFactory>& data);

    std::string UserId() const override { return _userId.Get(); }
    std::string SessionId() const override { return _sessionId; }
    std::string UserReferenceId() const override { return _userReferenceId; }
    std::string SessionToken() const override { return _sessionToken; }
    bool IsAccountDeleted() const override { return _isAccountDeleted.Get(); }
    bool SetIsAccountDeleted(bool isDeleted) override;

    // Call this after a login. An empty user or session id leaves the old one.
    void SetUserInfo(const std::string& userId, const std::string& sessionId, std::string userReferenceId,
                     std::string sessionToken);

private:
    StoredValue<std::string> _userId;
    StoredValue<bool> _isAccountDeleted;
    std::string _sessionId;
    std::string _userReferenceId;
    std::string _sessionToken;
};

}  // namespace Kavo::Core
