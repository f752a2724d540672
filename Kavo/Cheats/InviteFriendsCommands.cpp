/*
 * Carries out the invitation commands by passing them on to the cheat actions of the feature. Bad
 * parameters are refused before an action is called. The actions report failure by returning 0 or
 * false, which becomes a BadRequest that tells the client the likely cause.
 */
#include "Kavo/Cheats/InviteFriendsCommands.h"

namespace Kavo::Cheats {

namespace {

struct CountArgs {
    std::int32_t Count = 0;
};
BOOST_DESCRIBE_STRUCT(CountArgs, (), (Count))

struct LinkArgs {
    std::string Link;
};
BOOST_DESCRIBE_STRUCT(LinkArgs, (), (Link))

}  // namespace

Task<CommandResult> AddInviteFriendsInvitedFriendsCommand::ExecuteAsync(CommandRequest request) {
    const auto arguments = request.GetParams<CountArgs>();
    if (!arguments || arguments->Count < 1) {
        co_return CommandResult::BadRequest(R"(addInviteFriendsInvitedFriends requires { "count": <int >= 1> }.)");
    }
    // Adding 0 friends counts as a failure, since the count was at least 1 and so something should
    // have been added.
    const int added = _actions->AddInvitedFriends(arguments->Count);
    co_return added > 0 ? CommandResult::Ok(Text::From(added))
                        : CommandResult::BadRequest("No active InviteFriends launch.");
}

Task<CommandResult> AdvanceInviteFriendsTierCommand::ExecuteAsync(CommandRequest) {
    // One false stands for two causes, so the message names both.
    co_return _actions->AdvanceTier()
        ? CommandResult::Ok()
        : CommandResult::BadRequest("No active InviteFriends launch or already at the last tier.");
}

Task<CommandResult> AdvanceInviteFriendsTierProgressCommand::ExecuteAsync(CommandRequest) {
    co_return _actions->AdvanceProgress()
        ? CommandResult::Ok()
        : CommandResult::BadRequest("No active InviteFriends launch or already at the last milestone.");
}

Task<CommandResult> SimulateReferralDeepLinkCommand::ExecuteAsync(CommandRequest request) {
    const auto arguments = request.GetParams<LinkArgs>();
    // An empty link is refused here, so that the message below is left for links that were given
    // but lack the value.
    if (!arguments || arguments->Link.empty()) {
        co_return CommandResult::BadRequest(
            R"(simulateReferralDeepLink requires { "link": <url with deep_link_value> }.)");
    }
    co_return _actions->SimulateDeepLink(arguments->Link)
        ? CommandResult::Ok()
        : CommandResult::BadRequest("The link has no deep_link_value.");
}

}  // namespace Kavo::Cheats
