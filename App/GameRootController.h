#pragma once

namespace App {

// Runs one turn of the app after the other: a turn ends when somebody asks for a restart, or when it fails, and the
// next one builds everything anew. Turns never overlap.
class GameRootController final : public RootController {
private:
    void OnStart() override;
    Task<> FlowAsync(CancellationToken token);
};

}  // namespace App
