/*
 * Keeps a stack of backdrops and works out which overlay is drawn when one comes, goes or is
 * suspended. The deciding question is which entry is the topmost that is not suspended, so the
 * methods ask for it before or after they change the stack. A first backdrop fades in and a last
 * one fades out, while a push or pop with another active one is instant.
 */
#include "Kavo/Core/Presentation/PopupOverlayManager.h"

namespace Kavo::Core {

struct PopupOverlayManager::Entry final : IPopupOverlayHandle {
    Entry(Ref<IPopupOverlay> overlay, Backdrop look) : Overlay(std::move(overlay)), Look(look) {}

    Task<> Ready() const override { return FadeIn; }
    void ShowInstant(bool isOnTop) const { Overlay->ShowInstant(Look.Alpha, isOnTop); }

    Ref<IPopupOverlay> Overlay;
    Backdrop Look;
    // Stays finished unless a push starts a fade, so Ready() doesn't wait for an overlay that was
    // shown at once.
    Task<> FadeIn = ReadyTask();
    bool IsStandalone = false;
    bool IsSuspended = false;
};

Ref<PopupOverlayManager::Entry> PopupOverlayManager::Find(const Ref<IPopupOverlayHandle>& handle) const {
    auto found = std::ranges::find(_stack, handle);
    return found == _stack.end() ? nullptr : *found;
}

Ref<PopupOverlayManager::Entry> PopupOverlayManager::TopActive() const {
    auto top = std::find_if(_stack.rbegin(), _stack.rend(), [](const auto& entry) { return !entry->IsSuspended; });
    return top == _stack.rend() ? nullptr : *top;
}

Ref<PopupOverlayManager::Entry> PopupOverlayManager::Add(Backdrop backdrop) {
    return _stack.emplace_back(std::make_shared<Entry>(_scope->Resolve<IPopupOverlay>(), backdrop));
}

Ref<IPopupOverlayHandle> PopupOverlayManager::PushOverlay(Backdrop backdrop, CancellationToken token) {
    auto below = TopActive();
    auto entry = Add(backdrop);
    if (below) {
        // Two translucent layers would add up, so one of 0.6 is switched off under one of 0.8.
        // Under a new one of 0.6, one of 1 stays, or the screen would turn brighter.
        if (backdrop.Alpha >= below->Look.Alpha) {
            below->Overlay->Disable();
        }
        entry->ShowInstant(true);
    } else {
        entry->FadeIn = entry->Overlay->FadeInAsync(backdrop.Alpha, backdrop.FadeSeconds, true, std::move(token));
    }
    return entry;
}

Task<> PopupOverlayManager::PopOverlayAsync(Ref<IPopupOverlayHandle> handle, CancellationToken token) {
    auto entry = Find(handle);
    if (!entry) {
        co_return;
    }
    // Has to be asked before the erase, after which the entry can't be the top any more.
    bool wasSeen = entry == TopActive();
    std::erase(_stack, entry);
    auto fade = ReadyTask();
    if (auto next = TopActive(); next && wasSeen) {
        // Keeps its place in the container instead of moving over the popups that are there.
        next->ShowInstant(false);
    } else if (wasSeen && !token.IsCancelled()) {
        fade = entry->Overlay->FadeOutAsync(entry->Look.FadeSeconds, std::move(token));
    }
    // Settled() holds back a failure until the overlay is disposed of. With a cancelled token
    // there is no fade to wait for.
    auto outcome = co_await Settled(std::move(fade));
    entry->Overlay->Dispose();
    if (outcome.IsFailed()) {
        outcome.Rethrow();
    }
}

Task<> PopupOverlayManager::PopOverlayAsync(CancellationToken token) {
    // Takes the newest entry even if it is suspended. That one isn't seen, so it goes without a
    // fade.
    return _stack.empty() ? ReadyTask() : PopOverlayAsync(_stack.back(), std::move(token));
}

Task<> PopupOverlayManager::SuspendOverlayAsync(Ref<IPopupOverlayHandle> handle, CancellationToken token) {
    auto entry = Find(handle);
    if (!entry || entry->IsSuspended) {
        co_return;
    }
    bool wasSeen = entry == TopActive();
    // Set before TopActive() is asked again, so that the search passes over this entry. It keeps
    // its place in the stack for a later resume.
    entry->IsSuspended = true;
    if (!wasSeen) {
        co_return;
    }
    if (auto next = TopActive()) {
        next->ShowInstant(false);
    }
    co_await Quietly(entry->Overlay->FadeOutAsync(entry->Look.FadeSeconds, std::move(token)));
}

Task<> PopupOverlayManager::ResumeOverlayAsync(Ref<IPopupOverlayHandle> handle, CancellationToken token) {
    auto entry = Find(handle);
    if (!entry || !entry->IsSuspended) {
        co_return;
    }
    entry->IsSuspended = false;
    // Something above still covers this one. It is shown when that is popped or suspended.
    if (entry != TopActive()) {
        co_return;
    }
    for (const auto& other : _stack) {
        if (other != entry && !other->IsSuspended) {
            other->Overlay->Disable();
        }
    }
    const auto& look = entry->Look;
    co_await Quietly(entry->Overlay->FadeInAsync(look.Alpha, look.FadeSeconds, false, std::move(token)));
}

Task<> PopupOverlayManager::ShowOverlay(Backdrop backdrop, CancellationToken token) {
    bool isNew = _stack.empty();
    auto entry = isNew ? Add(backdrop) : _stack.back();
    // A second ShowOverlay() finds the entry there and must not clear the flag, or HideOverlay()
    // would no longer remove it.
    entry->IsStandalone |= isNew;
    return entry->Overlay->FadeInAsync(backdrop.Alpha, backdrop.FadeSeconds, isNew, std::move(token));
}

void PopupOverlayManager::HideOverlay() {
    // The overlay that ShowOverlay() has added is the lowest, as it only adds one to an empty stack. Popups may have
    // come since.
    if (!_stack.empty() && _stack.front()->IsStandalone) {
        auto entry = _stack.front();
        _stack.erase(_stack.begin());
        entry->Overlay->Dispose();
    } else if (!_stack.empty()) {
        // The entry stays on the stack, because the popup that pushed it still pops it by its
        // handle.
        _stack.back()->Overlay->Hide();
    }
}

void PopupOverlayManager::Clear() {
    // The member is emptied first, so a call that comes in during disposal finds no half-cleared
    // stack.
    auto stack = std::exchange(_stack, {});
    while (!stack.empty()) {
        stack.back()->Overlay->Dispose();
        stack.pop_back();
    }
}

}  // namespace Kavo::Core
