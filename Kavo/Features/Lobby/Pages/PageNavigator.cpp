/*
 * Switches between the lobby's pages in two stages: first the page loads, then it is shown behind
 * the fader. Each stage has its own cancellation source, so a new request replaces a waiting load
 * at once, but a running switch only when the new page is ready. Created() must run before any
 * switch, because it enters the home page in the map.
 */
#include "Kavo/Features/Lobby/Pages/PageNavigator.h"

namespace Kavo::Features::Lobby {

void PageNavigator::Created() {
    auto home = Make<PageActivationToken>();
    // Home is ready from the start and has no page behind it, so it passes through the same switch
    // as the others.
    home->SetReady(nullptr);
    _pages[HomePageType] = home;
    _suspendToken->SetHandlers(this, &PageNavigator::SuspendAsync, &PageNavigator::ResumeAsync);
    _chain->Register(_suspendToken);
}

void PageNavigator::Dispose() {
    _chain->Unregister(_suspendToken);
    _suspendToken->ClearHandlers();
    _loading.Cancel();
    _switch.Cancel();
    _pageNote.Reset();
}

Ref<PageActivationToken> PageNavigator::Find(TypeId pageType) const {
    const auto page = _pages.find(pageType);
    return page == _pages.end() || page->second->IsDiscarded() ? nullptr : page->second;
}

Task<> PageNavigator::SwitchToAsync(TypeId pageType, const PageStarter& pageStarter, CancellationToken token) {
    if (!Find(pageType)) {
        // Also replaces the token of a page that was discarded, which Find() treats as missing.
        _pages[pageType] = pageStarter();
    }
    return Attached(SwitchAsync(pageType), std::move(token));
}

Task<PageOrigin> PageNavigator::SwitchToHomeAsync(CancellationToken token) {
    // Taken before the switch, which overwrites the current page.
    const PageOrigin origin{_currentShownPageType == HomePageType ? nullptr : _currentShownPageType};
    co_await Attached(SwitchAsync(HomePageType), token);
    co_return origin;
}

bool PageNavigator::CanSwitchBack(PageOrigin origin) const {
    return origin.PageType && Find(origin.PageType);
}

Task<> PageNavigator::SwitchBackAsync(PageOrigin origin, CancellationToken token) {
    return CanSwitchBack(origin) ? Attached(SwitchAsync(origin.PageType), std::move(token)) : ReadyTask();
}

Task<> PageNavigator::SwitchAsync(TypeId pageType) {
    // Held while the page loads, or the lobby would open a popup under which the page then comes up.
    const auto note = pageType == HomePageType ? Subscription() : _gate->NotePage();
    _loading.Cancel();
    _loading = CancellationSource(_lifetime);
    const auto loading = _loading.Token();
    if (!co_await _pages.at(pageType)->TryWaitUntilReadyAsync(loading)) {
        // By now the same type may have been started again; its new token must stay in the map.
        if (!Find(pageType)) {
            _pages.erase(pageType);
        }
        co_return;
    }
    loading.ThrowIfCancelled();

    // Cancelled before waiting for the lock, so that the switch holding it can end early.
    _switch.Cancel();
    _switch = CancellationSource(_lifetime);
    const auto token = _switch.Token();
    const auto turn = co_await _switching.Enter();
    // A newer request may have come while this one waited for its turn.
    token.ThrowIfCancelled();
    co_await ShowAsync(pageType, token);
}

// A switch that is cancelled leaves the pages covered; the switch that has replaced it uncovers them.
Task<> PageNavigator::ShowAsync(TypeId pageType, CancellationToken token) {
    // Takes over from the note in SwitchAsync, which ends with that call. Coming from home the
    // gate counts 1, then 2, then 1, so PageLeft isn't raised in between.
    if (pageType != HomePageType) {
        _pageNote = _gate->NotePage();
    }
    if (!_isFaderShown) {
        _isFaderShown = true;
        co_await _fader->CoverAsync(token);
    }
    // Kept for later, because a catch block can't contain co_await and the fader has to be lifted
    // before the error goes on.
    std::exception_ptr failure;
    try {
        // The page that is shown may have stopped meanwhile.
        if (const auto shown = Find(std::exchange(_currentShownPageType, HomePageType))) {
            shown->Deactivate();
        }
        if (const auto next = Find(pageType)) {
            next->Activate();
            // Set only after Activate() has succeeded; until then the exchange above has left home
            // as the current page.
            _currentShownPageType = pageType;
        }
    } catch (...) {
        failure = std::current_exception();
    }
    if (!token.IsCancelled()) {
        _isFaderShown = false;
        co_await _fader->RevealAsync(token);
        // The note is dropped only once the lobby is visible again, also when the page failed to
        // show.
        if (_currentShownPageType == HomePageType && !token.IsCancelled()) {
            _pageNote.Reset();
        }
    }
    if (failure) {
        std::rethrow_exception(failure);
    }
}

Task<> PageNavigator::SuspendAsync(CancellationToken token) {
    // Remembered, so that ResumeAsync reaches the page that was suspended even if another has been
    // shown since.
    _suspendedPageType = _currentShownPageType;
    const auto page = Find(_suspendedPageType);
    return page ? page->SuspendAsync(std::move(token)) : ReadyTask();
}

Task<> PageNavigator::ResumeAsync(CancellationToken token) {
    const auto page = Find(_suspendedPageType);
    return page ? page->ResumeAsync(std::move(token)) : ReadyTask();
}

}  // namespace Kavo::Features::Lobby
