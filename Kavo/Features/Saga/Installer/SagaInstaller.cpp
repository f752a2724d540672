/*
 * Puts the saga's services into the dependency container, tying each class to a lifetime and,
 * where As() is given, to the interfaces it serves. State, configuration, models and handlers are
 * singletons, so whoever resolves them works on the same progress and the same map. The init, save
 * and refresh commands are transient, so each resolve gets a fresh one.
 */
#include "Kavo/Features/Saga/Installer/SagaInstaller.h"

#include "Kavo/Features/Saga/Cameras/CameraLookAroundOverlay.h"
#include "Kavo/Features/Saga/Cheats/SagaCheatsTabHandler.h"
#include "Kavo/Features/Saga/Commands/SagaRefreshConfigCommand.h"
#include "Kavo/Features/Saga/Commands/SagaSaveCommand.h"
#include "Kavo/Features/Saga/Controllers/SagaSceneCompletionChecker.h"
#include "Kavo/Features/Saga/Installer/SagaConfigRefreshHandler.h"
#include "Kavo/Features/Saga/Installer/SagaFeatureProgressionTracker.h"
#include "Kavo/Features/Saga/Models/SagaModel.h"
#include "Kavo/Features/Saga/Models/SagaProgressionModel.h"
#include "Kavo/Features/Saga/Providers/SagaSceneDataProvider.h"
#include "Kavo/Features/Saga/SagaButtonController.h"

namespace Kavo::Features::Saga {

void SagaInstaller::Install(ContainerBuilder& builder) {
    // One object serves both interfaces. SagaProgressionModel also takes this class itself, and
    // this class takes SagaFeatureState, so both have to stay singletons: with separate copies,
    // the event id and the requested islands could come from different data.
    builder.Register<SagaFeatureConfiguration>(Lifetime::Singleton)
        .As<IFeatureConfiguration, IFeatureEventRequestParametersProvider>();
    builder.Register<SagaFeatureState>(Lifetime::Singleton).As<IFeatureState>();
    builder.Register<SagaConfigsDataStorage>(Lifetime::Singleton);
    builder.Register<SagaModel>(Lifetime::Singleton).As<ISagaModel>();
    builder.Register<SagaProgressionModel>(Lifetime::Singleton).As<ISagaProgressionModel>();
    builder.Register<SagaSceneDataProvider>(Lifetime::Singleton).As<ISagaSceneDataProvider>();
    // Transient, so that nothing a command holds carries over from one resolve to the next.
    builder.Register<SagaInitCommand>(Lifetime::Transient);
    builder.Register<SagaSaveCommand>(Lifetime::Transient);
    builder.Register<SagaRefreshConfigCommand>(Lifetime::Transient);
    builder.Register<SagaStateCheat>(Lifetime::Singleton);
    RegisterCheatsTab<SagaCheatsTabHandler>(builder);
    builder.Register<SagaSceneCompletionChecker>(Lifetime::Singleton);
    builder.Register<SagaConfigRefreshHandler>(Lifetime::Singleton).As<IInitializable>();
    builder.Register<SagaFeatureProgressionTracker>(Lifetime::Singleton).As<IInitializable>();
    builder.Register<CameraLookAroundOverlay>(Lifetime::Singleton).As<ICameraLookAround>();
    RegisterViewController<SagaButtonController, SagaButtonView>(builder);
}

}  // namespace Kavo::Features::Saga
