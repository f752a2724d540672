#pragma once

namespace App {

// Starts the services that are always on, before the player sees anything. Runs as long as the app scope.
class InfrastructureController final : public ControllerWithResultBase<> {
public:
    explicit InfrastructureController(Ref<Resolver> scope) : _scope(std::move(scope)) {}

private:
    void OnStart() override;
    void OnStop() override;

    // Of the whole app scope: what is started here has nothing in common but the order.
    Ref<Resolver> _scope;
};

}  // namespace App
