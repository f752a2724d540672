#pragma once

#include <deque>

#include "Engine/Localization/Localization.h"

namespace Kavo::Features::RewardClaimPopup {

// A reward that the player has already, and that the lobby is to hand over to him.
struct RewardClaimRequest {
    std::string RewardId;  // under which its content is registered
    Localization::Entry Title;
    std::string TitleArgument;  // takes the place of {0} in the title
};

// The requests that wait until the lobby has time for them. They live as long as the app scope.
class IRewardClaimPendingRequests {
public:
    virtual ~IRewardClaimPendingRequests() = default;
    virtual void Enqueue(RewardClaimRequest request) = 0;
    // Takes the oldest request; empty if none waits.
    virtual std::optional<RewardClaimRequest> TryDequeue() = 0;
    // Removes all requests with this id.
    virtual void Remove(const std::string& rewardId) = 0;
};

class RewardClaimPendingRequests final : public Object, public IRewardClaimPendingRequests {
public:
    void Enqueue(RewardClaimRequest request) override { _requests.push_back(std::move(request)); }
    std::optional<RewardClaimRequest> TryDequeue() override {
        if (_requests.empty()) {
            return std::nullopt;
        }
        auto request = std::move(_requests.front());
        _requests.pop_front();
        return request;
    }
    void Remove(const std::string& rewardId) override {
        std::erase_if(_requests, [&](const auto& request) { return request.RewardId == rewardId; });
    }

private:
    std::deque<RewardClaimRequest> _requests;
};

}  // namespace Kavo::Features::RewardClaimPopup
