/*
 * Adds the finger to rooms whose data has DaubPointer settings. The module registers the settings
 * provider and the module controller, which hands the settings to a DaubPointerController and
 * waits for its result.
 */
#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"
#include "Kavo/Bingo/Modules/Plugins/DaubPointer/DaubPointerController.h"

namespace Kavo::Bingo::DaubPointer {

// Declared early because the provider's type names the module, and the module's base class names
// the provider.
class DaubPointerModule;
using DaubPointerInfoProvider = Room::ModuleSettings<DaubPointerModule, &Room::RoomModulesDataModel::DaubPointer>;

class DaubPointerModuleController final : public Room::ModuleControllerBase {
public:
    explicit DaubPointerModuleController(Ref<DaubPointerInfoProvider> infoProvider)
        : _infoProvider(std::move(infoProvider)) {}

private:
    Task<> FlowAsync(CancellationToken token) override {
        // The settings must be present by now. The flow lasts until the round's end completes the
        // inner controller.
        return ExecuteAndWaitResultAsync<DaubPointerController>(_infoProvider->Settings().value(), std::move(token));
    }

    Ref<DaubPointerInfoProvider> _infoProvider;
};

class DaubPointerModule final : public Room::ModuleBase<DaubPointerModule, DaubPointerInfoProvider> {
public:
    static constexpr auto Id = "daubPointer";
    static constexpr auto Type = Room::ModuleType::PlugIn;
    static void LoadAtBootstrap(ContainerBuilder& builder) {
        Room::StartWithModule<DaubPointerModuleController, DaubPointerInfoProvider>(builder);
    }
};

}  // namespace Kavo::Bingo::DaubPointer
