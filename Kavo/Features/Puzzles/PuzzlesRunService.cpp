/*
 * Keeps the player's progress through a ring of puzzles: the current index, the cleared pieces and
 * the ids of what was completed last, all held in _state. Changes of the configuration or the
 * state lead to Refresh, which creates missing state, adopts a new launch, repairs progress that
 * no longer fits, and then tells the listeners. Purchases, completions and the reset run inside
 * StoreOrRevert, so that tokens, rewards and progress are stored together or not at all. What
 * others should hear of a purchase waits in RunAfterCommit until it is stored.
 */
#include "Kavo/Features/Puzzles/PuzzlesRunService.h"

#include "Kavo/Core/FeatureManager/StoreOrRevert.h"

namespace Kavo::Features::Puzzles {

using namespace SkuSystem::BalanceMovementConsts;

static constexpr auto BalanceSource = "Puzzle";

// Compares with the signed std::ssize, so that -1 counts as too small and isn't converted to a
// huge number. The result refers into the list: with a temporary such as Puzzles() it must be used
// up within the same statement.
template <class T>
static const T& At(const std::vector<T>& list, int index, const char* parameter) {
    if (index < 0 || index >= std::ssize(list)) {
        throw ArgumentError(parameter, Text::Format("There are {0}, counted from 0; {1} is none.", list.size(), index));
    }
    return list[static_cast<std::size_t>(index)];
}

void PuzzlesRunService::Activate() {
    // The first refresh runs before the service listens, so that its own changes can't call back
    // into it through these subscriptions.
    RefreshEvent();
    _subscriptions.push_back(_configuration->Changed().Subscribe(this, &PuzzlesRunService::RefreshEvent));
    _subscriptions.push_back(_state->Changed().Subscribe(this, &PuzzlesRunService::RefreshState));
}

void PuzzlesRunService::Deactivate() {
    _subscriptions.clear();
}

std::string PuzzlesRunService::GrandRewardId() const {
    // Without puzzles this is -1, which At() refuses.
    const auto last = TotalPuzzlesCount() - 1;
    return At(Puzzles(), last, "puzzle").Reward.RewardId.value_or("");
}

std::vector<int> PuzzlesRunService::CurrentClearedPieces() const {
    const auto data = _state->Data();
    return data ? data->ClearedPieces : std::vector<int>();
}

std::string PuzzlesRunService::GetAssetIdForPuzzle(int index) const {
    return At(Puzzles(), index, "index").AssetId;
}

int PuzzlesRunService::GetPiecePrice(int puzzleIndex, int pieceIndex) const {
    return At(At(Puzzles(), puzzleIndex, "puzzleIndex").Prices, pieceIndex, "pieceIndex");
}

void PuzzlesRunService::EnsureState() {
    if (!_state->Data()) {
        _state->SetData(std::make_shared<PuzzlesRunState>());
        // A failure to store is only reported, so that the refresh goes on with the new state in
        // memory.
        RunReporting([this] { _state->Save(); });
    }
}

void PuzzlesRunService::Save() const {
    // Needs existing state. Until a launch has been adopted, the progress is stored under the
    // default event id.
    _state->Save(_state->Data()->LaunchEventId.value_or(FeatureEventIds::Default));
}

// Keeps the stored index and the observable one equal. It doesn't save; that is left to the
// caller.
void PuzzlesRunService::SetPuzzleIndex(int index) {
    _state->Data()->CurrentPuzzleIndex = index;
    _currentPuzzleIndex.SetValue(index);
}

void PuzzlesRunService::RefreshEvent() {
    const auto puzzles = Puzzles();
    for (const auto& puzzle : puzzles) {
        // The contents must be registered before the refresh, because Repair may complete a
        // puzzle, and the claim names its reward by id only.
        _rewards->SetRewardContent(*puzzle.Reward.RewardId, puzzle.Reward);
    }
    Refresh(puzzles);
}

void PuzzlesRunService::RefreshState() {
    Refresh(Puzzles());
}

void PuzzlesRunService::Refresh(const std::vector<PuzzleConfig>& puzzles) {
    EnsureState();
    // Without a running event the progress stays as it is, because the event may be missing from one answer of the
    // server only.
    const bool canRun = _tracker->CanRun();
    if (canRun) {
        AdoptLaunch();
    }
    if (canRun && !puzzles.empty() && !_isRepairing) {
        // A repair that can't be stored reverts the state, which calls this function again.
        _isRepairing = true;
        // Clears the flag on each way out, also when the repair throws.
        const Subscription end([this] { _isRepairing = false; });
        RunReporting([&] { Repair(puzzles); });
    }
    // Repair may have written index 0 to the state alone, so the observable index catches up here.
    SetPuzzleIndex(_state->Data()->CurrentPuzzleIndex);
    _refreshed.RaiseReporting();
}

// Starts over if the progress belongs to another event, or to none yet. The entry isn't checked
// for null, so this may be called only while the tracker says that the event can run.
void PuzzlesRunService::AdoptLaunch() {
    const auto entry = _configuration->GetActiveEntry();
    if (_state->Data()->LaunchEventId != entry->EventId) {
        // The new id goes in first, because ResetProgress carries it over and clears everything
        // else.
        _state->Data()->LaunchEventId = entry->EventId;
        ResetProgress();
    }
}

void PuzzlesRunService::ResetProgress() {
    *_state->Data() = {.LaunchEventId = _state->Data()->LaunchEventId};
    SetPuzzleIndex(0);
    RunReporting([this] { Save(); });
}

void PuzzlesRunService::Repair(const std::vector<PuzzleConfig>& puzzles) {
    auto& state = *_state->Data();
    // With the index at 1 and a single puzzle left, the player starts again at puzzle 0. His
    // pieces belonged to the other puzzle, so they go, too.
    if (state.CurrentPuzzleIndex < 0 || state.CurrentPuzzleIndex >= std::ssize(puzzles)) {
        state.CurrentPuzzleIndex = 0;
        state.ClearedPieces.clear();
        Save();
        return;
    }
    const auto size = puzzles[static_cast<std::size_t>(state.CurrentPuzzleIndex)].Size;
    if (std::erase_if(state.ClearedPieces, [size](int piece) { return piece < 0 || piece >= size; }) > 0) {
        Save();
    }
    // A puzzle that shrank may be full without another purchase: with piece 0 cleared and the size
    // down from 3 to 1, 1 >= 1 completes it.
    if (std::ssize(state.ClearedPieces) >= size) {
        StoreOrRevert(*_storage, *_state, [&] { CompletePuzzle(puzzles); });
    }
}

bool PuzzlesRunService::TryClearPieceOnCurrentPuzzle(int pieceIndex) {
    const auto data = _state->Data();
    if (!data || !_tracker->CanRun()) {
        return false;
    }
    // Kept in a local, because the puzzle below refers into it and CompletePuzzle needs the whole
    // list.
    const auto puzzles = Puzzles();
    const auto& puzzle = At(puzzles, data->CurrentPuzzleIndex, "puzzle");
    const int price = At(puzzle.Prices, pieceIndex, "pieceIndex");
    // The balance is asked about last, so only for a piece that is still open and has a price.
    if (std::ranges::find(data->ClearedPieces, pieceIndex) != data->ClearedPieces.end() || price < 1 ||
        !_balances->EnsureEnoughBalance(SkuId::PuzzlesToken, price)) {
        return false;
    }
    StoreOrRevert(*_storage, *_state, [&] {
        {
            // The context covers the spending only. It ends before CompletePuzzle opens its own
            // for the reward.
            auto context =
                _balanceContext->CreateContext(BalanceSource, ActionConsume, SourceIdTbd, data->CurrentPuzzleIndex);
            _balances->TrySpend(SkuId::PuzzlesToken, price);
        }
        data->ClearedPieces.push_back(pieceIndex);
        // Set before either branch below, because both of them save.
        data->CompletedMilestoneId = puzzle.MilestoneIds[static_cast<std::size_t>(pieceIndex)];
        if (std::ssize(data->ClearedPieces) < puzzle.Size) {
            Save();
        } else {
            CompletePuzzle(puzzles);
        }
        // Registered after CompletePuzzle has registered its own calls, so listeners hear of the
        // completed puzzle before the changed progress.
        _storage->RunAfterCommit(this, [](PuzzlesRunService* self) { self->_progressChanged.RaiseReporting(); });
    });
    return true;
}

void PuzzlesRunService::CompletePuzzle(const std::vector<PuzzleConfig>& puzzles) {
    auto& state = *_state->Data();
    // Copied, because the index moves on below while the reward and the event still mean this
    // puzzle.
    const int completed = state.CurrentPuzzleIndex;
    const auto rewardId = PuzzleRewardIds::GetPuzzleRewardId(completed);
    state.ClearedPieces.clear();
    state.CompletedTierId = puzzles[static_cast<std::size_t>(completed)].TierId;
    {
        auto context = _balanceContext->CreateContext(BalanceSource, ActionMilestoneComplete, SourceIdTbd, completed);
        _rewardClaim->ClaimAsPending(rewardId);
        // The lobby shows the reward when the player is back there, whatever has become of the popup.
        _storage->RunAfterCommit(this, [rewardId](PuzzlesRunService* self) {
            self->_claimRequests->Enqueue({rewardId, {"Puzzles", "puzzle.completed"}});
        });
    }
    // After the last puzzle the first one follows: of two, 0 leads to 1, and 1 leads to (1 + 1) %
    // 2 = 0.
    SetPuzzleIndex((completed + 1) % static_cast<int>(puzzles.size()));
    Save();
    if (_configuration->GetActiveEntry()) {
        _refreshes->RequestRefresh(_configuration->Key(), RefreshMode::Enforce);
    }
    _storage->RunAfterCommit(
        this, [completed](PuzzlesRunService* self) { self->_puzzleCompleted.RaiseReporting(completed); });
}

void PuzzlesRunService::ResetState() {
    EnsureState();
    StoreOrRevert(*_storage, *_state, [this] {
        const auto context = _balanceContext->CreateContext("Cheats", SkuSystem::BalanceMovementConsts::ActionUse);
        _balances->Set(SkuId::PuzzlesToken, 0);
        *_state->Data() = {};
        SetPuzzleIndex(0);
        // Saved without an event id, because the reset has just cleared it. RefreshEvent below
        // then adopts the running event again.
        _state->Save();
    });
    RefreshEvent();
}

}  // namespace Kavo::Features::Puzzles
