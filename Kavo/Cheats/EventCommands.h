/*
 * Declares commands that change or show the progress of the quest, momentum and puzzle features.
 * Each one is a thin layer over services of its feature: it checks the request, calls the service
 * and turns the outcome into a CommandResult. The commands are singletons of the app scope, so
 * what they hold ends with that scope. This matters for the quest animation, which is still
 * playing after its command has answered.
 */
#pragma once

#include "Kavo/Features/Momentum/IMomentumPostRoundPresenter.h"
#include "Kavo/Features/Momentum/MomentumRunService.h"
#include "Kavo/Features/Puzzles/PuzzlesRunService.h"
#include "Kavo/Features/Quest/IQuestProgressAnimator.h"
#include "Kavo/Features/Quest/QuestProgressManager.h"
#include "TestAutomation/Commands/IAutomationCommand.h"

// Commands for quests, momentum and puzzles.
namespace Kavo::Cheats {

using TestAutomation::CommandRequest;
using TestAutomation::CommandResult;
using TestAutomation::IAutomationCommand;

// Points that one quest has no room for go to the next. Answers with the number of points that were granted.
class GrantQuestPointsCommand final : public Object, public IAutomationCommand {
public:
    // The three services share the work: the model tells which quest is active, the progress
    // manager adds the points and the persistence manager saves them at the end.
    GrantQuestPointsCommand(Ref<Features::Quest::IQuestProgressManager> progress,
                            Ref<Features::Quest::IQuestModel> quests,
                            Ref<Features::Quest::IQuestPersistenceManager> persistence)
        : _progress(std::move(progress)), _quests(std::move(quests)), _persistence(std::move(persistence)) {}
    std::string Name() const override { return "grantQuestPoints"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<Features::Quest::IQuestProgressManager> _progress;
    Ref<Features::Quest::IQuestModel> _quests;
    Ref<Features::Quest::IQuestPersistenceManager> _persistence;
};

// Answers at once; the animation goes on afterwards, at most until the app restarts.
class PlayQuestProgressCommand final : public Object, public IAutomationCommand {
public:
    explicit PlayQuestProgressCommand(Ref<Features::Quest::IQuestProgressAnimator> animator)
        : _animator(std::move(animator)) {}
    std::string Name() const override { return "playQuestProgress"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;
    // Stops an animation that is still running when the app scope is disposed, as the views it
    // plays on belong to the app that is ending.
    void Dispose() override { _lifetime.Cancel(); }

private:
    Ref<Features::Quest::IQuestProgressAnimator> _animator;
    // One source serves all plays of this command. Once Dispose has cancelled it, its token stays
    // cancelled, so it must not be cancelled to stop just a single animation.
    CancellationSource _lifetime;
};

// Answers with the progress that was added.
class AddMomentumProgressCommand final : public Object, public IAutomationCommand {
public:
    explicit AddMomentumProgressCommand(Ref<Features::Momentum::IMomentumProgressService> progress)
        : _progress(std::move(progress)) {}
    std::string Name() const override { return "addMomentumProgress"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    // Its AddTierProgress returns the number that the command answers with, so the command does no
    // sums of its own.
    Ref<Features::Momentum::IMomentumProgressService> _progress;
};

// Answers at once; what is pending is shown afterwards.
class ShowMomentumPostRoundIfPendingCommand final : public Object, public IAutomationCommand {
public:
    explicit ShowMomentumPostRoundIfPendingCommand(Ref<Features::Momentum::IMomentumPostRoundPresenter> presenter)
        : _presenter(std::move(presenter)) {}
    std::string Name() const override { return "showMomentumPostRoundIfPending"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    // Decides itself whether something is pending. The command answers with success in either
    // case, so a client can't tell from the answer whether anything is shown.
    Ref<Features::Momentum::IMomentumPostRoundPresenter> _presenter;
};

// Resets the state of the puzzles through their run service. It takes no parameters and doesn't
// restart the app.
class RestartPuzzlesCommand final : public Object, public IAutomationCommand {
public:
    explicit RestartPuzzlesCommand(Ref<Features::Puzzles::IPuzzlesRunService> puzzles) : _puzzles(std::move(puzzles)) {}
    std::string Name() const override { return "restartPuzzles"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<Features::Puzzles::IPuzzlesRunService> _puzzles;
};

}  // namespace Kavo::Cheats
