#pragma once

#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Features/Quest/QuestFeature.h"

namespace Kavo::Features::Quest {

class IQuestPersistenceManager {
public:
    virtual ~IQuestPersistenceManager() = default;

    // Raised when others have changed what is stored.
    virtual Event<>& StateChanged() = 0;
    // Null when nothing is stored.
    virtual Ref<const QuestStateDto> LoadState() const = 0;

    // Saves the quest that the player works on, or that the chain is done.
    virtual void Save() = 0;
    // Runs a change that pays something, and saves the quests in the same transaction. If that fails, it throws, and
    // the record is the one of before; the caller has to restore all else that he remembers.
    virtual void SaveWith(const std::function<void()>& change) = 0;
    // Stores that the chain is done, and that the player wants another one.
    virtual void IncrementRecompletionIndex() = 0;
    // Forgets how far the player is in the chain, but not how many chains he has done.
    virtual void ResetProgress() = 0;
    // Forgets everything.
    virtual void Clear() = 0;
};

class QuestPersistenceManager final : public Object, public IQuestPersistenceManager {
public:
    QuestPersistenceManager(Ref<IQuestModel> quests, Ref<QuestFeatureState> state,
                            Ref<QuestFeatureConfiguration> configuration, Ref<IKeyValueStorage> storage)
        : _quests(std::move(quests)),
          _state(std::move(state)),
          _configuration(std::move(configuration)),
          _storage(std::move(storage)) {}

    Event<>& StateChanged() override { return _stateChanged; }
    Ref<const QuestStateDto> LoadState() const override { return _state->Data(); }
    void Save() override;
    void SaveWith(const std::function<void()>& change) override;
    void IncrementRecompletionIndex() override;
    void ResetProgress() override;
    void Clear() override;

    void Created() override;
    void Dispose() override { _changed.Reset(); }

private:
    // If the record can't be stored, it still holds as long as the app runs.
    void Store(QuestStateDto record);
    void Store(Ref<QuestStateDto> record, const std::string& eventId);
    void OnStateChanged();

    Ref<IQuestModel> _quests;
    Ref<QuestFeatureState> _state;
    Ref<QuestFeatureConfiguration> _configuration;
    Ref<IKeyValueStorage> _storage;
    bool _isSaving = false;
    Event<> _stateChanged;
    Subscription _changed;
};

}  // namespace Kavo::Features::Quest
