#pragma once

#include "Libraries/UserService/AuthorizedHttpServiceDecorator.h"
#include "Libraries/Veltrano.IoC/IContainerBuilder.h"

namespace UserService {

using namespace Veltrano::IoC;

struct LoginSettings {
    std::string BaseUrl;
};

// A client of a registration service: with and without a session.
template <class TApi>
void RegisterApi(IContainerBuilder& builder) {
    builder.Register<TApi>([](IContainer& container) {
        return Make<TApi>(container.Resolve<LoginSettings>()->BaseUrl,
                          container.Resolve<AuthorizedHttpServiceDecorator>(), container.Resolve<IHttpService>());
    });
}

// Each of these adds one kind of credential: its client, and the strategies under the name of its authenticator.

class InstallationTokenRegistrationModule final : public IModule {
public:
    void Load(IContainerBuilder& builder) override;
};

}  // namespace UserService
