/*
 * Declares commands that drive the invitation feature without real friends or real links. Three of
 * them share the tier actions and move a launch forward by friends, by tier or by milestone. The
 * fourth uses the referral actions and plays the part of a link that was opened.
 */
#pragma once

#include "Kavo/Features/InviteFriends/Cheats/InviteFriendsCheats.h"
#include "TestAutomation/Commands/IAutomationCommand.h"

// Commands for invitations.
namespace Kavo::Cheats {

using TestAutomation::CommandRequest;
using TestAutomation::CommandResult;
using TestAutomation::IAutomationCommand;

// Answers with the number of friends that were added.
class AddInviteFriendsInvitedFriendsCommand final : public Object, public IAutomationCommand {
public:
    explicit AddInviteFriendsInvitedFriendsCommand(Ref<Features::InviteFriends::InviteFriendsTierCheatActions> actions)
        : _actions(std::move(actions)) {}
    std::string Name() const override { return "addInviteFriendsInvitedFriends"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<Features::InviteFriends::InviteFriendsTierCheatActions> _actions;
};

// Moves the launch on by one tier. It fails without an active launch and at the last tier, so a
// client can repeat it until it is refused.
class AdvanceInviteFriendsTierCommand final : public Object, public IAutomationCommand {
public:
    explicit AdvanceInviteFriendsTierCommand(Ref<Features::InviteFriends::InviteFriendsTierCheatActions> actions)
        : _actions(std::move(actions)) {}
    std::string Name() const override { return "advanceInviteFriendsTier"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<Features::InviteFriends::InviteFriendsTierCheatActions> _actions;
};

// Takes a smaller step than AdvanceInviteFriendsTierCommand: one milestone. It fails without an
// active launch and at the last milestone.
class AdvanceInviteFriendsTierProgressCommand final : public Object, public IAutomationCommand {
public:
    explicit AdvanceInviteFriendsTierProgressCommand(
        Ref<Features::InviteFriends::InviteFriendsTierCheatActions> actions)
        : _actions(std::move(actions)) {}
    std::string Name() const override { return "advanceInviteFriendsTierProgress"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<Features::InviteFriends::InviteFriendsTierCheatActions> _actions;
};

// Needs no active launch to be accepted, only a link that has a deep_link_value.
class SimulateReferralDeepLinkCommand final : public Object, public IAutomationCommand {
public:
    explicit SimulateReferralDeepLinkCommand(Ref<Features::InviteFriends::ReferralCheatActions> actions)
        : _actions(std::move(actions)) {}
    std::string Name() const override { return "simulateReferralDeepLink"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<Features::InviteFriends::ReferralCheatActions> _actions;
};

}  // namespace Kavo::Cheats
