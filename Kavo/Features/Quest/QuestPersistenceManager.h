#pragma once

#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Features/Quest/QuestFeature.h"

namespace Kavo::Features::Quest {

class IQuestPersistenceManager {
public:
    virtual ~IQuestPersistenceManager() = default;

    // Others have changed what is stored.
    virtual Event<>& StateChanged() = 0;
    // Null when there is nothing.
    virtual Ref<const QuestStateDto> LoadState() const = 0;

    // The quest that is played, or that the chain is done.
    virtual void Save() = 0;
    // Runs a change that pays something and saves it in one transaction. If that fails, the record is the one before,
    // and the caller puts back what else he remembers.
    virtual void SaveWith(const std::function<void()>& change) = 0;
    // The chain was done, and the player wants another one.
    virtual void IncrementRecompletionIndex() = 0;
    // Forgets how far the player is in the chain,
    virtual void ResetProgress() = 0;
    // or everything.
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
    // It holds as long as the app runs, also when it can't be stored.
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
