#pragma once

#include "Kavo/Core/Presentation/NavButtons/NavButtonsPanelHost.h"
#include "TestAutomation/Commands/IAutomationCommand.h"

// Commands that find their way on the screen without knowing it.
namespace Kavo::Cheats {

using TestAutomation::CommandRequest;
using TestAutomation::CommandResult;
using TestAutomation::IAutomationCommand;

// Collects whatever reward popup shows up within 5 seconds; none is fine as well. Its waits go by real time, or a game
// whose time was stopped could never be set going again.
class TapRewardClaimAnywhereCommand : public Object, public IAutomationCommand {
public:
    static constexpr double AppearTimeout = 90;
    static constexpr double PopupAppearTimeout = 5;
    static constexpr double PreTapSettleDelay = 2;

    std::string Name() const override { return "tapRewardClaimAnywhere"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;
};

// The buttons of features beside the lobby, by their id.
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

// Shows a feature in the strip of the popup before a round.
class PlayWidgetBarIconAnimationCommand final : public Object, public IAutomationCommand {
public:
    std::string Name() const override { return "playWidgetBarIconAnimation"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;
};

}  // namespace Kavo::Cheats
