#pragma once

namespace Kavo::Core {

// Priorities for popups and other items that wait until the app is idle.
struct PresentationPriority {
    static constexpr int Low = 0;
    static constexpr int Normal = 100;
    static constexpr int High = 200;
};

// Something that has work to do now and then.
class IAsyncProcessable {
public:
    virtual ~IAsyncProcessable() = default;
    // Higher ones come first.
    virtual int Priority() const = 0;
    virtual bool HasPending() const = 0;
    virtual Task<> ProcessAsync(CancellationToken token) = 0;
};

// Works off what is registered, one after the other: the highest priority first, then the one registered first.
class IAsyncProcessingQueue {
public:
    virtual ~IAsyncProcessingQueue() = default;
    virtual void Register(Ref<IAsyncProcessable> processable) = 0;
    virtual void Unregister(const Ref<IAsyncProcessable>& processable) = 0;
    // Runs one pass: each item at most once, also those that are registered meanwhile. Does nothing while another pass
    // runs. An error of an item ends the pass; an item that is cancelled by itself does not.
    virtual Task<> ProcessAsync(CancellationToken token) = 0;
};

class AsyncProcessingQueue final : public Object, public IAsyncProcessingQueue {
public:
    void Register(Ref<IAsyncProcessable> processable) override;
    void Unregister(const Ref<IAsyncProcessable>& processable) override;
    Task<> ProcessAsync(CancellationToken token) override;

private:
    Task<> RunPassAsync(CancellationToken token);
    Ref<IAsyncProcessable> FindNext(const std::vector<Ref<IAsyncProcessable>>& processed) const;

    std::vector<Ref<IAsyncProcessable>> _processables;
    bool _isProcessing = false;
};

}  // namespace Kavo::Core
