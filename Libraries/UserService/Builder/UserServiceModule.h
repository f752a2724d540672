#pragma once

#include "Libraries/Halcy.PersistentStorage/IPersistentStorage.h"
#include "Libraries/SecureStorage/ISecureStorage.h"
#include "Libraries/UserService/IClientInfo.h"
#include "Libraries/UserService/IDeviceInfoProvider.h"
#include "Libraries/UserService/IUserInfoProvider.h"
#include "Libraries/Veltrano.Http/IHttpService.h"
#include "Libraries/Veltrano.IoC/IContainerBuilder.h"

namespace UserService {

using namespace Veltrano::IoC;
using namespace Veltrano::Http;

// What the library needs from the app.
struct UserServiceSettings {
    std::string BaseUrl;
    std::string InstallationTokenStorageKey = "UserService.InstallationToken";
    // Belongs to the library, and is disposed with the container.
    Ref<IHttpService> HttpService;
    Ref<IClientInfo> ClientInfo;
    Ref<IUserInfoProvider> UserInfo;
    Ref<IDeviceInfoProvider> DeviceInfo;
    Ref<SecureStorage::ISecureStorage> SecureStorage;
    Ref<Halcy::PersistentStorage::IPersistentStorage> PersistentStorage;
    Ref<IClock> Clock;
};

// The whole library, except the credentials that a player may link. Each of those has its own module. The app builds
// the container and takes from it IUserServiceFacade, IAuthorizationContextProvider, IAuthorizationFacade,
// AuthorizedHttpServiceDecorator, IRegistrationFacade, IInstallationTokenProvider and ConsentParametersApi.
//
//     Weavel::ContainerBuilder builder;
//     UserServiceModule(settings).Load(builder);
//     GoogleRegistrationModule("my-game").Load(builder);
//     auto container = builder.Build();
//
// All of it is used on the main thread. Disposing the container ends all calls.
class UserServiceModule final : public IModule {
public:
    explicit UserServiceModule(UserServiceSettings settings) : _settings(std::move(settings)) {}
    void Load(IContainerBuilder& builder) override;

private:
    UserServiceSettings _settings;
};

}  // namespace UserService
