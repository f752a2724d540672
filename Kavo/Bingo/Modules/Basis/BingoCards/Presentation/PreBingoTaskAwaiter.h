#pragma once

namespace Kavo::Bingo::BingoCards {

// What has to play before the next bingo of a card is shown. Batches of a card follow one another: each waits until the
// one before it was disposed.
class PreBingoTaskBatch final {
public:
    PreBingoTaskBatch(std::vector<Task<>> tasks, Task<> previousBatch)
        : _tasks(std::move(tasks)), _previousBatch(std::move(previousBatch)) {}

    Task<> WaitAsync() { return Wait(_previousBatch, std::move(_tasks)); }
    Task<> Completion() const { return _completion.Task(); }
    void Dispose() { _completion.TryComplete(); }

private:
    static Task<> Wait(Task<> previousBatch, std::vector<Task<>> tasks) {
        co_await previousBatch;
        co_await WhenAll(std::move(tasks));
    }

    std::vector<Task<>> _tasks;
    Task<> _previousBatch;
    CompletionSource<> _completion;
};

// Lets an effect that can cause a bingo hold the showing of that bingo until it has played.
class IPreBingoTaskAwaiter {
public:
    virtual ~IPreBingoTaskAwaiter() = default;
    virtual void AddTask(int cardId, Task<> task) = 0;
    // Takes all tasks that were added so far. Later ones belong to the next batch.
    virtual PreBingoTaskBatch TakeBatch(int cardId) = 0;
};

class PreBingoTaskAwaiter final : public Object, public IPreBingoTaskAwaiter {
public:
    void AddTask(int cardId, Task<> task) override { _batches[cardId].Tasks.push_back(std::move(task)); }
    PreBingoTaskBatch TakeBatch(int cardId) override {
        auto& batches = _batches[cardId];
        PreBingoTaskBatch batch(std::exchange(batches.Tasks, {}), batches.PreviousBatch);
        batches.PreviousBatch = batch.Completion();
        return batch;
    }

private:
    struct CardBatches {
        std::vector<Task<>> Tasks;
        Task<> PreviousBatch = ReadyTask();
    };
    std::unordered_map<int, CardBatches> _batches;
};

}  // namespace Kavo::Bingo::BingoCards
