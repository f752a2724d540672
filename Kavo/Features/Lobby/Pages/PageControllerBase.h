#pragma once

#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"

namespace Kavo::Features::Lobby {

// What the navigator does with a page once it is loaded.
class IPage {
public:
    virtual ~IPage() = default;
    virtual void OnActivate() = 0;
    virtual void OnDeactivate() = 0;
    // The lobby is covered, and uncovered again.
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
    // The page's view stands in there.
    Handle<RectTransform> Container;
    Ref<PageActivationToken> ActivationToken;

    bool operator==(const PageArguments&) const = default;
};

// The base of every page of the lobby: says which view it has. The view is loaded once and then shown and hidden.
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
