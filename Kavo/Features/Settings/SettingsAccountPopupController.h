/*
 * Declares the controller of the account popup, which matches the view's buttons to the providers
 * by credential type. Its state is small: the loaded view, a flag that lets one linking run at a
 * time, and two subscriptions that call back into the controller.
 */
#pragma once

#include "Kavo/Core/Accounts/IAccountProvider.h"
#include "Kavo/Core/Login/ILinkedCredentialTypes.h"
#include "Kavo/Core/Presentation/PopupOverlayManager.h"
#include "Kavo/Features/Settings/SettingsPopupBase.h"

namespace Kavo::Features::Settings {

// Links the account with the ways to sign in that this device has, so that the player finds it again on another one.
class SettingsAccountPopupController final : public SettingsPopupBase {
public:
    SettingsAccountPopupController(Ref<UIPlaceholder> placeholder, Ref<IUiAnalyticsTracker> analytics,
                                   Ref<IPopupOverlayManager> overlays, Ref<ILinkedCredentialTypes> linked,
                                   std::vector<Ref<IAccountProvider>> providers);

private:
    Task<> FlowAsync(CancellationToken token) override;
    // Does nothing, because the connect buttons report through the view's ConnectClicked instead.
    Task<> OnButtonAsync(std::string, CancellationToken) override { return ReadyTask(); }
    void OnConnectClicked(const std::string& credentialType);
    Task<> LinkAsync(Ref<IAccountProvider> provider, CancellationToken token);
    void ShowStates();
    Ref<IAccountProvider> Find(const std::string& credentialType) const;

    const Ref<IPopupOverlayManager> _overlays;
    const Ref<ILinkedCredentialTypes> _linked;
    const std::vector<Ref<IAccountProvider>> _providers;
    // Empty until FlowAsync has loaded the view; ShowStates allows for that.
    Handle<SettingsAccountPopupView> _view;
    bool _isLinking = false;
    // Members are destroyed in reverse order, so the two subscriptions go before the fields their
    // handlers use. Keep them last.
    Subscription _connectClicked;
    Subscription _linkedChanged;
};

}  // namespace Kavo::Features::Settings
