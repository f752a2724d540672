#include "App/Cards/CardsScene.h"

#include "App/Cards/DealController.h"
#include "Kavo/Core/Assets/AssetLoader.h"
#include "Kavo/Core/Audio/AudioInstaller.h"
#include "Kavo/Core/Controllers/ControllerFactory.h"
#include "Kavo/Core/Logging/AnnaloExtension.h"
#include "Kavo/Core/Logging/LoggingInstaller.h"
#include "Kavo/Core/Presentation/AnimationMediator.h"
#include "Kavo/Core/Scopes/ScopesInstaller.h"
#include "Kavo/Core/UI/SceneInstaller.h"
#include "Kavo/Core/Vibration/VibrationSystem.h"

namespace App {

COMPONENT(CardsScene);

static const ClassLogger Log("CardsScene");

class CardsScene::Tree final : public RootController {
public:
    using ControllerBase::ExecuteAndWaitResultAsync;
};

void CardsScene::OnCreated() {
    Component::OnCreated();
    ContainerBuilder builder;
    builder.Install(SceneInstaller{Owner()});
    builder.Install<LoggingInstaller>();
    builder.Install<AudioSettingsInstaller>();
    builder.Install<AudioInstaller>();
    builder.Install<ScopesInstaller>();
    builder.Register<ControllerFactory>(Lifetime::Scoped).As<IControllerFactory>();
    builder.Register<EventBus>(Lifetime::Singleton).As<IEventBus>();
    builder.Register<AnimationMediator>(Lifetime::Singleton).As<IAnimationMediator>();
    builder.Register<Core::AssetLoader>(Lifetime::Scoped).As<IAssetLoader>();
    builder.Register<VibrationSystem>(Lifetime::Singleton).As<IVibrationSystem>();
    _scope = builder.Build();
    _tree = _scope->Create<Tree>();
    _tree->LaunchTree(LifetimeToken());
    _dealTwo = _table->DealTwo().Subscribe(this, [](CardsScene* self) { self->Deal(2); });
    _dealFour = _table->DealFour().Subscribe(this, [](CardsScene* self) { self->Deal(4); });
    Deal(2);
}

void CardsScene::OnDestroyed() {
    _dealing.Cancel();
    _scope->Dispose();
    Component::OnDestroyed();
}

void CardsScene::Deal(std::size_t cardCount) {
    std::exchange(_dealing, CancellationSource()).Cancel();
    Forget(DealAsync(cardCount, _dealing.Token()), this, &CardsScene::OnDealFailed);
}

Task<> CardsScene::DealAsync(std::size_t cardCount, CancellationToken token) {
    // The deal before has to be gone.
    co_await NextFrame(token);
    co_await _tree->ExecuteAndWaitResultAsync<DealController>({_table, cardCount}, token);
}

void CardsScene::OnDealFailed(std::exception_ptr error) {
    AnnaloExtension::LogTaskError(Log, error);
}

}  // namespace App
