#pragma once

#include "Libraries/UserService/AuthorizedHttpServiceDecorator.h"
#include "Libraries/Veltrano.IoC/IContainerBuilder.h"

namespace UserService {

using namespace Veltrano::IoC;

struct LoginSettings {
    std::string BaseUrl;
};

// Makes the client of a registration service, with one HTTP service that uses the session and one that doesn't.
template <class TApi>
void RegisterApi(IContainerBuilder& builder) {
    builder.Register<TApi>([](IContainer& container) {
        return Make<TApi>(container.Resolve<LoginSettings>()->BaseUrl,
                          container.Resolve<AuthorizedHttpServiceDecorator>(), container.Resolve<IHttpService>());
    });
}

// Each of these modules adds one kind of credential: the service's client, and the strategies under the authenticator's
// name. The first three are always there. The app loads the others after the UserServiceModule, each once.

class InstallationTokenRegistrationModule final : public IModule {
public:
    void Load(IContainerBuilder& builder) override;
};

class DeviceRegistrationModule final : public IModule {
public:
    void Load(IContainerBuilder& builder) override;
};

class ExternalRegistrationModule final : public IModule {
public:
    void Load(IContainerBuilder& builder) override;
};

template <class TAuthenticator>
class CredentialRegistrationModule final : public IModule {
public:
    // The services know the game by `applicationName`.
    explicit CredentialRegistrationModule(std::string applicationName) : _applicationName(std::move(applicationName)) {}
    void Load(IContainerBuilder& builder) override;

private:
    std::string _applicationName;
};
using GoogleRegistrationModule = CredentialRegistrationModule<class GoogleIdToken>;
using GooglePlayGamesRegistrationModule = CredentialRegistrationModule<class GooglePlayGamesAuthenticator>;
using AppleRegistrationModule = CredentialRegistrationModule<class AppleIdToken>;
using AppleGameCenterRegistrationModule = CredentialRegistrationModule<class AppleGameCenterAuthenticator>;

class FacebookRegistrationModule final : public IModule {
public:
    // If `fallbackToGuestEnabled` is set, players go on as guests while Facebook can't be asked; see
    // FacebookAuthenticator.
    FacebookRegistrationModule(std::string applicationName, bool fallbackToGuestEnabled)
        : _applicationName(std::move(applicationName)), _fallbackToGuestEnabled(fallbackToGuestEnabled) {}
    void Load(IContainerBuilder& builder) override;

private:
    std::string _applicationName;
    bool _fallbackToGuestEnabled;
};

}  // namespace UserService
