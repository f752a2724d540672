/*
 * Runs the popup with the legal links: FlowAsync loads the view and shows it, and OnButtonAsync
 * turns the name of a pressed button into a page to open. Account deletion goes through its own
 * service, the other pages through WebPages.
 */
#include "Kavo/Features/Settings/SettingsAboutPopupController.h"

#include "Kavo/Core/Analytics/UiLabels.h"

namespace Kavo::Features::Settings {

static constexpr auto viewKey = "Kavo/Features/Settings/Content/kavo-ui-popup-about";

SettingsAboutPopupController::SettingsAboutPopupController(Ref<UIPlaceholder> placeholder,
                                                           Ref<IUiAnalyticsTracker> analytics, Ref<WebPages> pages,
                                                           Ref<IUserDataProvider> user,
                                                           Ref<IDeleteAccountService> deleteAccount)
    : SettingsPopupBase(UiScreens::SettingsTerms, std::move(placeholder), std::move(analytics)),
      _pages(std::move(pages)),
      _user(std::move(user)),
      _deleteAccount(std::move(deleteAccount)) {}

Task<> SettingsAboutPopupController::FlowAsync(CancellationToken token) {
    co_await LoadSettingsViewAsync<SettingsAboutPopupView>(viewKey, token);
    co_await ShowViewUnlessSuspendedAsync(token);
}

// The last two branches serve every name that isn't matched above, so a new button needs its own
// branch before them, or it would open the responsible gaming page.
Task<> SettingsAboutPopupController::OnButtonAsync(std::string button, CancellationToken token) {
    if (button == UiButtons::Terms) {
        _pages->Open(WebPages::Terms);
    } else if (button == UiButtons::Privacy) {
        _pages->Open(WebPages::Privacy);
    } else if (button == UiButtons::DeleteAccount) {
        co_await _deleteAccount->OpenAsync(token);
    } else if (const auto userId = _user->UserId(); !userId.empty()) {
        _pages->OpenResponsibleGaming(userId);
    } else {
        // That page's address is built from the user id, so without one the problem is reported
        // and nothing opens.
        ErrorHandler::Report(Errors::Settings::ResponsibleGamingUserIdMissingWarning,
                             "Responsible gaming URL cannot be built because user id is empty.");
    }
}

}  // namespace Kavo::Features::Settings
