/*
 * Lets developers go through a refusal of their version without a server that refuses it. One
 * button stores a flag and restarts the app, and the decorator then holds up the start with the
 * update popup while the flag is set. The other button clears the flag, releases the real handler
 * and restarts.
 */
#include "Kavo/Features/HardDeprecation/Cheats/HardDeprecationCheats.h"

#include "Kavo/Core/Utility/BuildInfo.h"
#include "Kavo/Features/HardDeprecation/ForceUpdatePopupController.h"

namespace Kavo::Features::HardDeprecation {

void HardDeprecationCheatActions::RestoreSupportedVersion() {
    _isPending.Set(false);
    _handler->Release();
}

Task<> SimulatedHardDeprecation::BlockIfRequiredAsync(CancellationToken token) {
    while (_actions->IsArmed()) {
        const auto popup = co_await Settled(_showPopup->ShowAsync<ForceUpdatePopupController>(token));
        // Checked before the popup's own result, so that a cancelled start ends as cancelled and
        // not as a failed popup.
        token.ThrowIfCancelled();
        if (popup.IsFailed()) {
            popup.Rethrow();
        }
        // A new screen takes all popups away, so the one that asks for an update is shown again.
        co_await NextFrame(token);
    }
    co_await _inner->BlockIfRequiredAsync(token);
}

void HardDeprecationCheatsTabHandler::BuildContent() {
    AddSectionHeader("Hard Deprecation");
    AddCopyRow("App version", BuildInfo::FullVersion());
    AddButton("Simulate hard deprecation (restart)", [this] {
        _actions->Arm();
        _restart->Execute();
    });
    AddButton("Restore supported version", [this] {
        _actions->RestoreSupportedVersion();
        _restart->Execute();
    });
}

void HardDeprecationCheatsInstaller::Install(ContainerBuilder& builder) {
    builder.Register<HardDeprecationCheatActions>(Lifetime::Singleton);
    // Only those who ask for the interface get the simulation. HardDeprecationCheatActions takes
    // the class itself and so reaches the real handler.
    builder.Decorate<IHardDeprecationHandler, SimulatedHardDeprecation>();
    RegisterCheatsTab<HardDeprecationCheatsTabHandler>(builder);
}

}  // namespace Kavo::Features::HardDeprecation
