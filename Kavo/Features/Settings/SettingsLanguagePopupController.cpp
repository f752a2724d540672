/*
 * Fills the language popup and applies the player's choice at once, without a button to confirm.
 * The view knows languages just by name and index; FlowAsync() gives it both, and OnSelected()
 * turns a reported index back into a code through the same list.
 */
#include "Kavo/Features/Settings/SettingsLanguagePopupController.h"

#include "Kavo/Core/Analytics/UiLabels.h"

namespace Kavo::Features::Settings {

static constexpr auto viewKey = "Kavo/Features/Settings/Content/kavo-ui-popup-settings-languages-var";

SettingsLanguagePopupController::SettingsLanguagePopupController(Ref<UIPlaceholder> placeholder,
                                                                 Ref<IUiAnalyticsTracker> analytics)
    : SettingsPopupBase(UiScreens::SettingsLanguage, std::move(placeholder), std::move(analytics)) {}

Task<> SettingsLanguagePopupController::FlowAsync(CancellationToken token) {
    const auto view = co_await LoadSettingsViewAsync<SettingsLanguagePopupView>(viewKey, token);
    std::vector<std::string> names;
    std::ranges::transform(_languages, std::back_inserter(names), &Localization::Language::Name);
    const auto selected = std::ranges::find(_languages, Localization::Selected(), &Localization::Language::Code);
    // If no language has the selected code, find() returns end() and the index equals the list's
    // size, so no toggle is shown as on.
    view->Initialize(names, static_cast<std::size_t>(selected - _languages.begin()));
    _selected = view->LanguageSelected.Subscribe(this, &SettingsLanguagePopupController::OnSelected);
    co_await ShowViewUnlessSuspendedAsync(token);
}

void SettingsLanguagePopupController::OnSelected(std::size_t index) {
    Track(UiButtons::Language);
    Localization::Select(_languages.at(index).Code);
}

}  // namespace Kavo::Features::Settings
