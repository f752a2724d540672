/*
 * Declares a cheats tab that is filled on activation and rebuilt whenever tutorial progress
 * changes, for as long as it is active.
 */
#pragma once

#include "Kavo/Cheats/SkipFtueCheat.h"
#include "Kavo/Core/CheatSystem/BaseCheatsTabHandler.h"

namespace Kavo::Cheats {

// Shows which tutorials the player has completed, and changes one or all of them.
class FtueCheatsTabHandler final : public BaseCheatsTabHandler {
public:
    FtueCheatsTabHandler(Ref<ICheatsTabRegistry> registry, Lazy<Features::Ftue::IFtueProgressService> ftue,
                         Lazy<SkipFtueCheat> cheat)
        : BaseCheatsTabHandler(std::move(registry)), _ftue(std::move(ftue)), _cheat(std::move(cheat)) {}

    void Activate(SceneObject& content) override;
    void Deactivate() override;

private:
    std::string TabId() const override { return "FTUE"; }
    int TabPriority() const override { return 10; }
    void BuildContent() override;
    static Task<> ReportFailureAsync(Task<bool> skipping);

    // Lazy, so that creating the handler doesn't create the service; that happens on first use.
    Lazy<Features::Ftue::IFtueProgressService> _ftue;
    Lazy<SkipFtueCheat> _cheat;
    // Held only between Activate and Deactivate.
    Subscription _progressUpdated;
};

}  // namespace Kavo::Cheats
