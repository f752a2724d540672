#pragma once

#include "Kavo/Core/Presentation/PopupOverlay.h"
#include "Kavo/Core/Presentation/ShowingBehaviour.h"

namespace Kavo::Core {

class IPopupOverlayHandle {
public:
    virtual ~IPopupOverlayHandle() = default;
    // Ends with its fade-in, if it has one.
    virtual Task<> Ready() const = 0;
};

// The stack of backdrops behind popups. Only the topmost that is not suspended is seen, with those below it that are
// darker. A flow may show one of its own, without a popup, by ShowOverlay and HideOverlay.
class IPopupOverlayManager {
public:
    virtual ~IPopupOverlayManager() = default;
    virtual bool IsOverlayVisible() const = 0;

    // The backdrop is there when this returns, but may still fade in.
    virtual Ref<IPopupOverlayHandle> PushOverlay(Backdrop backdrop, CancellationToken token) = 0;
    // The functions that take a handle ignore a backdrop that is no longer on the stack, and end quietly when a fade is
    // cancelled.
    virtual Task<> PopOverlayAsync(Ref<IPopupOverlayHandle> handle, CancellationToken token) = 0;
    virtual Task<> SuspendOverlayAsync(Ref<IPopupOverlayHandle> handle, CancellationToken token) = 0;
    virtual Task<> ResumeOverlayAsync(Ref<IPopupOverlayHandle> handle, CancellationToken token) = 0;
    // Removes the topmost backdrop.
    virtual Task<> PopOverlayAsync(CancellationToken token) = 0;

    // Shows a backdrop for a flow. If popups have put backdrops there, the topmost of those serves the flow, too.
    virtual Task<> ShowOverlay(Backdrop backdrop, CancellationToken token) = 0;
    virtual void HideOverlay() = 0;

    virtual void Clear() = 0;
};

class PopupOverlayManager final : public Object, public IPopupOverlayManager {
public:
    // Each overlay is a new IPopupOverlay of this scope.
    explicit PopupOverlayManager(Ref<Resolver> scope) : _scope(std::move(scope)) {}

    bool IsOverlayVisible() const override { return TopActive() != nullptr; }
    Ref<IPopupOverlayHandle> PushOverlay(Backdrop backdrop, CancellationToken token) override;
    Task<> PopOverlayAsync(Ref<IPopupOverlayHandle> handle, CancellationToken token) override;
    Task<> SuspendOverlayAsync(Ref<IPopupOverlayHandle> handle, CancellationToken token) override;
    Task<> ResumeOverlayAsync(Ref<IPopupOverlayHandle> handle, CancellationToken token) override;
    Task<> PopOverlayAsync(CancellationToken token) override;
    Task<> ShowOverlay(Backdrop backdrop, CancellationToken token) override;
    void HideOverlay() override;
    void Clear() override;

private:
    struct Entry;

    Ref<Entry> Find(const Ref<IPopupOverlayHandle>& handle) const;
    Ref<Entry> TopActive() const;
    Ref<Entry> Add(Backdrop backdrop);

    Ref<Resolver> _scope;
    std::vector<Ref<Entry>> _stack;  // oldest first
};

}  // namespace Kavo::Core
