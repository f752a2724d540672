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
    // Starts the quests that the configuration has now. It may be called again at any time: quests that haven't changed
    // go on.
    virtual void Initialize() = 0;
    // Ends the quests, for now or for good; what is stored stays.
    virtual void Suspend() = 0;
    virtual void Stop() = 0;
    // If the chain is done, remembers that, and asks the server for another one.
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
    // Whether the event's chain differs from the known one: that of this run of the app, or else the one that the
    // player has done by the record.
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

    // The quest chain being played; null if there is none.
    Ref<const DailyQuestsClientConfigurationDataModel> _chain;
    std::optional<std::string> _runId;
    std::vector<Subscription> _subscriptions;  // only while the quests run
};

}  // namespace Kavo::Features::Quest
