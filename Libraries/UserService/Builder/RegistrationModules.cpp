#include "Libraries/UserService/Builder/RegistrationModules.h"

#include "Libraries/UserService/Authenticators.h"
#include "Libraries/UserService/Registration/InstallationTokenStrategies.h"

namespace UserService {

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

}  // namespace UserService
