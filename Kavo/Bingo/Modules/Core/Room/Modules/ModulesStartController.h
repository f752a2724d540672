#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundExitService.h"
#include "Kavo/Core/Analytics/TechAnalyticsReporters.h"

namespace Kavo::Bingo::Room {

// An active module, which the room starts.
struct ModuleModel {
    std::string Id;
    ModuleType Type = ModuleType::PlugIn;
};

class IModulesCollector {
public:
    virtual ~IModulesCollector() = default;
    virtual std::vector<ModuleModel> Collect(const RoomModulesDataModel& modules, ModuleUpdateSource source) = 0;
};

// Asks all modules of its scope whether they take part, in the order of their registration.
class ModulesCollector final : public Object, public IModulesCollector {
public:
    explicit ModulesCollector(std::vector<Ref<IModuleCollector>> collectors) : _collectors(std::move(collectors)) {}
    std::vector<ModuleModel> Collect(const RoomModulesDataModel& modules, ModuleUpdateSource source) override;

private:
    std::vector<Ref<IModuleCollector>> _collectors;
};

// Starts the controllers of the modules, plug-ins first, the core last, and holds them until the room ends. If a module
// fails, that is reported, and the room goes on without it. Only if a core module fails, the player leaves the room.
class ModulesStartController final : public ControllerWithResultBase<std::vector<ModuleModel>>,
                                     public IModulesStartController {
public:
    ModulesStartController(std::vector<Ref<IModuleControllerStarter>> starters,
                           Ref<IModuleLoadTechAnalyticsReporter> analytics, Ref<IRoundExitService> exitService)
        : _starters(std::move(starters)), _analytics(std::move(analytics)), _exitService(std::move(exitService)) {}

    void ExecuteController(const ControllerType& type, const std::string& moduleId) override;

protected:
    void OnStart() override;

private:
    Task<> WatchAsync(Task<AnyResult> run, std::string moduleId);
    void OnModuleFailed(const std::string& moduleId, const std::exception_ptr& error);

    std::vector<Ref<IModuleControllerStarter>> _starters;
    Ref<IModuleLoadTechAnalyticsReporter> _analytics;
    Ref<IRoundExitService> _exitService;
};

}  // namespace Kavo::Bingo::Room
