#include "Libraries/UserService/Builder/RegistrationModules.h"

#include "Libraries/UserService/Authenticators.h"
#include "Libraries/UserService/FacebookFallbackTokenStorage.h"
#include "Libraries/UserService/Registration/Credentials.h"
#include "Libraries/UserService/Registration/DeviceStrategies.h"
#include "Libraries/UserService/Registration/ExternalRegistrationStrategy.h"
#include "Libraries/UserService/Registration/FacebookFallbackStrategies.h"

namespace UserService {

static Ref<CredentialStrategy> MakeStrategy(IContainer& container, const CredentialKind& kind,
                                            const std::string& applicationName) {
    return Make<CredentialStrategy>(
        kind, Make<CredentialRegistrationApi>(container.Resolve<LoginSettings>()->BaseUrl,
                                              container.Resolve<AuthorizedHttpServiceDecorator>(),
                                              container.Resolve<IHttpService>(), kind.Errors, applicationName));
}

template <class TAuthenticator>
static void AddCredential(IContainerBuilder& builder, const CredentialKind& kind, const std::string& applicationName) {
    builder.RegisterBuildCallback([&kind, applicationName](IContainer& container) {
        const auto facade = container.Resolve<IRegistrationFacade>();
        const auto strategy = MakeStrategy(container, kind, applicationName);
        facade->SetRegistrationStrategy<TAuthenticator>(strategy);
        facade->SetConnectStrategy<TAuthenticator>(strategy);
    });
}

void InstallationTokenRegistrationModule::Load(IContainerBuilder& builder) {
    RegisterApi<InstallationTokenUserRegistrationServiceApi>(builder);
    builder.RegisterBuildCallback([](IContainer& container) {
        const auto facade = container.Resolve<IRegistrationFacade>();
        const auto api = container.Resolve<InstallationTokenUserRegistrationServiceApi>();
        const auto tokens = container.Resolve<IInstallationTokenProvider>();
        facade->SetRegistrationStrategy<InstallationToken>(Make<InstallationTokenRegistrationStrategy>(api, tokens));
        facade->SetForceLinkConnectStrategy<InstallationToken>(
            Make<InstallationTokenForceLinkConnectStrategy>(api, tokens));
    });
}

void DeviceRegistrationModule::Load(IContainerBuilder& builder) {
    RegisterApi<MobileUserRegistrationServiceApi>(builder);
    builder.RegisterBuildCallback([](IContainer& container) {
        const auto facade = container.Resolve<IRegistrationFacade>();
        const auto api = container.Resolve<MobileUserRegistrationServiceApi>();
        const auto contexts = container.Resolve<AuthenticationContextProvider>();
        const auto tokens = container.Resolve<IInstallationTokenProvider>();
        facade->SetRegistrationStrategy<StandaloneUserAuthenticator>(
            Make<DeviceRegistrationStrategy>(api, contexts, tokens));
        facade->SetForceLinkConnectStrategy<StandaloneUserAuthenticator>(
            Make<DeviceForceLinkConnectStrategy>(api, contexts));
        facade->SetRegistrationStrategy<InstallationTokenOrDeviceId>(
            Make<InstallationTokenOrDeviceIdRegistrationStrategy>(
                container.Resolve<InstallationTokenUserRegistrationServiceApi>(), tokens, api, contexts));
    });
}

void ExternalRegistrationModule::Load(IContainerBuilder& builder) {
    RegisterApi<ExternalUserRegistrationApi>(builder);
    builder.RegisterBuildCallback([](IContainer& container) {
        container.Resolve<IRegistrationFacade>()->SetRegistrationStrategy<ExternalToken>(
            Make<ExternalRegistrationStrategy>(container.Resolve<ExternalUserRegistrationApi>(),
                                               container.Resolve<IInstallationTokenProvider>()));
    });
}

template <class TAuthenticator>
const CredentialKind& KindOf();
template <>
const CredentialKind& KindOf<GoogleIdToken>() {
    return GoogleIdTokenCredential;
}
template <>
const CredentialKind& KindOf<GooglePlayGamesAuthenticator>() {
    return GooglePlayGamesCredential;
}
template <>
const CredentialKind& KindOf<AppleIdToken>() {
    return AppleIdTokenCredential;
}
template <>
const CredentialKind& KindOf<AppleGameCenterAuthenticator>() {
    return AppleGameCenterCredential;
}

template <class TAuthenticator>
void CredentialRegistrationModule<TAuthenticator>::Load(IContainerBuilder& builder) {
    AddCredential<TAuthenticator>(builder, KindOf<TAuthenticator>(), _applicationName);
}
template class CredentialRegistrationModule<GoogleIdToken>;
template class CredentialRegistrationModule<GooglePlayGamesAuthenticator>;
template class CredentialRegistrationModule<AppleIdToken>;
template class CredentialRegistrationModule<AppleGameCenterAuthenticator>;

template <class TAuthenticator>
static void AddFacebook(IContainerBuilder& builder, const CredentialKind& kind, const std::string& applicationName,
                        bool fallbackToGuestEnabled) {
    if (!fallbackToGuestEnabled) {
        AddCredential<TAuthenticator>(builder, kind, applicationName);
        return;
    }
    builder.RegisterBuildCallback([&kind, applicationName](IContainer& container) {
        const auto facade = container.Resolve<IRegistrationFacade>();
        const auto api = container.Resolve<InstallationTokenUserRegistrationServiceApi>();
        const auto tokens = container.Resolve<FacebookFallbackTokenProvider>();
        const auto strategy = MakeStrategy(container, kind, applicationName);
        facade->SetConnectStrategy<TAuthenticator>(strategy);
        facade->SetRegistrationStrategy<TAuthenticator>(Make<FacebookFallbackTokenRegistrationStrategy>(
            strategy, Make<InstallationTokenRegistrationStrategy>(api, tokens), tokens,
            container.Resolve<FacebookFallbackContextProvider>()));
        container.Resolve<LoginOverRegistrationStrategy>()->SetRecoveryStrategy<TAuthenticator>(
            Make<FacebookFallbackTokenRecoveryStrategy>(api, tokens));
    });
}

void FacebookRegistrationModule::Load(IContainerBuilder& builder) {
    builder.Register<FacebookFallbackTokenProvider>([](IContainer& container) {
        return Make<FacebookFallbackTokenProvider>(Make<FacebookFallbackTokenStorage>(
            container.Resolve<ISecureStorage>(), container.Resolve<IPersistentStorage>()));
    });
    AddFacebook<FacebookAccessToken>(builder, FacebookAccessTokenCredential, _applicationName, _fallbackToGuestEnabled);
    AddFacebook<FacebookLimitedLoginToken>(builder, FacebookLimitedLoginTokenCredential, _applicationName,
                                           _fallbackToGuestEnabled);
    AddFacebook<FacebookSignedRequest>(builder, FacebookSignedRequestCredential, _applicationName,
                                       _fallbackToGuestEnabled);
    AddFacebook<FacebookInstantGamesSignedRequest>(builder, FacebookInstantGamesSignedRequestCredential,
                                                   _applicationName, _fallbackToGuestEnabled);
}

}  // namespace UserService
