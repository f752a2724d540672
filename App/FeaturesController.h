#pragma once

#include "Kavo/Core/Network/IServerConfig.h"

namespace App {

// Runs the features that have a root controller, as long as the app scope.
class FeaturesController final : public ControllerWithResultBase<> {
public:
    explicit FeaturesController(Optional<Kavo::Core::IServerConfig> server) : _server(std::move(server)) {}

private:
    void OnStart() override;
    // A feature that fails leaves the others running.
    template <class TController>
    void Run();

    Optional<Kavo::Core::IServerConfig> _server;
};

}  // namespace App
