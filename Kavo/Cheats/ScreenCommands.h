#pragma once

#include "Kavo/Core/Presentation/NavButtons/NavButtonsPanelHost.h"
#include "TestAutomation/Commands/IAutomationCommand.h"

// Commands that find by themselves what to tap or show on the screen.
namespace Kavo::Cheats {

using TestAutomation::CommandRequest;
using TestAutomation::CommandResult;
using TestAutomation::IAutomationCommand;

// Collects the reward of a popup that appears within 5 seconds; if none does, that is no error. It waits in real time:
// with the game's time stopped, the command would never end, and no other one could set the time going again.
class TapRewardClaimAnywhereCommand : public Object, public IAutomationCommand {
public:
    static constexpr double AppearTimeout = 90;
    static constexpr double PopupAppearTimeout = 5;
    static constexpr double PreTapSettleDelay = 2;

    std::string Name() const override { return "tapRewardClaimAnywhere"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;
};

// Taps a feature's button in the lobby, given by its id.
class TapNavButtonCommand final : public Object, public IAutomationCommand {
public:
    explicit TapNavButtonCommand(Ref<Core::INavButtonsPanelHost> panels) : _panels(std::move(panels)) {}
    std::string Name() const override { return "tapNavButton"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<Core::INavButtonsPanelHost> _panels;
};

class WaitForNavButtonTouchableCommand final : public Object, public IAutomationCommand {
public:
    static constexpr double DefaultTimeout = 90;

    explicit WaitForNavButtonTouchableCommand(Ref<Core::INavButtonsPanelHost> panels) : _panels(std::move(panels)) {}
    std::string Name() const override { return "waitForNavButtonTouchable"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<Core::INavButtonsPanelHost> _panels;
};

// Shows a feature's icon in the widget bar of the popup before a round.
class PlayWidgetBarIconAnimationCommand final : public Object, public IAutomationCommand {
public:
    std::string Name() const override { return "playWidgetBarIconAnimation"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;
};

}  // namespace Kavo::Cheats
