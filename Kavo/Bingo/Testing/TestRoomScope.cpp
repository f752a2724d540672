/*
 * Builds the container for module tests: test doubles take the place of the room's layout, sounds
 * and vibration, beside the bootstrap registrations of BingoRoomModule. The constructor then gives
 * the test layout a transform from the scene.
 */
#include "Kavo/Bingo/Testing/TestRoomScope.h"

#include "Kavo/Bingo/Modules/Core/Room/Assets/FallbackPathResolver.h"
#include "Kavo/Bingo/Modules/Core/Room/BingoRoomModule.h"
#include "Kavo/Core/Assets/AssetLoader.h"

namespace Kavo::Bingo {

TestRoomScope::TestRoomScope(const Installer& installer)
    : TestScene([&](ContainerBuilder& builder) {
          builder.Register<EventBus>(Lifetime::Singleton).As<IEventBus>();
          builder.Register<AssetLoader>(Lifetime::Scoped).As<IAssetLoader>();
          builder.Register<Room::TestRoom>(Lifetime::Singleton).As<Room::IRoomLayoutView>();
          builder.Register<Room::ResourceLocator>(Lifetime::Singleton).As<Room::IResourceLocator>();
          builder.Register<Room::FallbackPathResolver>(Lifetime::Singleton).As<Room::IFallbackPathResolver>();
          Room::BingoRoomModule::LoadAtBootstrap(builder);
          builder.Register<TestRoomSounds>(Lifetime::Singleton).As<Room::IAudioPlaybackService>();
          builder.Register<TestVibration>(Lifetime::Singleton).As<IVibrationSystem>();
          // The header's default argument is an empty installer, so it is called only if there is
          // one. It runs last, when the room's services are already registered.
          if (installer) {
              installer(builder);
          }
      }) {
    // The header's members are initialised after the base class, so Layout is already resolved
    // here. All three places share one transform.
    Layout->Cards = Layout->Panel = Layout->Place = &Game.World->Find("ScreensContainer")->OwnTransform();
}

}  // namespace Kavo::Bingo
