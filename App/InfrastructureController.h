#pragma once

namespace App {

// Starts the services that are always on, before the player sees anything. Runs as long as the app scope.
class InfrastructureController final : public ControllerWithResultBase<> {
public:
    explicit InfrastructureController(Ref<Resolver> scope) : _scope(std::move(scope)) {}

private:
    void OnStart() override;
    void OnStop() override;

    // The whole app scope, because the services that are started here have nothing in common but their order.
    Ref<Resolver> _scope;
};

}  // namespace App
