#include "Libraries/UserService/Builder/UserServiceModule.h"

#include "Libraries/UserService/AuthorizationFacade.h"
#include "Libraries/UserService/AuthorizedHttpServiceDecorator.h"
#include "Libraries/UserService/Builder/RegistrationModules.h"
#include "Libraries/UserService/DeviceGuidProvider.h"
#include "Libraries/UserService/InstallationTokenProvider.h"
#include "Libraries/UserService/Login/TrackLogin.h"
#include "Libraries/UserService/Login/UserConsentManager.h"
#include "Libraries/UserService/RegistrationFacade.h"
#include "Libraries/UserService/UserServiceFacade.h"

namespace UserService {

namespace {

// Makes a T from these services.
template <class T, class... TServices>
Ref<T> Wire(IContainer& container) {
    return Make<T>(container.Resolve<TServices>()...);
}

// Makes the client of a service. It sends through a THttpService.
template <class T, class THttpService>
Ref<T> WireClient(IContainer& container) {
    return Make<T>(container.Resolve<LoginSettings>()->BaseUrl, container.Resolve<THttpService>());
}

template <class TInterface, class T>
Ref<TInterface> As(IContainer& container) {
    return container.Resolve<T>();
}

// Registers an object that the app owns, so the container doesn't dispose it.
template <class T>
void Lend(IContainerBuilder& builder, Ref<T> service) {
    builder.Register<T>([service](IContainer&) { return service; }, Lifetime::Transient);
}

}  // namespace

void UserServiceModule::Load(IContainerBuilder& builder) {
    builder.Register<LoginSettings>(std::make_shared<LoginSettings>(_settings.BaseUrl));
    builder.Register<IHttpService>(_settings.HttpService);
    Lend(builder, _settings.ClientInfo);
    Lend(builder, _settings.UserInfo);
    Lend(builder, _settings.DeviceInfo);
    Lend(builder, _settings.SecureStorage);
    Lend(builder, _settings.PersistentStorage);
    Lend(builder, _settings.Clock);

    // Keeps the session
    builder.Register<FacebookFallbackContextProvider>(
        &Wire<FacebookFallbackContextProvider, IPersistentStorage, IClock>);
    builder.Register<AuthorizationContextProvider>(&Wire<AuthorizationContextProvider, ISecureStorage,
                                                         IPersistentStorage, FacebookFallbackContextProvider, IClock>);
    builder.Register<IAuthorizationContextProvider>(&As<IAuthorizationContextProvider, AuthorizationContextProvider>);
    builder.Register<DeviceGuidProvider>(&Wire<DeviceGuidProvider, IPersistentStorage>);
    builder.Register<IInstallationTokenProvider>([key = _settings.InstallationTokenStorageKey](IContainer& container) {
        return Make<InstallationTokenProvider>(key, container.Resolve<ISecureStorage>());
    });

    // Begins and renews sessions
    builder.Register<LoginServiceApi>([](IContainer& container) {
        return Make<LoginServiceApi>(container.Resolve<LoginSettings>()->BaseUrl, container.Resolve<IHttpService>(),
                                     container.Resolve<IClock>());
    });
    builder.Register<ConsentServiceApi>(&WireClient<ConsentServiceApi, IHttpService>);
    builder.Register<IUserConsentManager>(&Wire<UserConsentManager, ConsentServiceApi, IUserInfoProvider>);
    builder.Register<SessionRequester>(
        &Wire<SessionRequester, LoginServiceApi, IUserConsentManager, IClientInfo, IClock>);
    builder.Register<RefreshLastSessionStrategy>(
        &Wire<RefreshLastSessionStrategy, SessionRequester, AuthorizationContextProvider, IInstallationTokenProvider,
              IClock>);
    builder.Register<IRegistrationFacade>([](IContainer&) { return Make<RegistrationFacade>(); });
    builder.Register<LoginOverRegistrationStrategy>(
        &Wire<LoginOverRegistrationStrategy, IRegistrationFacade, SessionRequester, AuthorizationContextProvider>);

    // Sends requests with the session
    builder.Register<IAuthorizationFacade>(
        &Wire<AuthorizationFacade, AuthorizationContextProvider, RefreshLastSessionStrategy>);
    builder.Register<AuthorizedHttpServiceDecorator>(
        &Wire<AuthorizedHttpServiceDecorator, IHttpService, IAuthorizationFacade>, Lifetime::Transient);
    builder.Register<UserInfoServiceApi>(&WireClient<UserInfoServiceApi, AuthorizedHttpServiceDecorator>);
    builder.Register<ConsentParametersApi>(&WireClient<ConsentParametersApi, AuthorizedHttpServiceDecorator>);
    builder.Register<IUserServiceFacade>(
        &Wire<UserServiceFacade, AuthorizationContextProvider, RefreshLastSessionStrategy,
              LoginOverRegistrationStrategy, IRegistrationFacade, UserInfoServiceApi>);

    // Reports new sessions
    builder.Register<AuthenticationContextProvider>(
        &Wire<AuthenticationContextProvider, DeviceGuidProvider, IDeviceInfoProvider>);
    builder.Register<InstallationTrackingServiceApi>(
        &WireClient<InstallationTrackingServiceApi, AuthorizedHttpServiceDecorator>);
    builder.Register<ITrackLoginStrategy>(
        &Wire<TrackLogin, InstallationTrackingServiceApi, IAuthorizationContextProvider, AuthenticationContextProvider,
              IClientInfo, IClock>);
    builder.Register<LoginTracking>(&Wire<LoginTracking, AuthorizationContextProvider, ITrackLoginStrategy>);
    builder.RegisterBuildCallback([](IContainer& container) { container.Resolve<LoginTracking>(); });

    InstallationTokenRegistrationModule().Load(builder);
    DeviceRegistrationModule().Load(builder);
    ExternalRegistrationModule().Load(builder);
}

}  // namespace UserService
