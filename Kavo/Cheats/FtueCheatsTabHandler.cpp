/*
 * Builds the tab's rows from the current tutorial progress and keeps them up to date. A button
 * only changes the progress; the event that follows rebuilds the content, so no handler touches
 * the rows.
 */
#include "Kavo/Cheats/FtueCheatsTabHandler.h"

namespace Kavo::Cheats {

static const ClassLogger Log("FtueCheatsTabHandler");

void FtueCheatsTabHandler::Activate(SceneObject& content) {
    _progressUpdated = _ftue->ProgressUpdated().Subscribe(this, [](FtueCheatsTabHandler* self) { self->Rebuild(); });
    BaseCheatsTabHandler::Activate(content);
}

void FtueCheatsTabHandler::Deactivate() {
    // Unsubscribed before the base class closes the tab, so that a late event can't rebuild it.
    _progressUpdated.Reset();
    BaseCheatsTabHandler::Deactivate();
}

void FtueCheatsTabHandler::BuildContent() {
    // A button's handler can't wait for a task, so the skip runs on its own and ReportFailureAsync
    // deals with its result.
    AddButton("Skip FTUE", [this] { Forget(ReportFailureAsync(_cheat->ExecuteAsync({})), Log, {}); });
    AddButton("Complete All Steps", [this] { _cheat->CompleteAllSteps(); });
    AddButton("Reset All Steps", [this] { _ftue->ResetAll(); });
    for (const auto& key : _cheat->GetAllStepKeys()) {
        const bool isCompleted = _ftue->IsStepCompleted(key);
        const auto row = AddRow();
        row->SetName(key);
        CheatElements::AddValue(*row, isCompleted ? "Done" : "Pending", key);
        if (isCompleted) {
            // The key is captured by value, as the loop variable is gone by the time of the click.
            CheatElements::AddSmallButton(*row, "Reset", [this, key] { _ftue->ResetStep(key); });
        } else {
            CheatElements::AddSmallButton(*row, "Complete", [this, key] { _ftue->CompleteStep(key); });
        }
    }
}

Task<> FtueCheatsTabHandler::ReportFailureAsync(Task<bool> skipping) {
    if (!co_await std::move(skipping)) {
        ErrorHandler::Report(
            Errors::Ftue::CheatRoomConfigNotLoadedWarning,
            Text::Format("Can't skip FTUE: room config {0} is not loaded", SkipFtueCheat::FirstRoomAfterFtue));
    }
}

}  // namespace Kavo::Cheats
