/*
 * Fills a cheat tab with buttons that move the quest chain by hand. The simple actions change the
 * quest model, its state or the applied event, and the tab is then rebuilt so that its status line
 * is current. Points take the longer way: they are recorded in the round's accumulator and a
 * finished round is published, so that the game's own handling of rounds counts them.
 */
#include "Kavo/Features/Quest/Cheats/QuestCheatsTabHandler.h"

#include "Kavo/Core/CheatSystem/FindInScene.h"
#include "Kavo/Core/ErrorHandling/ErrorHandler.h"
#include "Kavo/Core/TimerService/ServerTime.h"

namespace Kavo::Features::Quest {

static const ClassLogger Log("QuestCheatsTabHandler");

// How long the copied event runs, not how long it takes to begin.
static constexpr std::int64_t NextEventSeconds = 3600;

void QuestCheatsTabHandler::Dispose() {
    // Cancelled first, so that a bar animation that is still playing doesn't outlast the tab.
    _lifetime.Cancel();
    BaseCheatsTabHandler::Dispose();
}

void QuestCheatsTabHandler::BuildContent() {
    CheatElements::AddNote(*Root(), StatusText());
    // Rebuilds after the action, because the status note is text that was made when the tab was
    // built.
    const auto add = [this](const char* text, void (QuestCheatsTabHandler::*action)()) {
        AddButton(text, [this, action] {
            (this->*action)();
            Rebuild();
        });
    };
    add("Reset Quest State", &QuestCheatsTabHandler::ResetState);
    add("Complete Current Quest", &QuestCheatsTabHandler::CompleteCurrentQuest);
    add("Complete All Quests", &QuestCheatsTabHandler::CompleteAllQuests);
    add("Apply Next Event", &QuestCheatsTabHandler::ApplyNextEvent);

    AddSectionHeader("Grant Quest Points");
    const auto amount = CheatElements::AddNumberField(*Root(), "Amount", 10);
    // The number is read at the click, not now. GrantPoints rebuilds the tab itself, so it needs
    // no help from add().
    AddButton("Grant Quest Points", [this, amount] { GrantPoints(CheatElements::NumberIn(*amount)); });
}

std::string QuestCheatsTabHandler::StatusText() const {
    const auto quest = _quests->ActiveQuest();
    // Asked first, so a finished chain is shown as such whatever the active quest says.
    return _quests->AllQuestsCompleted() ? "Status: All Quests Completed"
           : quest ? Text::Format("Status: Quest {0} active | Event: {1}", quest->Order, _quests->EventId())
                   : "Status: No Active Quest";
}

void QuestCheatsTabHandler::ResetState() {
    // The empty state is stored before the listeners hear of it, so this save can't overwrite what
    // they write in answer.
    _state->SetData(nullptr);
    _state->Save();
    // The quests begin anew, if there are any for this player.
    _state->RaiseChanged();
    Log->Info("Quest state reset.");
}

void QuestCheatsTabHandler::CompleteCurrentQuest() {
    if (!_quests->HasActiveQuest()) {
        ErrorHandler::Report(Errors::Quest::CheatCompleteCurrentNoActiveQuestWarning, "No active quest to complete.");
        return;
    }
    // Completes the quest without its reward. QuestService then activates the next one.
    _quests->SetCompleted();
}

void QuestCheatsTabHandler::CompleteAllQuests() {
    if (!_quests->HasActiveQuest()) {
        ErrorHandler::Report(Errors::Quest::CheatCompleteAllNoActiveQuestWarning, "No active quest to complete.");
        return;
    }
    // Emptied before the quest is completed, so that no next quest is waiting there to be
    // activated.
    _queue->Clear();
    _quests->SetCompleted();
    // Completing the last quest may have marked the whole chain already.
    if (!_quests->AllQuestsCompleted()) {
        _quests->SetAllQuestsCompleted();
    }
    _persistence->IncrementRecompletionIndex();
    Log->Info("All quests completed and saved.");
}

void QuestCheatsTabHandler::ApplyNextEvent() {
    const auto hasQuests = [](const auto& entry) { return entry && entry->Data && !entry->Data->Quests.empty(); };
    auto entry = _configuration->GetActiveEntry();
    if (!entry) {
        // If no stored entry has quests, the loop ends with the last one it looked at, which is
        // why the entry is checked again below.
        for (const auto& stored : _configuration->GetStoredEntries()) {
            entry = std::static_pointer_cast<const QuestFeatureConfiguration::Entry>(stored);
            if (hasQuests(entry)) {
                break;
            }
        }
    }
    if (!hasQuests(entry)) {
        Log->Warn("Apply Next Event: no quest data to clone.");
        return;
    }
    // The time in seconds sets this id apart from those of earlier copies.
    const auto eventId = Text::Format("cheat_{0}", ServerTime::UnixSeconds());
    // The entry is still held here, so its quests can be copied below after the configuration has
    // dropped them.
    _configuration->ClearData(entry->EventId);
    // While a scenario is applied, the player's own progress stays put aside.
    const bool isTryingOut = _overlay->IsActive(_configuration->Key());
    // ApplyLaunch() also makes the event available to the player. The server, which doesn't know the event, wouldn't do
    // that.
    _overlay->ApplyLaunch(*_configuration.Get(),
                          {.EventId = eventId, .Data = entry->Data, .DurationSeconds = NextEventSeconds},
                          isTryingOut ? IFeatureOverlay::States{_state.Get()} : IFeatureOverlay::States());
    Log->Info("Apply Next Event: applied " + eventId);
}

void QuestCheatsTabHandler::GrantPoints(int amount) {
    if (amount < 1 || !_quests->HasActiveQuest()) {
        return;
    }
    // Hides the cheats, so that the bar can be seen while it plays the points.
    _panel->SetVisible(false);
    // The steps of a round in their order: it starts, brings points and a bingo, and only then is
    // published as finished.
    _progress->OnRoundStarted();
    _progress->Accumulator().RecordAction(amount, 1);
    _progress->SetBingoAchieved();
    _events->Publish(Room::GlobalRoundCompletedEvent{Room::RoundExitReason::Finished});
    // Where the scene has no bar, the points are granted without an animation.
    if (const auto bar = FindInScene<IDailyQuestBarView>()) {
        Forget(_animator->PlayAsync(bar, _lifetime.Token()), Log, _lifetime.Token());
    }
    Rebuild();
}

}  // namespace Kavo::Features::Quest
