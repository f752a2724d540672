/*
 * Registers the services that the rest of an app scope builds on, partly itself and partly through
 * the installers of single areas. Singletons are shared with the scopes created below, while the
 * asset loader is made anew for each scope. Once the container is built, a callback resolves the
 * segment seed and reads it, so the value is settled before anyone else asks for it.
 */
#include "Kavo/Core/CoreInstaller.h"

#include "Base/EventBus.h"
#include "Kavo/Core/Assets/AssetLoader.h"
#include "Kavo/Core/Audio/AudioInstaller.h"
#include "Kavo/Core/CheatSystem/CheatsInstaller.h"
#include "Kavo/Core/DataProvider/DataProviderInstaller.h"
#include "Kavo/Core/FeatureManager/FeatureManagerInstaller.h"
#include "Kavo/Core/Presentation/AnimationMediator.h"
#include "Kavo/Core/Scopes/ScopesInstaller.h"
#include "Kavo/Core/Settings/SettingsService.h"
#include "Kavo/Core/Settings/UserSegmentSeed.h"
#include "Kavo/Core/Storage/StorageInstaller.h"
#include "Kavo/Core/TimerService/TimerServiceInstaller.h"
#include "Kavo/Core/Utility/AsyncProcessingQueue.h"
#include "Kavo/Core/Vibration/VibrationSystem.h"

namespace Kavo::Core {

void CoreInstaller::Install(ContainerBuilder& builder) {
    builder.Install<CheatsInstaller>();
    builder.Register<AsyncProcessingQueue>(Lifetime::Singleton).As<IAsyncProcessingQueue>();
    builder.Install<ScopesInstaller>();
    builder.Install<StorageInstaller>();
    builder.Install<DataProviderInstaller>();
    builder.Install<FeatureManagerInstaller>();
    builder.Install<TimerServiceInstaller>();
    builder.Install<AudioInstaller>();
    builder.Register<EventBus>(Lifetime::Singleton).As<IEventBus>();
    builder.Register<AnimationMediator>(Lifetime::Singleton).As<IAnimationMediator>();
    // Scoped, so that a lobby and a popup, for example, each get a loader of their own and don't
    // share what it has loaded.
    builder.Register<AssetLoader>(Lifetime::Scoped).As<IAssetLoader>();
    builder.Register<VibrationSystem>(Lifetime::Singleton).As<IVibrationSystem>();
    builder.Register<SettingsService>(Lifetime::Singleton).As<ISettingsService>();
    builder.Register<UserSegmentSeed>(Lifetime::Singleton).As<IUserSegmentSeed>();
    // Reads the seed now, as other threads only get what is known by then. If that fails, the game goes on with 0.
    builder.OnBuilt([](Resolver& scope) { RunReporting([&] { scope.Resolve<IUserSegmentSeed>()->Value(); }); });
}

}  // namespace Kavo::Core
