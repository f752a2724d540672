#pragma once

#include "Kavo/Core/CheatSystem/BaseCheatsTabHandler.h"

namespace Kavo::Features::Lobby {

// Shows the lobby as after a round, though nobody has played one. The rewards that it shows are really paid.
class LobbyCheatsTabHandler final : public BaseCheatsTabHandler {
public:
    static constexpr int PostRoundCheatQuestPoints = 100;

    LobbyCheatsTabHandler(Ref<ICheatsTabRegistry> registry, Ref<Resolver> lobby)
        : BaseCheatsTabHandler(std::move(registry)), _lobby(std::move(lobby)) {}

private:
    std::string TabId() const override { return "Lobby"; }
    int TabPriority() const override { return 7; }
    void BuildContent() override;
    Task<> TriggerPostRoundFinishFlowAsync();
    void PayRewards();

    Ref<Resolver> _lobby;
};

}  // namespace Kavo::Features::Lobby
