#pragma once

namespace Kavo::Features::Lobby {

// Holds the lobby's own flows and popups while another flow needs the screen for itself, as the summary of a round
// does. Whoever holds the gate must not wait for the app to be idle: it isn't until the gate is released.
class ILobbyGate {
public:
    virtual ~ILobbyGate() = default;

    virtual bool IsLocked() const = 0;
    // Raised when the last lock has ended.
    virtual Event<>& Unlocked() = 0;
    // Locks the gate until the subscription ends.
    [[nodiscard]] virtual Subscription Lock() = 0;
    // Waits for the locks taken meanwhile, too.
    virtual Task<> WaitForUnlockAsync(CancellationToken token) = 0;

    // Whether a page, such as the store, lies over the lobby. That is no lock: the app may be idle meanwhile. But the
    // lobby's own popups wait until the player is back.
    virtual bool IsPageShown() const = 0;
    // Raised when the player is back from the pages.
    virtual Event<>& PageLeft() = 0;
    // Notes that a page is shown until the subscription ends.
    [[nodiscard]] virtual Subscription NotePage() = 0;
};

class LobbyGate final : public Object, public ILobbyGate {
public:
    bool IsLocked() const override { return _heldCount > 0; }
    Event<>& Unlocked() override { return _unlocked; }
    Subscription Lock() override;
    Task<> WaitForUnlockAsync(CancellationToken token) override;
    bool IsPageShown() const override { return _pageCount > 0; }
    Event<>& PageLeft() override { return _pageLeft; }
    Subscription NotePage() override;

private:
    Subscription Count(int LobbyGate::* count, Event<> LobbyGate::* ended);

    int _heldCount = 0;
    int _pageCount = 0;
    Event<> _unlocked;
    Event<> _pageLeft;
};

}  // namespace Kavo::Features::Lobby
