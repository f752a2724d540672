/*
 * Keeps the quest chain of the running event in play. Initialize compares the configured event and
 * run with those in play, then takes them up, lets them go on or swaps in a new chain; with no
 * running event it suspends the quests. Taking up loads the chain into the queue and the rewards
 * registry, restores the stored quest or starts the next one, and subscribes to the events of the
 * round last. From then on OnQuestChanged follows a quest that is no longer active with the next,
 * and OnStateChanged reloads when the stored state changes.
 */
#include "Kavo/Features/Quest/QuestService.h"

#include "Kavo/Core/ErrorHandling/ErrorHandler.h"

namespace Kavo::Features::Quest {

static const ClassLogger Log("QuestService");

// A quest counts as the same if its order and the JSON text of its targets agree; rewards don't
// matter. A saved quest 3 that asks for 30 points isn't found in a chain whose quest 3 asks for
// 40.
static bool HasQuest(const DailyQuestsClientConfigurationDataModel& chain, const QuestState& quest) {
    const auto isSame = [](const auto& target, const QuestTargetProgress& progress) {
        return Json::Write(*target) == Json::Write(progress.Target);
    };
    return std::ranges::any_of(chain.Quests, [&](const auto& each) {
        return each.Order == quest.Order && std::ranges::equal(each.Targets, quest.TargetsProgress, isSame);
    });
}

void QuestService::Initialize() {
    const auto entry = _configuration->GetRunningEntry();
    if (!entry) {
        Suspend();
        return;
    }
    if (!IsTakenUp(*entry)) {
        TakeUp(*entry);
    } else if (HasNewChain(*entry, nullptr)) {
        if (_quests->AllQuestsCompleted()) {
            LoadQuests(*entry);
            ActivateNextQuest();
        } else if (const auto quest = _quests->ActiveQuest();
                   quest && !HasQuest(*_chain, *quest) && HasQuest(*entry->Data, *quest)) {
            // The quest was begun on another device, and only this chain tells what it pays.
            LoadQuests(*entry);
            // LoadQuests has filled the queue anew, so it must be moved to this quest before play
            // goes on: with quest 3 active, quest 4 comes next.
            _queue->AdvanceToOrder(quest->Order);
            _quests->Init(*quest);
        }
    }
    _progress->CompleteFullQuest();
}

bool QuestService::IsTakenUp(const Entry& entry) const {
    // TakeUp subscribes as its last step. Without subscriptions it was broken off, or Stop() was
    // called, and it has to run again.
    return !_subscriptions.empty() && _quests->EventId() == entry.EventId && _runId == entry.RunId;
}

void QuestService::TakeUp(const Entry& entry) {
    if (_quests->EventId() == entry.EventId) {
        // A new run of the event begins anew. In the same run, taking up the quests was interrupted, and the progress
        // stays.
        if (_runId != entry.RunId) {
            _persistence->ResetProgress();
        }
        Forget();
    } else if (!_quests->EventId().empty()) {
        Forget();
        _persistence->Clear();
    }
    _runId = entry.RunId;
    const auto record = _persistence->LoadState();
    const bool isDone = record && record->AllQuestsCompleted && record->EventId == entry.EventId;
    // Must be asked before LoadQuests, which replaces the _chain that the answer depends on.
    // isDone also guarantees the record that HasNewChain reads when there is no _chain.
    const bool hasNewChain = isDone && HasNewChain(entry, record);
    LoadQuests(entry);
    if (hasNewChain) {
        ActivateNextQuest();
    } else {
        RestoreOrStart(record);
    }
    Start();
}

bool QuestService::HasNewChain(const Entry& entry, const Record& record) const {
    // If neither a chain nor a signature is known, there is nothing to compare with, and the
    // answer is no.
    const auto known = _chain ? std::optional(Json::Write(*_chain)) : record->RecompletionChainSignature;
    return known && known != _configuration->GetChainSignature(entry.EventId);
}

void QuestService::LoadQuests(const Entry& entry) {
    _chain = entry.Data;
    for (const auto& quest : _chain->Quests) {
        const auto id = QuestUtils::GetQuestId(entry.EventId, quest.Order.value_or(0));
        _rewards->SetRewardContent(id, {quest.Rewards.value_or(std::vector<SkuItemDataModel>()), id});
    }
    _quests->SetEventId(entry.EventId);
    IQuestQueueModel::Quests quests(_chain->Quests.begin(), _chain->Quests.end());
    // The server may send the quests in any sequence; those with the same order keep theirs.
    std::ranges::stable_sort(quests, {}, &DailyQuestsQuestDataModel::Order);
    _queue->LoadQuests(std::move(quests));
}

void QuestService::RestoreOrStart(const Record& record) {
    const auto savedEvent = record ? record->EventId.value_or("") : "";
    if (!savedEvent.empty() && savedEvent != _quests->EventId()) {
        Log->Info("Saved eventId '" + savedEvent + "' differs from current '" + _quests->EventId() +
                  "'. Starting fresh.");
    } else if (record && record->AllQuestsCompleted) {
        // Has to come first, since CompleteChainAndRequestRefresh does nothing unless the model
        // says that the chain is done.
        _quests->SetAllQuestsCompleted();
        // Asks for a new chain, unless the player has asked already, or the lobby will when it has played back the end
        // of this one.
        if (!_progress->HasPendingVisualUpdates() && !record->RecompletionChainSignature) {
            CompleteChainAndRequestRefresh();
        }
        return;
    } else if (record && record->QuestId) {
        if (auto quest = _lifecycle->RestoreQuest(*record)) {
            if (!HasQuest(*_chain, *quest)) {
                // This device may not have the quest's chain yet.
                _refresh->RequestRefresh(QuestFeatureConfiguration::ConfigKey, RefreshMode::Enforce);
            }
            if (!_configuration->FindQuest(_quests->EventId(), quest->QuestId)) {
                // If the quest is gone for good, it pays nothing, and the chain goes on.
                _rewards->SetRewardContent(quest->QuestId, {{}, quest->QuestId});
            }
            if (!_progress->HasPendingVisualUpdates()) {
                _progress->SeedVisualState(*quest);
            }
            _quests->Init(std::move(*quest));
            return;
        }
    }
    // Reached without a usable record, with one of another event, and when the saved quest can't
    // be restored.
    ActivateNextQuest();
}

void QuestService::ActivateNextQuest() {
    if (auto quest = _lifecycle->BuildNextQuestState()) {
        if (!_progress->HasPendingVisualUpdates()) {
            _progress->SeedVisualState(*quest);
        }
        _quests->Init(std::move(*quest));
    }
    _persistence->Save();
}

void QuestService::Start() {
    using Self = QuestService;
    _strategies->Start();
    _subscriptions.push_back(_strategies->Matched.Subscribe(
        this, [](Self* self, std::size_t target) { Try([&] { self->_progress->HandleMatch(target); }); }));
    _subscriptions.push_back(_events->Subscribe<Room::GlobalBingoEvent>(
        this, [](Self* self, const auto&) { self->_progress->SetBingoAchieved(); }));
    _subscriptions.push_back(
        _events->Subscribe<Room::GlobalRoundCompletedEvent>(this, [](Self* self, const auto& completed) {
            Try([&] { self->_progress->OnRoundComplete(completed.ExitReason); });
        }));
    _subscriptions.push_back(_events->Subscribe<Room::GlobalRoundStartedEvent>(
        this, [](Self* self, const auto&) { self->_progress->OnRoundStarted(); }));
    _subscriptions.push_back(_quests->Changed().Subscribe(this, &Self::OnQuestChanged));
    _subscriptions.push_back(_persistence->StateChanged().Subscribe(this, &Self::OnStateChanged));
}

// Reports what goes wrong, so that neither the round nor other listeners of its events suffer from it.
template <class TAction>
void QuestService::Try(TAction action) {
    try {
        action();
    } catch (...) {
        ErrorHandler::Report(Errors::Quest::FeatureControllerError, "The progress of a quest can't be stored",
                             std::current_exception());
    }
}

void QuestService::OnQuestChanged() {
    const auto quest = _quests->ActiveQuest();
    if (quest && quest->Status != QuestStatus::Active) {
        ActivateNextQuest();
    }
}

void QuestService::OnStateChanged() {
    const auto entry = _configuration->GetRunningEntry();
    const auto record = _persistence->LoadState();
    // A record with neither a quest nor a finished chain has nothing to restore, so the service
    // starts over. Otherwise the subscriptions stay, and just the chain and the quest are loaded
    // again.
    if (entry && record && (record->AllQuestsCompleted || record->QuestId)) {
        _progress->ClearVisualState();
        LoadQuests(*entry);
        RestoreOrStart(record);
        _progress->CompleteFullQuest();
    } else {
        Forget();
        Initialize();
    }
}

// Keeps the event id, the chain and the run, so the next Initialize takes up the same run without
// resetting its progress.
void QuestService::Stop() {
    _strategies->Stop();
    _subscriptions.clear();
}

// Unlike Forget, leaves _chain and _runId, so that a later chain can still be compared with the
// one played.
void QuestService::Suspend() {
    if (_quests->EventId().empty()) {
        return;
    }
    Stop();
    _queue->Clear();
    _progress->ClearVisualState();
    _quests->Clear();
}

void QuestService::Forget() {
    Suspend();
    _chain = nullptr;
    _runId.reset();
}

void QuestService::CompleteChainAndRequestRefresh() {
    const auto record = _persistence->LoadState();
    const bool isAsked = record && record->RecompletionChainSignature;
    // A signature in the record means that another chain was asked for already, so a second call
    // does nothing. The index goes up first because the request carries it to the server.
    if (_quests->AllQuestsCompleted() && !isAsked && !_lifecycle->HasEventEnded()) {
        _persistence->IncrementRecompletionIndex();
        _refresh->RequestRefresh(QuestFeatureConfiguration::ConfigKey, RefreshMode::Enforce);
    }
}

}  // namespace Kavo::Features::Quest
