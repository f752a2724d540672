#pragma once

#include "Kavo/Core/UI/UIPlaceholder.h"

namespace App {

// Runs one turn of the app after the other: a turn ends when somebody asks for a restart, or when it fails, and the
// next one builds everything anew. Turns never overlap. If the next one has to wait, a message tells the player.
class GameRootController final : public RootController {
public:
    explicit GameRootController(Ref<UIPlaceholder> placeholder) : _placeholder(std::move(placeholder)) {}

private:
    void OnStart() override;
    Task<> FlowAsync(CancellationToken token);

    Ref<UIPlaceholder> _placeholder;
};

}  // namespace App
