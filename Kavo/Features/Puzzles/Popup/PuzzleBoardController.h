#pragma once

#include "Kavo/Core/A2BAnimation/A2BAnimationFactory.h"
#include "Kavo/Core/A2BAnimation/A2BProviders.h"
#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Features/Puzzles/Popup/PuzzlesPopupView.h"
#include "Kavo/Features/Puzzles/PuzzlesRunService.h"

namespace Kavo::Features::Puzzles {

// One puzzle: the player taps pieces, tokens fly there, and what is behind them shows. Ends when the whole picture has
// been seen.
class PuzzleBoardController final : public ControllerWithResultBase<Handle<PuzzlesPopupView>> {
public:
    PuzzleBoardController(Ref<PuzzlesFeatureConfiguration> configuration, Ref<IPuzzlesRunService> run,
                          Ref<IA2BAnimationFactory> flights, Ref<IA2BFlyingPrefabProvider> prefabs,
                          Ref<IUiAnalyticsTracker> analytics)
        : _configuration(std::move(configuration)),
          _run(std::move(run)),
          _flights(std::move(flights)),
          _prefabs(std::move(prefabs)),
          _analytics(std::move(analytics)) {}

private:
    void OnStart() override;
    void SetupPuzzle();
    // Whether the board still shows the current puzzle and its prices. The server may have changed them since the board
    // was set up.
    bool IsUpToDate() const;
    void OnPieceClicked(int pieceIndex);
    Task<> RevealAsync(int pieceIndex, CancellationToken token);
    Task<> FlyTokensAsync(int pieceIndex, CancellationToken token);
    Task<> CelebrateAsync(CancellationToken token);

    Ref<PuzzlesFeatureConfiguration> _configuration;
    Ref<IPuzzlesRunService> _run;
    Ref<IA2BAnimationFactory> _flights;
    Ref<IA2BFlyingPrefabProvider> _prefabs;
    Ref<IUiAnalyticsTracker> _analytics;
    int _puzzleIndex = 0;
    std::vector<int> _prices;
    std::vector<Task<>> _reveals;
};

}  // namespace Kavo::Features::Puzzles
