/*
 * Shows a connect button for each way to sign in and links the account when one is pressed.
 * FlowAsync loads the view, subscribes to its clicks and to changes of the linked types, and sets
 * the buttons before showing them. A click goes through OnConnectClicked to LinkAsync, which runs
 * AccountLinkController under an overlay. LinkAsync touches no button itself: they are set again
 * when _linked reports a change.
 */
#include "Kavo/Features/Settings/SettingsAccountPopupController.h"

#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Features/Accounts/AccountLinkController.h"

namespace Kavo::Features::Settings {

static const ClassLogger Log("SettingsAccountPopupController");
static constexpr auto viewKey = "Kavo/Features/Settings/Content/kavo-ui-popup-myaccount-var";

SettingsAccountPopupController::SettingsAccountPopupController(Ref<UIPlaceholder> placeholder,
                                                               Ref<IUiAnalyticsTracker> analytics,
                                                               Ref<IPopupOverlayManager> overlays,
                                                               Ref<ILinkedCredentialTypes> linked,
                                                               std::vector<Ref<IAccountProvider>> providers)
    : SettingsPopupBase(UiScreens::SettingsAccount, std::move(placeholder), std::move(analytics)),
      _overlays(std::move(overlays)),
      _linked(std::move(linked)),
      _providers(std::move(providers)) {}

Task<> SettingsAccountPopupController::FlowAsync(CancellationToken token) {
    _view = co_await LoadSettingsViewAsync<SettingsAccountPopupView>(viewKey, token);
    _connectClicked = _view->ConnectClicked.Subscribe(this, &SettingsAccountPopupController::OnConnectClicked);
    _linkedChanged = _linked->Changed().Subscribe(this, &SettingsAccountPopupController::ShowStates);
    ShowStates();
    co_await ShowViewUnlessSuspendedAsync(token);
}

// Returns null when no provider has this type, which both callers check.
Ref<IAccountProvider> SettingsAccountPopupController::Find(const std::string& credentialType) const {
    const auto provider = std::ranges::find(_providers, credentialType, &IAccountProvider::CredentialType);
    return provider == _providers.end() ? nullptr : *provider;
}

void SettingsAccountPopupController::ShowStates() {
    // Without a view the loop runs over an empty list and does nothing.
    for (const auto& button : _view ? _view->ConnectButtons() : std::vector<Handle<AccountConnectButtonView>>()) {
        const auto provider = Find(button->CredentialType());
        // The order matters, because IsLinked needs a provider. A button with no provider, or with
        // one that isn't supported, is hidden even if its type is linked.
        button->SetState(!provider || !provider->IsSupported() ? AccountConnectButtonState::Hidden
                         : IsLinked(*_linked, *provider)       ? AccountConnectButtonState::Connected
                                                               : AccountConnectButtonState::NotConnected);
    }
}

// Links one account at a time, because the companies' sign-in pages would lie over each other.
void SettingsAccountPopupController::OnConnectClicked(const std::string& credentialType) {
    // The exchange returns the old value and sets the flag in one step, so a second click finds it
    // true and is ignored. The provider is checked first; otherwise an unknown type would set the
    // flag with no LinkAsync to clear it.
    if (const auto provider = Find(credentialType); provider && !std::exchange(_isLinking, true)) {
        Forget(LinkAsync(provider, LifetimeToken()), Log, LifetimeToken());
    }
}

Task<> SettingsAccountPopupController::LinkAsync(Ref<IAccountProvider> provider, CancellationToken token) {
    // If an overlay is already visible, the new one is transparent, so the screen isn't dimmed
    // twice.
    const auto overlay =
        _overlays->PushOverlay(_overlays->IsOverlayVisible() ? Backdrop::Transparent : Backdrop::Dim, token);
    // Runs when LinkAsync ends, whether it finishes, throws or is cancelled. It is made before the
    // first wait, so a failure there also removes the overlay and allows the next click. The
    // overlay is popped with an empty token, because the method's own may be cancelled by then.
    const Subscription end([this, overlay] {
        Forget(_overlays->PopOverlayAsync(overlay, {}), Log, {});
        _isLinking = false;
    });
    co_await overlay->Ready();
    co_await ExecuteAndWaitResultAsync<Accounts::AccountLinkController>(std::move(provider), token);
}

}  // namespace Kavo::Features::Settings
