#pragma once

#include "Kavo/Core/FeatureManager/IFeatureRefreshRequester.h"
#include "Kavo/Features/Quest/QuestLifecycleManager.h"
#include "Kavo/Features/Quest/QuestProgressManager.h"
#include "Kavo/Features/Quest/QuestStrategies.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"

namespace Kavo::Features::Quest {

// Runs the chain of quests that the server has for this player: one after the other, and when the lobby has shown the
// end of the last, it asks for another chain.
class IQuestService {
public:
    virtual ~IQuestService() = default;
    // Takes up what the configuration says now. Again and again: what goes on is left alone.
    virtual void Initialize() = 0;
    // There are no quests, for now or any more; what is stored stays.
    virtual void Suspend() = 0;
    virtual void Stop() = 0;
    // If the chain is done.
    virtual void CompleteChainAndRequestRefresh() = 0;
};

class QuestService final : public Object, public IQuestService {
public:
    QuestService(Ref<IEventBus> events, Ref<QuestFeatureConfiguration> configuration, Ref<IQuestModel> quests,
                 Ref<IQuestQueueModel> queue, Ref<SkuSystem::IRewardsRegistry> rewards,
                 Ref<IQuestPersistenceManager> persistence, Ref<QuestLifecycleManager> lifecycle,
                 Ref<IQuestProgressManager> progress, Ref<QuestStrategies> strategies,
                 Ref<IFeatureRefreshRequester> refresh)
        : _events(std::move(events)),
          _configuration(std::move(configuration)),
          _quests(std::move(quests)),
          _queue(std::move(queue)),
          _rewards(std::move(rewards)),
          _persistence(std::move(persistence)),
          _lifecycle(std::move(lifecycle)),
          _progress(std::move(progress)),
          _strategies(std::move(strategies)),
          _refresh(std::move(refresh)) {}

    void Initialize() override;
    void Suspend() override;
    void Stop() override;
    void CompleteChainAndRequestRefresh() override;

private:
    using Entry = QuestFeatureConfiguration::Entry;
    using Record = Ref<const QuestStateDto>;

    void Start();
    bool IsTakenUp(const Entry& entry) const;
    void TakeUp(const Entry& entry);
    void Forget();
    // Other quests than those that the player has done: in this run of the app, or as the record says.
    bool HasNewChain(const Entry& entry, const Record& record) const;
    void LoadQuests(const Entry& entry);
    void RestoreOrStart(const Record& record);
    void ActivateNextQuest();

    void OnQuestChanged();
    void OnStateChanged();
    template <class TAction>
    static void Try(TAction action);

    Ref<IEventBus> _events;
    Ref<QuestFeatureConfiguration> _configuration;
    Ref<IQuestModel> _quests;
    Ref<IQuestQueueModel> _queue;
    Ref<SkuSystem::IRewardsRegistry> _rewards;
    Ref<IQuestPersistenceManager> _persistence;
    Ref<QuestLifecycleManager> _lifecycle;
    Ref<IQuestProgressManager> _progress;
    Ref<QuestStrategies> _strategies;
    Ref<IFeatureRefreshRequester> _refresh;

    // What was taken up; empty without a chain.
    Ref<const DailyQuestsClientConfigurationDataModel> _chain;
    std::optional<std::string> _runId;
    std::vector<Subscription> _subscriptions;  // while it runs
};

}  // namespace Kavo::Features::Quest
