#pragma once

#include "Kavo/Core/Network/IServerConfig.h"
#include "Kavo/Features/Dev/DeepLinks/IDevDeepLinkService.h"

namespace App {

// Runs the features that have a root controller, as long as the app scope.
class FeaturesController final : public ControllerWithResultBase<> {
public:
    FeaturesController(Optional<Kavo::Core::IServerConfig> server, Ref<Kavo::Features::Dev::IDevDeepLinkService> links)
        : _server(std::move(server)), _links(std::move(links)) {}

private:
    void OnStart() override;
    void RunFeatures();
    // A feature that fails leaves the others running.
    template <class TController>
    void Run();

    Optional<Kavo::Core::IServerConfig> _server;
    Ref<Kavo::Features::Dev::IDevDeepLinkService> _links;
};

}  // namespace App
