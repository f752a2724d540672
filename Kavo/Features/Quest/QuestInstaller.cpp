/*
 * Registers the quest feature's classes with the container. Models, managers and the service are
 * singletons, as they share one active quest and one saved record; the animator is made anew for
 * whoever asks. The bar's controller and the cheats tab go through their own helpers.
 */
#include "Kavo/Features/Quest/QuestInstaller.h"

#include "Kavo/Features/Quest/Cheats/QuestCheatsTabHandler.h"
#include "Kavo/Features/Quest/DailyQuestBarController.h"
#include "Kavo/Features/Quest/DailyQuestPopupController.h"
#include "Kavo/Features/Quest/QuestFeatureController.h"
#include "Kavo/Features/Quest/QuestFeatureProgressionTracker.h"
#include "Kavo/Features/Quest/QuestModel.h"
#include "Kavo/Features/Quest/QuestProgressAnimator.h"
#include "Kavo/Features/Quest/Views/DailyQuestBarView.h"

namespace Kavo::Features::Quest {

void QuestInstaller::Install(ContainerBuilder& builder) {
    builder.Register<QuestFeatureConfiguration>(Lifetime::Singleton).As<IFeatureConfiguration>();
    // One object stands behind both interfaces, so the request parameters come from the same
    // record that is saved.
    builder.Register<QuestFeatureState>(Lifetime::Singleton)
        .As<IFeatureState, IFeatureEventRequestParametersProvider>();
    builder.Register<QuestEligibilityTracker>(Lifetime::Singleton);
    // A second instance would have its own active quest, and its listeners would miss the changes.
    builder.Register<QuestModel>(Lifetime::Singleton).As<IQuestModel>();
    builder.Register<QuestQueueModel>(Lifetime::Singleton).As<IQuestQueueModel>();
    builder.Register<QuestVisualUpdateQueueModel>(Lifetime::Singleton);
    builder.Register<QuestPersistenceManager>(Lifetime::Singleton).As<IQuestPersistenceManager>();
    builder.Register<QuestLifecycleManager>(Lifetime::Singleton);
    builder.Register<QuestProgressManager>(Lifetime::Singleton).As<IQuestProgressManager>();
    builder.Register<QuestStrategies>(Lifetime::Singleton);
    builder.Register<QuestService>(Lifetime::Singleton).As<IQuestService>();
    // Registered as IInitializable, so that its Initialize() gets called and it begins to listen.
    builder.Register<QuestFeatureProgressionTracker>(Lifetime::Singleton).As<IInitializable>();
    builder.Register<QuestBarContent>(Lifetime::Singleton);
    builder.Register<QuestProgressAnimator>(Lifetime::Transient).As<IQuestProgressAnimator>();
    RegisterViewController<DailyQuestBarController, DailyQuestBarView>(builder);
    RegisterCheatsTab<QuestCheatsTabHandler>(builder);
}

}  // namespace Kavo::Features::Quest
