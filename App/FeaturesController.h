#pragma once

namespace App {

// Runs the features that have a root controller, as long as the app scope.
class FeaturesController final : public ControllerWithResultBase<> {
private:
    void OnStart() override;
    // A feature that fails leaves the others running.
    template <class TController>
    void Run();
};

}  // namespace App
