#pragma once

#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Core/Storage/StorageInstaller.h"
#include "Kavo/Features/Ftue/IFtueProgressService.h"
#include "Kavo/Features/RateUs/RateUsFeature.h"
#include "Kavo/Features/Room/RoomFeature.h"

// These functions store what a test's player has done before. Call them before the game starts.
namespace App {

namespace FtueStepKey = Kavo::Features::Ftue::FtueStepKey;

template <class TAction>
void ChangeStoredState(const TAction& action) {
    ContainerBuilder builder;
    builder.Install<Kavo::Core::StorageInstaller>();
    const auto scope = builder.Build();
    action(*scope->Resolve<Kavo::Core::IKeyValueStorage>());
    scope->Dispose();
}

// For tests that begin in the lobby: a new player begins in the first room's round, and is then led through the lobby.
inline void SkipWelcomeRound(int room = 2) {
    ChangeStoredState([room](auto& storage) {
        storage.Set("room/state", Kavo::Features::Room::RoomTargetProgressionDto{.CurrentRoomNumber = room});
        storage.Set("ftue/completed_steps", std::vector<std::string>{FtueStepKey::LobbyFtueFirstItemPurchase,
                                                                     FtueStepKey::LobbyFtueSceneCompleted});
    });
}

// Accepts the terms, at which a new player's first start waits, and spares the test the later request to rate the game.
inline void AcceptTerms() {
    ChangeStoredState([](auto& storage) {
        storage.Set("local/terms_consent_gate/did_consent", true);
        storage.Set("rate_us/state", Kavo::Features::RateUs::RateUsStateDto{.HasRated = true});
    });
}

}  // namespace App
