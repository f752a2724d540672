#pragma once

#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"

namespace Kavo::Features::Lobby {

// What PageNavigator calls on a page that is loaded.
class IPage {
public:
    virtual ~IPage() = default;
    virtual void OnActivate() = 0;
    virtual void OnDeactivate() = 0;
    // Called when something covers the lobby, and when that has gone.
    virtual Task<> OnSuspendAsync(CancellationToken token) = 0;
    virtual Task<> OnResumeAsync(CancellationToken token) = 0;
};

// The link between the navigator and one page, from the page's start until its controller has stopped.
class PageActivationToken final : public Object {
public:
    void SetReady(const Ref<IPage>& page);
    void Discard();
    bool IsDiscarded() const { return _isDiscarded; }
    // False if the page was discarded.
    Task<bool> TryWaitUntilReadyAsync(CancellationToken token) const;

    void Activate() const;
    void Deactivate() const;
    Task<> SuspendAsync(CancellationToken token) const;
    Task<> ResumeAsync(CancellationToken token) const;

private:
    Weak<IPage> _page;
    CompletionSource<> _settled;
    bool _isDiscarded = false;
};

struct PageArguments {
    // The parent of the page's view.
    Handle<RectTransform> Container;
    Ref<PageActivationToken> ActivationToken;

    bool operator==(const PageArguments&) const = default;
};

// The base of the lobby's pages, which only have to name their view. The view is loaded once and then shown and hidden.
class PageControllerBase : public ViewControllerWithResultBase<PageArguments>, public IPage {
public:
    void OnActivate() override;
    void OnDeactivate() override;
    Task<> OnSuspendAsync(CancellationToken) override { return ReadyTask(); }
    Task<> OnResumeAsync(CancellationToken) override { return ReadyTask(); }

protected:
    virtual std::string ViewAssetKey() const = 0;
    void OnStop() override;

private:
    Task<> FlowAsync(CancellationToken token) override;

    Handle<SceneObject> _view;
};

}  // namespace Kavo::Features::Lobby
