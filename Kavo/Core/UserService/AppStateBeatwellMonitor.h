#pragma once

namespace Kavo::Core {

// Notes among the traces of the player's session when the app was away.
class AppStateBeatwellMonitor final : public Object, public IInitializable {
public:
    void Initialize() override;
    void Dispose() override;

private:
    Subscription _paused;
    Subscription _resumed;
};

}  // namespace Kavo::Core
