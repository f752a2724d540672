#pragma once

#include "Kavo/Core/Controllers/ChainPresenter.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/Controllers/QueuedPresenter.h"
#include "Kavo/Core/Controllers/ScopedControllerWithResultBase.h"
#include "Kavo/Core/Presentation/PopupOverlayManager.h"

namespace Kavo::Core {

// The popup host: while it runs, it carries out the show-popup command of the app scope. For each popup it pushes a
// backdrop and an entry of the presentation chain, and executes the popup's controller in a scope of its own. When it
// stops, all popups end as cancelled and leave the chain at once.
class RootPopupController final : public ScopedControllerWithResultBase<>, public IShowPopupControllerCommand {
public:
    RootPopupController(Ref<ShowPopupControllerCommand> command, Ref<IPopupOverlayManager> overlays,
                        const Ref<IPresentationChain>& chain, Ref<IAsyncProcessingQueue> queue,
                        Ref<IIdleQueueRunner> idleQueueRunner, Ref<IAppIdleState> idleState);

    // True from just before a popup's controller is made until the popup has ended.
    bool HasActivePopup() const override { return _shownPopups > 0; }
    Task<AnyResult> ShowRequestAsync(PopupRequest request, CancellationToken token) override;

private:
    class Backing;

    void Install(ContainerBuilder& builder) override;
    void OnStart() override;
    void OnStopping() override;
    void OnStop() override;

    Task<AnyResult> ShowNowAsync(PopupRequest request, CancellationToken token);
    Task<AnyResult> PresentAsync(PopupRequest request, Ref<Backing> backing, CancellationToken token);
    Task<AnyResult> ExecuteAsync(PopupRequest request, Ref<Backing> backing, Ref<SuspendToken> entry,
                                 CancellationToken token);

    Ref<ShowPopupControllerCommand> _command;
    Ref<IPopupOverlayManager> _overlays;
    CancellationSource _showing;
    Ref<ChainPresenter> _chainPresenter;
    Ref<QueuedPresenter> _queuedPresenter;
    int _shownPopups = 0;
};

}  // namespace Kavo::Core
