/*
 * Declares three commands that work on the registry of overlay cheats: one applies a scenario, one
 * clears the overlay and one switches the server's entries off. The registry is all they share,
 * and each request names the feature whose cheat is meant.
 */
#pragma once

#include "Kavo/Core/FeatureManager/Cheats/Overlay/FeatureOverlayCheat.h"
#include "TestAutomation/Commands/IAutomationCommand.h"

// Commands that have features run without the server.
namespace Kavo::Cheats {

using TestAutomation::CommandRequest;
using TestAutomation::CommandResult;
using TestAutomation::IAutomationCommand;

// Answers with the id of the scenario's event.
class ApplyOverlayCommand final : public Object, public IAutomationCommand {
public:
    explicit ApplyOverlayCommand(Ref<Core::FeatureOverlayCheatRegistry> cheats) : _cheats(std::move(cheats)) {}
    std::string Name() const override { return "applyOverlay"; }
    // The request comes by value, so the coroutine owns it while it waits; a reference could
    // dangle by then.
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<Core::FeatureOverlayCheatRegistry> _cheats;
};

class ClearOverlayCommand final : public Object, public IAutomationCommand {
public:
    explicit ClearOverlayCommand(Ref<Core::FeatureOverlayCheatRegistry> cheats) : _cheats(std::move(cheats)) {}
    std::string Name() const override { return "clearOverlay"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<Core::FeatureOverlayCheatRegistry> _cheats;
};

// Touches only the switch for the server's entries, and doesn't apply or clear a scenario itself.
class HideServerEntriesCommand final : public Object, public IAutomationCommand {
public:
    explicit HideServerEntriesCommand(Ref<Core::FeatureOverlayCheatRegistry> cheats) : _cheats(std::move(cheats)) {}
    std::string Name() const override { return "hideServerEntries"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<Core::FeatureOverlayCheatRegistry> _cheats;
};

}  // namespace Kavo::Cheats
