#pragma once

namespace Kavo::Features::RateUs {

// The store's own dialog for a review.
class INativeStoreReviewService {
public:
    virtual ~INativeStoreReviewService() = default;
    // Ends when the dialog closes, whatever the player did in it.
    virtual Task<> RequestReviewAsync(CancellationToken token) = 0;
};

// Stands in on this machine, which has no store.
class DummyNativeStoreReviewService final : public Object, public INativeStoreReviewService {
public:
    Task<> RequestReviewAsync(CancellationToken) override {
        static const ClassLogger log("DummyNativeStoreReviewService");
        log->Info("The player would review the game in its store now");
        return ReadyTask();
    }
};

}  // namespace Kavo::Features::RateUs
