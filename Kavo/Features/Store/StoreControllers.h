#pragma once

#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/Controllers/ScopedControllerWithResultBase.h"
#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"
#include "Kavo/Core/Presentation/SuspendToken.h"
#include "Kavo/Core/UI/UIPlaceholder.h"
#include "Kavo/Features/Lobby/Pages/PageControllerBase.h"
#include "Kavo/Features/Store/Controllers/StoreScope.h"
#include "Kavo/Features/Store/Service/IStoreService.h"

// The store as a page of the lobby and as a popup: two ways to show the same view, each with a scope of its own.
namespace Kavo::Features::Store {

struct StoreScopeInstaller {
    bool IsCloseAvailable = false;

    void Install(ContainerBuilder& builder) const;
};

class StorePopupScopedController final : public ScopedControllerWithResultBase<> {
    void Install(ContainerBuilder& builder) override { StoreScopeInstaller{.IsCloseAvailable = true}.Install(builder); }
    Task<> FlowAsync(CancellationToken token) override;
    void OnCloseRequested() { Complete(); }
};

class StorePageScopedController final : public ScopedControllerWithResultBase<Lobby::PageArguments> {
    void Install(ContainerBuilder& builder) override { StoreScopeInstaller().Install(builder); }
    Task<> FlowAsync(CancellationToken token) override;
};

class StorePageController final : public Lobby::PageControllerBase {
    std::string ViewAssetKey() const override;
    void OnViewLoaded(const SceneObject& object) override;
};

// Buys what the player taps, and tells him when that isn't possible. In the popup it also loads the view, and hides it
// while another popup covers it.
class StoreMainFlowController final : public ViewControllerWithResultBase<> {
public:
    StoreMainFlowController(Ref<UIPlaceholder> placeholder, Ref<IStoreService> store,
                            Ref<StorePurchaseRequests> requests, Ref<IShowPopupControllerCommand> showPopup,
                            Ref<ISuspendToken> suspendToken, Ref<StorePopupModel> model)
        : _placeholder(std::move(placeholder)),
          _store(std::move(store)),
          _requests(std::move(requests)),
          _showPopup(std::move(showPopup)),
          _suspendToken(std::move(suspendToken)),
          _isPopup(model->IsCloseAvailable) {}

private:
    void OnStart() override;
    void OnStop() override;
    Task<> FlowAsync(CancellationToken token) override;
    Task<> OnSuspendAsync(CancellationToken token);
    Task<> OnResumeAsync(CancellationToken token);
    void OnPurchaseRequested(const std::string& itemId);
    Task<> BuyAsync(std::string itemId, CancellationToken token);

    Ref<UIPlaceholder> _placeholder;
    Ref<IStoreService> _store;
    Ref<StorePurchaseRequests> _requests;
    Ref<IShowPopupControllerCommand> _showPopup;
    Ref<ISuspendToken> _suspendToken;
    bool _isPopup;
    Handle<SceneObject> _view;
};

}  // namespace Kavo::Features::Store
