/*
 * Finds out which modules take part in a room and starts their controllers. The collector's list
 * becomes the Args() of the start controller, whose starters call back into ExecuteController().
 * Each run is then watched without blocking the start, so a failure ends up in OnModuleFailed().
 */
#include "Kavo/Bingo/Modules/Core/Room/Modules/ModulesStartController.h"

namespace Kavo::Bingo::Room {

std::vector<ModuleModel> ModulesCollector::Collect(const RoomModulesDataModel& modules, ModuleUpdateSource source) {
    std::vector<ModuleModel> active;
    for (const auto& collector : _collectors) {
        // ModuleInfo and ModuleSettings also store their state here, so their IsActive() is up to
        // date only after this call.
        auto result = collector->Collect(modules, source);
        if (result.Collected) {
            active.push_back({std::move(result.ModuleId), result.ModuleType});
        }
    }
    return active;
}

void ModulesStartController::OnStart() {
    ControllerWithResultBase::OnStart();
    // One pass for each type: a plug-in that is listed after a core module still starts before it.
    for (auto type : {ModuleType::PlugIn, ModuleType::Basis, ModuleType::Core}) {
        for (const auto& module : Args()) {
            for (const auto& starter : _starters) {
                if (module.Type == type && starter->IsApplicableFor(module.Id)) {
                    starter->Start(*this);
                }
            }
        }
    }
}

void ModulesStartController::ExecuteController(const ControllerType& type, const std::string& moduleId) {
    Forget(WatchAsync(ExecuteAndWaitAsync({type}, LifetimeToken()), moduleId));
}

// Takes the ID by value, as the starter's string is gone before the run ends.
Task<> ModulesStartController::WatchAsync(Task<AnyResult> run, std::string moduleId) {
    auto outcome = co_await Settled(std::move(run));
    if (outcome.IsFailed()) {
        OnModuleFailed(moduleId, outcome.Error());
    }
}

void ModulesStartController::OnModuleFailed(const std::string& moduleId, const std::exception_ptr& error) {
    ErrorHandler::Report(Errors::Bingo::Room::ModuleLoadFailedError, "Module load failed: " + moduleId, error);
    _analytics->ReportFailed(moduleId, error);
    // Only the ID is known here, so the type is looked up in Args().
    if (std::ranges::any_of(
            Args(), [&](const auto& module) { return module.Id == moduleId && module.Type == ModuleType::Core; })) {
        _exitService->RequestExit(RoundExitReason::Error);
    }
}

}  // namespace Kavo::Bingo::Room
