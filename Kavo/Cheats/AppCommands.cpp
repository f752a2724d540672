/*
 * Carries out the commands for the app as a whole. Those that change stored data or the consent do
 * so first and restart afterwards, so that the restarted app begins with the new state. The others
 * act on the running app and answer at once, some with a value as text.
 */
#include "Kavo/Cheats/AppCommands.h"

#include "Engine/Frames/FrameLoop.h"
#include "Kavo/Core/Utility/AppStorage.h"
#include "Kavo/Features/Dev/PerformanceInfo/PerformanceInfoView.h"

namespace Kavo::Cheats {

Task<CommandResult> RestartCommand::ExecuteAsync(CommandRequest) {
    // The answer says only that the restart was asked for. A client that has to know when the new
    // app runs compares the results of getAppInstanceId.
    _restart->Execute();
    co_return CommandResult::Ok();
}

// The store is closed first, so that nothing is written to it after the data was deleted.
Task<CommandResult> ClearDataCommand::ExecuteAsync(CommandRequest) {
    _storage->Close();
    AppStorage::ClearData();
    _restart->Execute();
    co_return CommandResult::Ok();
}

Task<CommandResult> ClearAllCommand::ExecuteAsync(CommandRequest) {
    // Closed before the deletion for the same reason as in ClearDataCommand.
    _storage->Close();
    AppStorage::ClearAll();
    _restart->Execute();
    co_return CommandResult::Ok();
}

Task<CommandResult> ClearRoomsCommand::ExecuteAsync(CommandRequest) {
    AppStorage::ClearRooms();
    _restart->Execute();
    co_return CommandResult::Ok();
}

Task<CommandResult> GrantTermsConsentCommand::ExecuteAsync(CommandRequest) {
    // Consent comes before the restart, so that the next start finds it granted.
    _consent->GrantConsent();
    _restart->Execute();
    co_return CommandResult::Ok();
}

Task<CommandResult> GetAppInstanceIdCommand::ExecuteAsync(CommandRequest) {
    co_return CommandResult::Ok(_id);
}

namespace {
struct TimeScaleArgs {
    float Scale = 0;
};
// Lists the fields for reflection by name. A field that is added to the struct has to be added
// here, too.
BOOST_DESCRIBE_STRUCT(TimeScaleArgs, (), (Scale))
}  // namespace

Task<CommandResult> SetTimeScaleCommand::ExecuteAsync(CommandRequest request) {
    auto arguments = request.GetParams<TimeScaleArgs>();
    // 0 is accepted and -1 is refused, as is a request whose parameters can't be read.
    if (!arguments || arguments->Scale < 0) {
        co_return CommandResult::BadRequest(R"(setTimeScale requires { "scale": <float >= 0> }.)");
    }
    FrameLoop::Current().SetTimeScale(arguments->Scale);
    co_return CommandResult::Ok(Text::From(arguments->Scale));
}

Task<CommandResult> SwitchToProductionCommand::ExecuteAsync(CommandRequest) {
    _environment->SwitchToProduction();
    co_return CommandResult::Ok();
}

Task<CommandResult> SwitchToPreproductionCommand::ExecuteAsync(CommandRequest) {
    _environment->SwitchToPreproduction();
    co_return CommandResult::Ok();
}

Task<CommandResult> TogglePerformanceInfoCommand::ExecuteAsync(CommandRequest) {
    // CycleMode runs before Mode is read, so the answer names the mode that is now on.
    Features::Dev::PerformanceInfoView::CycleMode();
    co_return CommandResult::Ok(std::string(Enums::Name(Features::Dev::PerformanceInfoView::Mode())));
}

}  // namespace Kavo::Cheats
