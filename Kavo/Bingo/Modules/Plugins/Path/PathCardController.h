/*
 * Ties the walks on one card to that card's bingos and to the end of the round. FlowAsync prepares
 * the views and the movement first and listens for requests last, so the handlers can rely on
 * both. From then on each request passes through Move, which registers what others have to wait
 * for, and MoveAsync, which does the walking.
 */
#pragma once

#include "Kavo/Bingo/Common/Views/ItemSlotsView.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Presentation/PreBingoTaskAwaiter.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundEndTaskAwaiter.h"
#include "Kavo/Bingo/Modules/Plugins/Path/PathAssetPathProvider.h"
#include "Kavo/Bingo/Modules/Plugins/Path/PathBingoFlowCoordinator.h"
#include "Kavo/Bingo/Modules/Plugins/Path/PathCharacterMovement.h"

namespace Kavo::Bingo::Path {

// Puts the characters and their targets on a card, and has them walk when the coordinator asks for it.
class PathCardController final : public ViewControllerWithResultBase<Ref<BingoCards::IBingoCard>> {
public:
    PathCardController(Ref<PathBingoFlowCoordinator> flowCoordinator, Ref<IPathInfoProvider> infoProvider,
                       Ref<PathRoundConfigService> roundConfig, Ref<PathAssetPathProvider> assetPathProvider,
                       Ref<BingoCards::IPreBingoTaskAwaiter> preBingoTaskAwaiter,
                       Ref<Room::IRoundEndTaskAwaiter> roundEndTaskAwaiter)
        : _flowCoordinator(std::move(flowCoordinator)),
          _infoProvider(std::move(infoProvider)),
          _roundConfig(std::move(roundConfig)),
          _assetPathProvider(std::move(assetPathProvider)),
          _preBingoTaskAwaiter(std::move(preBingoTaskAwaiter)),
          _roundEndTaskAwaiter(std::move(roundEndTaskAwaiter)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;

    Vector3 GetCellPosition(int cellIndex) const;
    Vector3 GetHeaderPosition(int cellIndex) const;
    template <class TView>
    Task<Handle<TView>> CreateViewAsync(std::string key, CancellationToken token);
    // Needs `_movement`, which gives the place where the character starts.
    Task<> AddCharacterAsync(Ref<PathCharacter> character, CancellationToken token);
    Task<> AddTargetAsync(int cellIndex, CancellationToken token);
    void OnMovementRequested(PathMovementRequest request);
    void Move(bool shouldHideViews);
    // Completes `walked` and `shown` however it ends, so that nothing waits for them forever.
    Task<> MoveAsync(bool shouldHideViews, Ref<CompletionSource<>> walked, Ref<CompletionSource<>> shown,
                     CancellationToken token);
    Task<> CollectTargetAsync(int cellIndex, CancellationToken token);
    Task<> HideViewsAsync(CancellationToken token);

    Ref<PathBingoFlowCoordinator> _flowCoordinator;
    Ref<IPathInfoProvider> _infoProvider;
    Ref<PathRoundConfigService> _roundConfig;
    Ref<PathAssetPathProvider> _assetPathProvider;
    Ref<BingoCards::IPreBingoTaskAwaiter> _preBingoTaskAwaiter;
    Ref<Room::IRoundEndTaskAwaiter> _roundEndTaskAwaiter;
    // Null until FlowAsync has created it, which happens before the first Move.
    Ref<PathCharacterMovement> _movement;
    std::map<int, Handle<IPathTargetView>> _targetViews;  // by cell, until they are collected
    Handle<ItemSlotsView> _progressPanel;                 // null unless one character has many targets
    // Counts over all characters of the card, and only while there is a panel to show it.
    int _collectedTargetCount = 0;
    // Lets one walk run at a time. A character's current cell changes only on arrival, so a second
    // walk begun earlier would start from the old cell.
    AsyncLock _moving;
};

}  // namespace Kavo::Bingo::Path
