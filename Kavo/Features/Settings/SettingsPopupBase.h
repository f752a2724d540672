#pragma once

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Controllers/SuspendableViewController.h"
#include "Kavo/Core/UI/UIPlaceholder.h"
#include "Kavo/Features/Settings/Views/SettingsView.h"

namespace Kavo::Features::Settings {

// What the popups of the settings have in common: analytics hear of each tap, the cross closes the popup, and any other
// button calls OnButtonAsync(). The popup stays open meanwhile, even if that fails.
class SettingsPopupBase : public SuspendableViewController<> {
public:
    SettingsPopupBase(const char* screenName, Ref<UIPlaceholder> placeholder, Ref<IUiAnalyticsTracker> analytics)
        : _screenName(screenName), _placeholder(std::move(placeholder)), _analytics(std::move(analytics)) {}

protected:
    template <class TView>
    Task<Handle<TView>> LoadSettingsViewAsync(std::string key, CancellationToken token) {
        auto view = co_await LoadViewAsync<TView>(std::move(key), _placeholder->PopupsContainer, token);
        _clicked = view->Clicked.Subscribe(this, &SettingsPopupBase::OnClicked);
        co_return view;
    }
    // `button` is the button's name in analytics.
    virtual Task<> OnButtonAsync(std::string button, CancellationToken token) = 0;

    void Track(const char* button) const { _analytics->TrackAction(_screenName, button); }

private:
    void OnClicked(const char* button);

    const char* const _screenName;
    const Ref<UIPlaceholder> _placeholder;
    const Ref<IUiAnalyticsTracker> _analytics;
    Subscription _clicked;
};

}  // namespace Kavo::Features::Settings
