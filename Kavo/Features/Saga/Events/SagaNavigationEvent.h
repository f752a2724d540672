#pragma once

namespace Kavo::Features::Saga {

// Asks the lobby to show the island with this id: the one where the player builds, or one to look at.
struct SagaNavigationEvent {
    std::string Id;
};

}  // namespace Kavo::Features::Saga
