#pragma once

#include "Kavo/Core/CheatSystem/BaseCheatsTabHandler.h"
#include "Kavo/Core/Presentation/AnimationMediator.h"
#include "Kavo/Features/Saga/Cheats/SagaStateCheat.h"

namespace Kavo::Features::Saga {

// Puts the player on any island, at its beginning or before its reward.
class SagaCheatsTabHandler final : public BaseCheatsTabHandler {
public:
    SagaCheatsTabHandler(Ref<ICheatsTabRegistry> registry, Lazy<ISagaProgressionModel> progression,
                         Lazy<ISagaModel> saga, Lazy<SagaSaveCommand> save, Lazy<IAnimationMediator> animations,
                         Lazy<SagaStateCheat> cheat)
        : BaseCheatsTabHandler(std::move(registry)),
          _progression(std::move(progression)),
          _saga(std::move(saga)),
          _save(std::move(save)),
          _animations(std::move(animations)),
          _cheat(std::move(cheat)) {}

private:
    std::string TabId() const override { return "Saga"; }
    int TabPriority() const override { return 5; }
    void BuildContent() override;
    void RestartCurrentScene();

    Lazy<ISagaProgressionModel> _progression;
    Lazy<ISagaModel> _saga;
    Lazy<SagaSaveCommand> _save;
    Lazy<IAnimationMediator> _animations;
    Lazy<SagaStateCheat> _cheat;
};

}  // namespace Kavo::Features::Saga
