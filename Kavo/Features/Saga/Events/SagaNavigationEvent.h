#pragma once

namespace Kavo::Features::Saga {

// Asks for an island to be shown, by its id: where the player builds, or one to look at.
struct SagaNavigationEvent {
    std::string Id;
};

}  // namespace Kavo::Features::Saga
