#pragma once

#include "Kavo/Core/CheatSystem/BaseCheatsTabHandler.h"
#include "Kavo/Features/HardDeprecation/HardDeprecationHandler.h"

// For developers who want to see what players of an old version see.
namespace Kavo::Features::HardDeprecation {

class HardDeprecationCheatActions final : public Object {
public:
    HardDeprecationCheatActions(const Ref<IDataProviderFactory>& data, Ref<HardDeprecationHandler> handler)
        : _isPending(data->GetDataProvider("local/HardDeprecationCheat"), "pending"), _handler(std::move(handler)) {}

    bool IsArmed() const { return _isPending.Get(); }
    // The simulation begins with the next start.
    void Arm() { _isPending.Set(true); }
    // Also ends a real refusal, until the server refuses the version again.
    void RestoreSupportedVersion();

private:
    StoredValue<bool> _isPending;
    const Ref<HardDeprecationHandler> _handler;
};

// Holds up each start while the simulation is armed. No login ends it, but the developers' panel does.
class SimulatedHardDeprecation final : public Object, public IHardDeprecationHandler {
public:
    SimulatedHardDeprecation(Ref<IHardDeprecationHandler> inner, Ref<HardDeprecationCheatActions> actions,
                             Ref<IShowPopupControllerCommand> showPopup)
        : _inner(std::move(inner)), _actions(std::move(actions)), _showPopup(std::move(showPopup)) {}

    Task<> BlockIfRequiredAsync(CancellationToken token) override;

private:
    const Ref<IHardDeprecationHandler> _inner;
    const Ref<HardDeprecationCheatActions> _actions;
    const Ref<IShowPopupControllerCommand> _showPopup;
};

class HardDeprecationCheatsTabHandler final : public BaseCheatsTabHandler {
public:
    HardDeprecationCheatsTabHandler(Ref<ICheatsTabRegistry> registry, Lazy<HardDeprecationCheatActions> actions,
                                    Lazy<IAppRestartCommand> restart)
        : BaseCheatsTabHandler(std::move(registry)), _actions(std::move(actions)), _restart(std::move(restart)) {}

private:
    std::string TabId() const override { return "Hard Deprecation"; }
    void BuildContent() override;

    Lazy<HardDeprecationCheatActions> _actions;
    Lazy<IAppRestartCommand> _restart;
};

// Install it only with the developers' panel, without which nobody could end a simulation, and after
// HardDeprecationInstaller.
struct HardDeprecationCheatsInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Features::HardDeprecation
