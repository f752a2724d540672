/*
 * Loads a page's view hidden and links the page to the navigator through a token. The token refers
 * to the page weakly, so calls to a page that is gone do nothing.
 */
#include "Kavo/Features/Lobby/Pages/PageControllerBase.h"

namespace Kavo::Features::Lobby {

// Null is allowed and stands for a place without a page of its own, as the navigator's home.
void PageActivationToken::SetReady(const Ref<IPage>& page) {
    _page = page;
    _settled.TryComplete();
}

void PageActivationToken::Discard() {
    _page.reset();
    _isDiscarded = true;
    _settled.TryComplete();
}

Task<bool> PageActivationToken::TryWaitUntilReadyAsync(CancellationToken token) const {
    co_await Attached(_settled.Task(), token);
    // The flag is read after the wait, so a page that was ready but has since been discarded gives
    // false too.
    co_return !_isDiscarded;
}

void PageActivationToken::Activate() const {
    if (auto page = _page.lock()) {
        page->OnActivate();
    }
}

void PageActivationToken::Deactivate() const {
    if (auto page = _page.lock()) {
        page->OnDeactivate();
    }
}

Task<> PageActivationToken::SuspendAsync(CancellationToken token) const {
    auto page = _page.lock();
    return page ? page->OnSuspendAsync(std::move(token)) : ReadyTask();
}

Task<> PageActivationToken::ResumeAsync(CancellationToken token) const {
    auto page = _page.lock();
    return page ? page->OnResumeAsync(std::move(token)) : ReadyTask();
}

Task<> PageControllerBase::FlowAsync(CancellationToken token) {
    _view = co_await LoadViewAsync(ViewAssetKey(), &Args().Container->Owner(), token);
    _view->SetActive(false);
    Args().ActivationToken->SetReady(Self(this));
}

void PageControllerBase::OnStop() {
    // Also settles the token if the page stops while loading; otherwise a switch would go on
    // waiting for it.
    Args().ActivationToken->Discard();
    ViewControllerWithResultBase::OnStop();
}

void PageControllerBase::OnActivate() {
    _view->SetActive(true);
}

void PageControllerBase::OnDeactivate() {
    _view->SetActive(false);
}

}  // namespace Kavo::Features::Lobby
