#include "Kavo/Core/Controllers/RootPopupController.h"

#include "Kavo/Core/Controllers/IPopupBackdrop.h"
#include "Kavo/Core/Scopes/ScopeTags.h"

namespace Kavo::Core {

namespace {

struct ShownPopup {
    PopupRequest Request;
    Ref<SuspendToken> Entry;
    Ref<IPopupBackdrop> Backdrop;
};

// Runs one popup in a scope of its own, in which the popup finds its entry in the presentation chain and its backdrop.
// The scope lies below that of the popup host, so the popup can use what the app scope offers, but not what the screen
// offers that asked for it.
class PopupScopeController final : public ScopedControllerWithResultBase<ShownPopup> {
private:
    void Install(ContainerBuilder& builder) override {
        RegisterMainScopeTag(builder, NameFromControllerType(Args().Request.Type.Name()));
        builder.RegisterInstance(Args().Entry).As<ISuspendToken>();
        builder.RegisterInstance(Args().Backdrop).As<IPopupBackdrop>();
    }
    Task<> FlowAsync(CancellationToken token) override {
        const auto& request = Args().Request;
        CompleteWith(co_await ExecuteAndWaitAsync({request.Type, request.Argument}, std::move(token)));
    }
};

}  // namespace

// The backdrop of one popup, if it has any. It comes and goes with the popup's entry.
class RootPopupController::Backing final : public Object, public IPopupBackdrop {
public:
    Backing(Ref<IPopupOverlayManager> overlays, CancellationToken token)
        : _overlays(std::move(overlays)), _token(std::move(token)) {}

    void Push(Backdrop backdrop) { _overlay = _overlays->PushOverlay(backdrop, _token); }
    void Follow(SuspendToken& entry) {
        if (_overlay) {
            entry.AddAuxiliaryHandlers(this, &Backing::SuspendAsync, &Backing::ResumeAsync);
            // Another popup may have covered the entry before these handlers were added.
            if (entry.IsSuspended()) {
                Forget(SuspendAsync(_token));
            }
        }
    }
    // Removes the backdrop once; every call returns the same task.
    Task<> PopAsync() override {
        if (_overlay && !std::exchange(_isPopStarted, true)) {
            _pop = _overlays->PopOverlayAsync(_overlay, _token);
        }
        return _pop;
    }
    Task<> GoneAsync() {
        co_await PopAsync();
        if (_overlay) {
            co_await Quietly(_overlay->Ready());
        }
    }

private:
    Task<> SuspendAsync(CancellationToken token) { return _overlays->SuspendOverlayAsync(_overlay, std::move(token)); }
    Task<> ResumeAsync(CancellationToken token) { return _overlays->ResumeOverlayAsync(_overlay, std::move(token)); }

    Ref<IPopupOverlayManager> _overlays;
    CancellationToken _token;
    Ref<IPopupOverlayHandle> _overlay;
    Task<> _pop = ReadyTask();
    bool _isPopStarted = false;
};

RootPopupController::RootPopupController(Ref<ShowPopupControllerCommand> command, Ref<IPopupOverlayManager> overlays,
                                         const Ref<IPresentationChain>& chain, Ref<IAsyncProcessingQueue> queue,
                                         Ref<IIdleQueueRunner> idleQueueRunner, Ref<IAppIdleState> idleState)
    : _command(std::move(command)),
      _overlays(std::move(overlays)),
      _chainPresenter(Make<ChainPresenter>(chain, _showing.Token())),
      _queuedPresenter(Make<QueuedPresenter>(std::move(queue), std::move(idleQueueRunner), std::move(idleState))) {}

void RootPopupController::Install(ContainerBuilder& builder) {
    RegisterMainScopeTag(builder, "popups");
}

void RootPopupController::OnStart() {
    ScopedControllerWithResultBase::OnStart();
    _command->StartUsing(this);
}

// Cancels the popups before they are stopped, or their entries would close one after the other with all their
// transitions.
void RootPopupController::OnStopping() {
    ScopedControllerWithResultBase::OnStopping();
    _showing.Cancel();
}

void RootPopupController::OnStop() {
    _command->StopUsing(this);
    _overlays->Clear();
    ScopedControllerWithResultBase::OnStop();
}

Task<AnyResult> RootPopupController::ShowRequestAsync(PopupRequest request, CancellationToken token) {
    CancellationSource either(_showing.Token(), token);
    if (request.Behaviour.Mode != ShowingMode::WhenIdle) {
        co_return co_await ShowNowAsync(std::move(request), either.Token());
    }
    const auto behaviour = request.Behaviour;
    co_return co_await _queuedPresenter->RunWhenIdleAsync(
        behaviour.Priority, either.Token(),
        [self = Self(this), request = std::move(request)](CancellationToken shown) {
            return self->ShowNowAsync(request, std::move(shown));
        },
        behaviour.MayCoverPage);
}

Task<AnyResult> RootPopupController::ShowNowAsync(PopupRequest request, CancellationToken token) {
    token.ThrowIfCancelled();
    if (request.Behaviour.Mode == ShowingMode::OnTop) {
        request.Key = {};
    } else if (_chainPresenter->CanReuse(request.Key)) {
        co_return co_await _chainPresenter->ReuseAsync(std::move(request.Key), std::move(token));
    }
    auto backing = Make<Backing>(_overlays, token);
    auto outcome = co_await Settled(PresentAsync(std::move(request), backing, std::move(token)));
    co_await backing->GoneAsync();
    co_return outcome.Value();
}

Task<AnyResult> RootPopupController::PresentAsync(PopupRequest request, Ref<Backing> backing, CancellationToken token) {
    const auto& behaviour = request.Behaviour;
    if (behaviour.Backdrop) {
        backing->Push(*behaviour.Backdrop);
    }
    token.ThrowIfCancelled();
    Covering covering{.Others = behaviour.Mode != ShowingMode::OnTop, .Screen = behaviour.HideActiveScreen};
    co_return co_await _chainPresenter->RunAsync(
        request.Key, covering, std::move(token), [&](Ref<SuspendToken> entry, CancellationToken shown) {
            backing->Follow(*entry);
            return ExecuteAsync(request, backing, std::move(entry), std::move(shown));
        });
}

Task<AnyResult> RootPopupController::ExecuteAsync(PopupRequest request, Ref<Backing> backing, Ref<SuspendToken> entry,
                                                  CancellationToken token) {
    auto popup = std::make_shared<ShownPopup>(std::move(request), std::move(entry), backing);
    _shownPopups++;
    auto outcome = co_await Settled(ExecuteAndWaitAsync({ControllerTypeOf<PopupScopeController>, popup}, token));
    _shownPopups--;
    // Nobody waits for the backdrop here: it disappears while the entry closes.
    (void)backing->PopAsync();
    co_return outcome.Value();
}

}  // namespace Kavo::Core
