#pragma once

#include <deque>

namespace Kavo::Features::Dev {

// The links that the program is opened with, and those that reach it while it runs, until somebody takes them.
class DevDeepLinkInbox final : public Object, public IInitializable {
public:
    Event<> LinkAdded;

    void Initialize() override;
    // Takes the oldest link; empty if there is none.
    std::optional<std::string> TryTake();
    // While the game starts, a system may report the launch link a second time, which is ignored. After this call, the
    // same link counts as a new one.
    void MarkColdStartHandled() { _pendingColdStartLink.clear(); }

private:
    void OnLinkActivated(const std::string& link);
    void Add(const std::string& link);

    std::deque<std::string> _links;
    std::string _pendingColdStartLink;
    Subscription _linkActivated;
};

}  // namespace Kavo::Features::Dev
