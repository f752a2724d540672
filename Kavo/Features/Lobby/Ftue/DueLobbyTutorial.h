#pragma once

#include "Kavo/Features/Ftue/IFtueProgressService.h"
#include "Kavo/Features/Saga/ISagaSceneDataProvider.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"

namespace Kavo::Features::Lobby {

enum class LobbyTutorial : std::uint8_t { None, FirstItemPurchase, SceneCompleted };

// Which tutorial the lobby has for the player now.
class DueLobbyTutorial final : public Object {
public:
    DueLobbyTutorial(Ref<Ftue::IFtueProgressService> progress, Ref<Saga::ISagaSceneDataProvider> scene,
                     Ref<SkuSystem::IBalanceService> balances)
        : _progress(std::move(progress)), _scene(std::move(scene)), _balances(std::move(balances)) {}

    LobbyTutorial Get() const {
        // The lobby's two tutorials lead to the island. If there is nothing to buy there, the player couldn't leave the
        // first tutorial, and the second would make him pay again for what he has built.
        if (!_scene->HasUnpurchasedItems()) {
            return LobbyTutorial::None;
        }
        if (!_progress->IsStepCompleted(Ftue::FtueStepKey::LobbyFtueFirstItemPurchase)) {
            return LobbyTutorial::FirstItemPurchase;
        }
        return _balances->GetBalance(SkuId::Stars) >= _scene->UnpurchasedItemsPriceInStars() &&
                       !_progress->IsStepCompleted(Ftue::FtueStepKey::LobbyFtueSceneCompleted)
                   ? LobbyTutorial::SceneCompleted
                   : LobbyTutorial::None;
    }

private:
    Ref<Ftue::IFtueProgressService> _progress;
    Ref<Saga::ISagaSceneDataProvider> _scene;
    Ref<SkuSystem::IBalanceService> _balances;
};

}  // namespace Kavo::Features::Lobby
