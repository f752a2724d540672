#pragma once

#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Core/Storage/StorageInstaller.h"
#include "Kavo/Features/RateUs/RateUsFeature.h"

namespace App {

// For tests that begin in the lobby: a new player's first start waits at the terms, and later on he is asked to rate
// the game. Call it before the game starts.
inline void AcceptTerms() {
    ContainerBuilder builder;
    builder.Install<Kavo::Core::StorageInstaller>();
    const auto scope = builder.Build();
    const auto storage = scope->Resolve<Kavo::Core::IKeyValueStorage>();
    storage->Set("local/terms_consent_gate/did_consent", true);
    storage->Set("rate_us/state", Kavo::Features::RateUs::RateUsStateDto{.HasRated = true});
    scope->Dispose();
}

}  // namespace App
