#pragma once

namespace Kavo::Core {

// Notes in the traces of the player's session when the app was paused and resumed.
class AppStateBeatwellMonitor final : public Object, public IInitializable {
public:
    void Initialize() override;
    void Dispose() override;

private:
    Subscription _paused;
    Subscription _resumed;
};

}  // namespace Kavo::Core
