#pragma once

namespace Kavo::Core {

// Brings into the log what no code handles: errors the game survives, and the one that ends the process.
class UnhandledExceptionForwarder : public Object {
public:
    void Created() override;
    void Dispose() override { _listening.Reset(); }

private:
    Subscription _listening;
};

}  // namespace Kavo::Core
