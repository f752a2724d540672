#pragma once

#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Core/Storage/StorageInstaller.h"

namespace App {

// For tests that begin in the lobby: a new player's first start waits at the terms. Call it before the game starts.
inline void AcceptTerms() {
    ContainerBuilder builder;
    builder.Install<Kavo::Core::StorageInstaller>();
    const auto scope = builder.Build();
    scope->Resolve<Kavo::Core::IKeyValueStorage>()->Set("local/terms_consent_gate/did_consent", true);
    scope->Dispose();
}

}  // namespace App
