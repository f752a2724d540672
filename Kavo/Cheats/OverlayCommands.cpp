/*
 * Runs three overlay commands: each reads its arguments, looks up the feature's cheat in the
 * registry and acts on it. Arguments are checked before the lookup, so an incomplete request gets
 * a BadRequest and an unknown feature an Error. Only applying waits for something and needs a
 * scenario.
 */
#include "Kavo/Cheats/OverlayCommands.h"

namespace Kavo::Cheats {

namespace {

// Shared by the three commands; clearOverlay and hideServerEntries ignore Scenario.
struct OverlayArgs {
    std::string Feature;
    std::string Scenario;
};
// A field that isn't listed here has no description, so a new argument has to be added in both
// places.
BOOST_DESCRIBE_STRUCT(OverlayArgs, (), (Feature, Scenario))

}  // namespace

static CommandResult NoCheat(const std::string& feature) {
    return CommandResult::Error("No overlay cheat is registered for feature '" + feature + "'.");
}

Task<CommandResult> ApplyOverlayCommand::ExecuteAsync(CommandRequest request) {
    const auto arguments = request.GetParams<OverlayArgs>();
    if (!arguments || arguments->Feature.empty() || arguments->Scenario.empty()) {
        co_return CommandResult::BadRequest(R"(applyOverlay requires { "feature": <key>, "scenario": <name> }.)");
    }
    const auto cheat = _cheats->Find(arguments->Feature);
    if (!cheat) {
        co_return NoCheat(arguments->Feature);
    }
    const auto& scenarios = cheat->Scenarios();
    // Compares through the projection, and the first match wins if two scenarios share a name.
    const auto found = std::ranges::find(scenarios, arguments->Scenario, &Core::FeatureOverlayScenario::Name);
    if (found == scenarios.end()) {
        co_return CommandResult::Error("Feature '" + arguments->Feature + "' has no overlay scenario '" +
                                       arguments->Scenario + "'.");
    }
    // Copied before the wait, so that nothing after it relies on the iterator or the list, which
    // could change while the coroutine is suspended.
    const auto scenario = *found;
    co_await cheat->ApplyAsync(scenario);
    // Whether it worked is read from the cheat: no active scenario, or a different one, counts as
    // a failure.
    if (cheat->ActiveScenario() != scenario) {
        co_return CommandResult::Error("Overlay scenario '" + arguments->Scenario + "' of '" + arguments->Feature +
                                       "' failed to apply.");
    }
    co_return CommandResult::Ok(scenario->EventId());
}

Task<CommandResult> ClearOverlayCommand::ExecuteAsync(CommandRequest request) {
    const auto arguments = request.GetParams<OverlayArgs>();
    if (!arguments || arguments->Feature.empty()) {
        co_return CommandResult::BadRequest(R"(clearOverlay requires { "feature": <key> }.)");
    }
    const auto cheat = _cheats->Find(arguments->Feature);
    if (!cheat) {
        co_return NoCheat(arguments->Feature);
    }
    cheat->Clear();
    co_return CommandResult::Ok(arguments->Feature);
}

Task<CommandResult> HideServerEntriesCommand::ExecuteAsync(CommandRequest request) {
    const auto arguments = request.GetParams<OverlayArgs>();
    if (!arguments || arguments->Feature.empty()) {
        co_return CommandResult::BadRequest(R"(hideServerEntries requires { "feature": <key> }.)");
    }
    const auto cheat = _cheats->Find(arguments->Feature);
    if (!cheat) {
        co_return NoCheat(arguments->Feature);
    }
    cheat->SetServerEntriesEnabled(false);
    co_return CommandResult::Ok(arguments->Feature);
}

}  // namespace Kavo::Cheats
