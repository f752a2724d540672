/*
 * Carries out the commands for quests, momentum and puzzles. Those that take an amount check it
 * first and answer with what was really applied, which can be less than what was asked for. The
 * two that play something on screen start it without waiting, and a failure goes to a log instead
 * of the answer.
 */
#include "Kavo/Cheats/EventCommands.h"

#include "Kavo/Core/CheatSystem/FindInScene.h"

namespace Kavo::Cheats {

using Features::Quest::IDailyQuestBarView;
using Features::Quest::QuestStatus;

static const ClassLogger QuestLog("PlayQuestProgressCommand");
static const ClassLogger MomentumLog("ShowMomentumPostRoundIfPendingCommand");

namespace {
struct AmountArgs {
    std::int32_t Amount = 0;
};
BOOST_DESCRIBE_STRUCT(AmountArgs, (), (Amount))
}  // namespace

Task<CommandResult> GrantQuestPointsCommand::ExecuteAsync(CommandRequest request) {
    const auto arguments = request.GetParams<AmountArgs>();
    if (!arguments || arguments->Amount < 1) {
        co_return CommandResult::BadRequest(R"(grantQuestPoints requires { "amount": <int >= 1> }.)");
    }
    int granted = 0;
    // Each pass fills the first target of the active quest as far as it goes, then asks for the
    // active quest again. With an amount of 10 and a target at 3 of 5, the first pass grants 2 and
    // leaves 8 for the next one.
    while (granted < arguments->Amount) {
        const auto quest = _quests->ActiveQuest();
        if (!quest || quest->Status != QuestStatus::Active || quest->TargetsProgress.empty()) {
            break;
        }
        const auto& first = quest->TargetsProgress.front();
        const int delta = std::min(arguments->Amount - granted, first.Target.TargetPoints - first.CurrentProgress);
        // A full target gives a delta of 0. Without this exit the loop would go round forever, as
        // granted would no longer grow.
        if (delta < 1) {
            break;
        }
        _progress->UpdateQuestProgress(0, delta);
        granted += delta;
    }
    if (granted > 0) {
        // Saved once, after all passes, and not at all if nothing was granted.
        _persistence->Save();
    }
    co_return CommandResult::Ok(Text::From(granted));
}

Task<CommandResult> PlayQuestProgressCommand::ExecuteAsync(CommandRequest) {
    // The bar exists only on some screens, so the client is told when there is nothing to animate.
    const auto bar = FindInScene<IDailyQuestBarView>();
    if (!bar) {
        co_return CommandResult::NotFound("DailyQuestBarView not found in scene.");
    }
    Forget(_animator->PlayAsync(bar, _lifetime.Token()), QuestLog, _lifetime.Token());
    co_return CommandResult::Ok();
}

Task<CommandResult> AddMomentumProgressCommand::ExecuteAsync(CommandRequest request) {
    const auto arguments = request.GetParams<AmountArgs>();
    if (!arguments || arguments->Amount < 1) {
        co_return CommandResult::BadRequest(R"(addMomentumProgress requires { "amount": <int >= 1> }.)");
    }
    co_return CommandResult::Ok(Text::From(_progress->AddTierProgress(arguments->Amount)));
}

Task<CommandResult> ShowMomentumPostRoundIfPendingCommand::ExecuteAsync(CommandRequest) {
    Forget(_presenter->ShowIfPendingAsync({}), MomentumLog, {});
    co_return CommandResult::Ok();
}

Task<CommandResult> RestartPuzzlesCommand::ExecuteAsync(CommandRequest) {
    _puzzles->ResetState();
    co_return CommandResult::Ok();
}

}  // namespace Kavo::Cheats
