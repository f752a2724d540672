/*
 * Tracks a tap before acting on it, so closing is recorded too, and passes any button but the
 * cross to the derived popup.
 */
#include "Kavo/Features/Settings/SettingsPopupBase.h"

#include "Kavo/Core/Analytics/UiLabels.h"

namespace Kavo::Features::Settings {

static const ClassLogger Log("SettingsPopup");

void SettingsPopupBase::OnClicked(const char* button) {
    Track(button);
    // The string_view makes this a comparison of characters, not of pointers.
    if (button == std::string_view(UiButtons::Close)) {
        return Close();
    }
    Forget(OnButtonAsync(button, LifetimeToken()), Log, LifetimeToken());
}

}  // namespace Kavo::Features::Settings
