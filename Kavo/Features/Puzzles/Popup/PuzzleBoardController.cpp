/*
 * Plays one puzzle on the board, from the first tap to the final animation. A tap is checked
 * against the current configuration and then passed to the run service, which decides whether the
 * piece is cleared; only after that do tokens fly and the piece open. These animations aren't
 * awaited by the tap, so several pieces can open at once. _puzzleIndex and _prices are a snapshot
 * of what the board shows, and the controller ends early once it is outdated.
 */
#include "Kavo/Features/Puzzles/Popup/PuzzleBoardController.h"

#include "Engine/Scene/Layers.h"
#include "Kavo/Core/Analytics/UiLabels.h"

namespace Kavo::Features::Puzzles {

static const ClassLogger Log("PuzzleBoardController");

void PuzzleBoardController::OnStart() {
    ControllerWithResultBase::OnStart();
    SetupPuzzle();
    UntilStopped(Args()->Board()->PieceClicked.Subscribe(this, &PuzzleBoardController::OnPieceClicked));
}

void PuzzleBoardController::SetupPuzzle() {
    const auto board = Args()->Board();
    _puzzleIndex = _run->CurrentPuzzleIndex().Value();
    _prices = PuzzleConverter::GetPuzzles(*_configuration).at(static_cast<std::size_t>(_puzzleIndex)).Prices;
    board->Setup(static_cast<int>(_prices.size()));
    board->SetupImageVariant(_puzzleIndex);
    for (int i = 0; i < std::ssize(_prices); i++) {
        board->SetPrice(i, _prices[static_cast<std::size_t>(i)]);
    }
    // Comes after the prices, because SetPrice() switches the price view on and would show it
    // again on a cleared piece.
    for (const int piece : _run->CurrentClearedPieces()) {
        board->SetPieceCleared(piece);
    }
}

bool PuzzleBoardController::IsUpToDate() const {
    const auto puzzles = PuzzleConverter::GetPuzzles(*_configuration);
    // The range is checked before the list is indexed, because the configuration may have become
    // shorter: with index 3 and only 3 puzzles left, the board counts as outdated.
    return _run->CurrentPuzzleIndex().Value() == _puzzleIndex && _puzzleIndex < std::ssize(puzzles) &&
           puzzles[static_cast<std::size_t>(_puzzleIndex)].Prices == _prices;
}

void PuzzleBoardController::OnPieceClicked(int pieceIndex) {
    _analytics->TrackAction(UiScreens::PuzzlesPopup, UiButtons::Buy);
    if (!IsUpToDate()) {
        // The puzzle has changed, and the player must not pay for other pieces than he sees.
        Complete();
        return;
    }
    bool isCompleted = false;
    {
        // The subscription lives only in this block, so it hears just what this one call
        // completes, and never outlives the local flag that it writes to.
        const auto completed =
            _run->PuzzleCompleted().Subscribe([&](int puzzleIndex) { isCompleted = puzzleIndex == _puzzleIndex; });
        if (!_run->TryClearPieceOnCurrentPuzzle(pieceIndex)) {
            return;
        }
    }
    Args()->Board()->SetPiecePending(pieceIndex);
    // The run service has cleared the piece by now and this only shows it, so a failed animation
    // doesn't undo the move. The task is kept for CelebrateAsync().
    _reveals.push_back(RevealAsync(pieceIndex, LifetimeToken()));
    if (isCompleted) {
        StartFlow(CelebrateAsync(LifetimeToken()));
    }
}

Task<> PuzzleBoardController::RevealAsync(int pieceIndex, CancellationToken token) {
    const auto board = Args()->Board();
    co_await FlyTokensAsync(pieceIndex, token);
    token.ThrowIfCancelled();
    co_await board->PlayPieceRevealEffectAsync(pieceIndex, token);
}

// Flies as many tokens as the piece costs; the price on the piece falls with each that arrives.
Task<> PuzzleBoardController::FlyTokensAsync(int pieceIndex, CancellationToken token) {
    const auto view = Args();
    const auto preset = view->TokenPreset();
    // A piece that costs nothing still sends one token.
    const int count = std::max(_prices[static_cast<std::size_t>(pieceIndex)], 1);
    // Spreads the starts so that the last token lands when the total time is over. With a total of
    // 2 s, a flight of 0.8 s and 5 tokens, the delay is 1.2 / 4 * 1000 = 300 ms. A single token
    // has no gap to divide by.
    const float rest = view->Board()->TokenBarrageTotalDurationSeconds() - preset->Duration;
    const auto left = std::make_shared<int>(count);
    auto flight = _flights->Create3D(_prefabs->GetFlying3DPrefab(std::string(Enums::Name(SkuId::PuzzlesToken))));
    flight->WithPreset(preset)
        .WithAmount(count)
        .WithSpawnDelay(count > 1 ? std::max(0.0f, rest / static_cast<float>(count - 1)) * 1000 : 0)
        .WithStartRectTransform(view->BalancePanel()->SkuAnchor())
        .WithEndRectTransform(view->Board()->GetPieceRectTransform(pieceIndex), true)
        .WithOverrideLayer(Layers::Index("A2B3D"))
        .OnObjectArrived([board = view->Board(), pieceIndex, left](int, Handle<IFlying3DObject>) {
            *left = std::max(0, *left - 1);
            // The callback holds a handle to the board instead of `this`, and skips the price if
            // the board is gone.
            if (board) {
                board->SetPrice(pieceIndex, *left);
            }
        });
    co_await flight->PlayAsync(token);
}

Task<> PuzzleBoardController::CelebrateAsync(CancellationToken token) {
    // Waits for all pieces, because the last one may be revealed before earlier ones.
    for (const auto& reveal : std::vector(_reveals)) {
        // Settled() returns a failure as a value, so one broken reveal is logged and the
        // celebration still follows. The loop runs over a copy, because a reveal added during the
        // wait would invalidate its iterators.
        if (const auto shown = co_await Settled(reveal); shown.IsFailed()) {
            LogTaskError(Log, shown.Error());
        }
    }
    // The loop throws nothing for reveals that were stopped, so a cancellation is noticed here,
    // before the view is used.
    token.ThrowIfCancelled();
    const auto view = Args();
    view->ProgressBar()->SetProgress(_run->CurrentPuzzleIndex().Value());
    view->Board()->PlayCompletedPanelAppearAnimation();
    co_await view->Board()->PlayCompletionAnimationAsync(token);
    Complete();
}

}  // namespace Kavo::Features::Puzzles
