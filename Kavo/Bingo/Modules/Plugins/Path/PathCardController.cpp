/*
 * Loads the views of one card's characters and targets, and then plays a walk for each request
 * that names this card. The walk itself is worked out by the movement object, which calls back
 * here for positions and for collecting a target. Each request registers two tasks: one holds back
 * the end of the round until the walk is over, the other holds back the card's next bingo until
 * the views are hidden too, if asked for. Walks that overlap queue on one lock.
 */
#include "Kavo/Bingo/Modules/Plugins/Path/PathCardController.h"

namespace Kavo::Bingo::Path {

static const ClassLogger Log("PathCardController");

Task<> PathCardController::FlowAsync(CancellationToken token) {
    const auto layout = Args()->View()->Layout();
    const auto panels = layout->BottomPanelContainer()->Owner().AllInChildren<ItemSlotsView>(true);
    _progressPanel = panels.empty() ? nullptr : panels[0];
    _movement = PathCharacterMovement::Create(
        _infoProvider->InfoModel().value_or(PathInfoModel()).MechanicType, _roundConfig->RoundConfig(),
        {.GetDaubedCells = [card = Args()] { return CellSet::DaubedOf(*card); },
         .GetCellPosition = [this](int cellIndex) { return GetCellPosition(cellIndex); },
         .GetHeaderPosition = [this](int cellIndex) { return GetHeaderPosition(cellIndex); },
         .CollectTargetAsync =
             [this](int cellIndex, CancellationToken collecting) {
                 return CollectTargetAsync(cellIndex, std::move(collecting));
             }});

    std::vector<Task<>> adding;
    for (const auto& character : _movement->Characters()) {
        adding.push_back(AddCharacterAsync(character, token));
    }
    // For columns this list is empty, so no target views are loaded.
    for (const int cellIndex : _movement->GetTargetCellIndexes()) {
        adding.push_back(AddTargetAsync(cellIndex, token));
    }
    co_await WhenAll(std::move(adding));
    // Subscribes only after all views are loaded, because a walk uses the character's view, which
    // is null until then.
    UntilStopped(_flowCoordinator->MovementRequested().Subscribe(this, &PathCardController::OnMovementRequested));
    // The characters walk over the cells that are daubed from the start.
    Move(false);
}

Vector3 PathCardController::GetCellPosition(int cellIndex) const {
    return Args()->CellsByIndexes().at(cellIndex)->View()->CellTransform()->Position();
}

Vector3 PathCardController::GetHeaderPosition(int cellIndex) const {
    auto position = GetCellPosition(cellIndex);
    // Only the height comes from the header, so the position stays in the cell's column.
    position.Y = Args()->View()->Layout()->HeaderContainer()->Position().Y;
    return position;
}

template <class TView>
Task<Handle<TView>> PathCardController::CreateViewAsync(std::string key, CancellationToken token) {
    return LoadViewAsync<TView>(std::move(key), &Args()->View()->Layout()->AnimationContainer()->Owner(),
                                std::move(token));
}

Task<> PathCardController::AddCharacterAsync(Ref<PathCharacter> character, CancellationToken token) {
    character->View = co_await CreateViewAsync<IPathCharacterView>(_assetPathProvider->CharacterView(), token);
    character->View->SetWorldPosition(_movement->GetInitialWorldPosition(*character));
}

Task<> PathCardController::AddTargetAsync(int cellIndex, CancellationToken token) {
    const auto view = co_await CreateViewAsync<IPathTargetView>(_assetPathProvider->TargetView(), token);
    view->SetWorldPosition(GetCellPosition(cellIndex));
    _targetViews[cellIndex] = view;
}

void PathCardController::OnMovementRequested(PathMovementRequest request) {
    if (request.CardId == Args()->Id()) {
        Move(request.ShouldHideViews);
    }
}

// Has the characters walk. The end of the round waits until they have arrived. The card's next bingo also waits until
// they are hidden, if `shouldHideViews` is set.
void PathCardController::Move(bool shouldHideViews) {
    const auto walked = std::make_shared<CompletionSource<>>();
    const auto shown = std::make_shared<CompletionSource<>>();
    // Both tasks are added before the walk is started and before the handler returns, as the
    // coordinator requires. Added later, the bingo could go ahead without waiting.
    Forget(_roundEndTaskAwaiter->AddTask(walked->Task()));
    _preBingoTaskAwaiter->AddTask(Args()->Id(), shown->Task());
    Forget(MoveAsync(shouldHideViews, walked, shown, LifetimeToken()), Log, LifetimeToken());
}

Task<> PathCardController::MoveAsync(bool shouldHideViews, Ref<CompletionSource<>> walked,
                                     Ref<CompletionSource<>> shown, CancellationToken token) {
    // Lets the end of the round and the next bingo go on even when the movement fails or never begins.
    const Subscription end([walked, shown] {
        // After a normal run both are complete already, so these calls then do nothing.
        walked->TryComplete();
        shown->TryComplete();
    });
    const auto turn = co_await _moving.Enter(token);
    co_await _movement->MoveAlongDaubedCellsAsync(token);
    // The end of the round doesn't wait for the hiding below, only the next bingo does.
    walked->TryComplete();
    if (shouldHideViews) {
        co_await HideViewsAsync(token);
    }
    shown->TryComplete();
}

Task<> PathCardController::CollectTargetAsync(int cellIndex, CancellationToken token) {
    // Takes the view out of the map before its animation starts. A second call for the same cell
    // then finds nothing and returns, so a target is counted once, and HideViewsAsync doesn't
    // animate it again.
    const auto target = _targetViews.extract(cellIndex);
    if (target.empty()) {
        co_return;
    }
    co_await target.mapped()->PlayCollectAnimationAsync(token);
    if (_progressPanel) {
        _progressPanel->SetFoundCount(++_collectedTargetCount);
    }
}

Task<> PathCardController::HideViewsAsync(CancellationToken token) {
    std::vector<Task<>> hiding{_movement->HideCharactersAsync(token)};
    for (const auto& [cellIndex, view] : _targetViews) {
        // Targets that nobody has reached play the same animation, but the count on the panel
        // doesn't rise for them.
        hiding.push_back(view->PlayCollectAnimationAsync(token));
    }
    return WhenAll(std::move(hiding));
}

}  // namespace Kavo::Bingo::Path
