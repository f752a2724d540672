/*
 * Answers the calls about developer links with tasks that are ready at once, so that awaiting them
 * never holds up the start of the game.
 */
#include "App/StandIns.h"

namespace App {

namespace {

class NoDevDeepLinks final : public Object, public IDevDeepLinkService {
public:
    Task<> ExecuteBeforeAppStartAsync(CancellationToken) override { return ReadyTask(); }
    void StartListening() override {}
    Task<> OnAppScopeInitializedAsync(CancellationToken) override { return ReadyTask(); }
};

}  // namespace

void DevDeepLinkInstaller::Install(ContainerBuilder& builder) {
    builder.Register<NoDevDeepLinks>(Lifetime::Singleton).As<IDevDeepLinkService>();
}

}  // namespace App
