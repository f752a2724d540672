#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"
#include "Kavo/Bingo/Modules/Plugins/DaubPointer/DaubPointerController.h"

namespace Kavo::Bingo::DaubPointer {

class DaubPointerInfoProvider final : public Object, public Room::IModuleInfoProvider, public Room::IModuleCollector {
public:
    const std::optional<DaubPointerDataModel>& Settings() const { return _settings; }
    bool IsActive() const override { return _settings.has_value(); }
    std::string Id() const override { return "daubPointer"; }
    Room::ModuleType Type() const override { return Room::ModuleType::PlugIn; }
    Room::CollectResult Collect(const Room::RoomModulesDataModel& modules, Room::ModuleUpdateSource) override {
        if (modules.DaubPointer) {
            _settings = modules.DaubPointer;
        }
        return {Id(), Type(), IsActive()};
    }

private:
    std::optional<DaubPointerDataModel> _settings;
};

class DaubPointerModuleController final : public Room::ModuleControllerBase {
public:
    explicit DaubPointerModuleController(Ref<DaubPointerInfoProvider> infoProvider)
        : _infoProvider(std::move(infoProvider)) {}

private:
    Task<> FlowAsync(CancellationToken token) override {
        return ExecuteAndWaitResultAsync<DaubPointerController>(_infoProvider->Settings().value(), std::move(token));
    }

    Ref<DaubPointerInfoProvider> _infoProvider;
};

class DaubPointerModule final : public Room::ModuleBase<DaubPointerModule, DaubPointerInfoProvider> {
public:
    static void LoadAtBootstrap(ContainerBuilder& builder) {
        Room::StartWithModule<DaubPointerModuleController, DaubPointerInfoProvider>(builder);
    }
};

}  // namespace Kavo::Bingo::DaubPointer
