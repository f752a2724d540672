/*
 * Turns the widgets' own events into the few events that the popups' controllers listen to.
 * OnCreated() of each view calls its base first, which adds the cross, then subscribes to its own
 * widgets; the handlers capture what identifies the widget, such as a name, a field or an index.
 * State set by code goes through SetIsOnWithoutNotify(), so that only the player's taps come back
 * as events.
 */
#include "Kavo/Features/Settings/Views/SettingsView.h"

#include "Kavo/Core/Analytics/UiLabels.h"

namespace Kavo::Features::Settings {

COMPONENT(SettingsPopupView);
COMPONENT(SettingsAboutPopupView);
COMPONENT(SettingsLanguagePopupView);
COMPONENT(SettingsAccountPopupView);
COMPONENT(AccountConnectButtonView);
COMPONENT(LanguageToggleView);

void SettingsView::OnCreated() {
    BaseView::OnCreated();
    Add(_closeButton, UiButtons::Close);
}

void SettingsView::Add(const Handle<Button>& button, const char* name) {
    // Captures the pointer, not the text, so the name has to outlive the view, as the UiButtons
    // constants do.
    _clicks.push_back(button->Clicked.Subscribe(this, [name](SettingsView* self) { self->Clicked.Raise(name); }));
}

void SettingsPopupView::OnCreated() {
    SettingsView::OnCreated();
    Add(_languagesButton, UiButtons::Languages);
    Add(_supportButton, UiButtons::Support);
    Add(_aboutButton, UiButtons::About);
    Add(_saveProgressButton, UiButtons::SaveProgress);
    for (const auto& [toggle, what] : Switches()) {
        // The switch is captured by value, because the list returned by Switches() is gone after
        // the loop.
        _switches.push_back(toggle->ValueChanged.Subscribe(
            this, [what](SettingsPopupView* self, bool isOn) { self->Switched.Raise(what, isOn); }));
    }
}

void SettingsPopupView::InitializeSettings(const SettingsData& settings) {
    for (const auto& [toggle, what] : Switches()) {
        toggle->SetIsOnWithoutNotify(settings.*what.Value);
    }
}

// Ties each toggle to its name in analytics and its field in SettingsData. Both the subscriptions
// and the initial values are taken from this table, so they cannot disagree.
std::vector<std::pair<Handle<AnimatedToggleButton>, SettingsSwitch>> SettingsPopupView::Switches() const {
    return {{_voiceToggle, {UiButtons::Voice, &SettingsData::IsVoiceEnabled}},
            {_soundsToggle, {UiButtons::Sounds, &SettingsData::IsSoundsEnabled}},
            {_musicToggle, {UiButtons::Music, &SettingsData::IsMusicEnabled}},
            {_hapticToggle, {UiButtons::Haptics, &SettingsData::IsHapticsEnabled}}};
}

void SettingsAboutPopupView::OnCreated() {
    SettingsView::OnCreated();
    Add(_termsButton, UiButtons::Terms);
    Add(_privacyButton, UiButtons::Privacy);
    Add(_responsibleGamingButton, UiButtons::ResponsibleGaming);
    Add(_deleteAccountButton, UiButtons::DeleteAccount);
}

// Hidden switches off the whole object. Otherwise the button stays visible, but it can be pressed
// only while not connected, and the mark for a connection shows only once there is one.
void AccountConnectButtonView::SetState(AccountConnectButtonState state) {
    Owner().SetActive(state != AccountConnectButtonState::Hidden);
    _connected->SetActive(state == AccountConnectButtonState::Connected);
    _button->Interactable = state == AccountConnectButtonState::NotConnected;
}

void SettingsAccountPopupView::OnCreated() {
    SettingsView::OnCreated();
    for (const auto& button : ConnectButtons()) {
        // The credential type is read from the button at the time of the tap, not when
        // subscribing.
        _connectClicks.push_back(button->Clicked().Subscribe(
            this, [button](SettingsAccountPopupView* self) { self->ConnectClicked.Raise(button->CredentialType()); }));
    }
}

void SettingsLanguagePopupView::Initialize(const std::vector<std::string>& languages, std::size_t selected) {
    _selected = selected;
    for (const auto& language : languages) {
        // Taken before the toggle is added, so the first language gets 0, as in the caller's list.
        const auto index = _toggles.size();
        // This reference is good until the next emplace_back(), which may move the elements. The
        // handler below therefore captures the index.
        const auto& toggle = _toggles.emplace_back(Instantiate(_languageToggle, _languages.Get()));
        toggle->SetLanguageName(language);
        toggle->Toggle()->SetIsOnWithoutNotify(index == selected);
        // The new value is ignored: a tap in either direction means that this language was chosen.
        _changes.push_back(toggle->Toggle()->ValueChanged.Subscribe(
            this, [index](SettingsLanguagePopupView* self, bool) { self->Select(index); }));
    }
}

// A tap on the selected language turns its toggle off, so the toggles are set even if the choice stays the same.
void SettingsLanguagePopupView::Select(std::size_t index) {
    for (std::size_t i = 0; i < _toggles.size(); i++) {
        _toggles[i]->Toggle()->SetIsOnWithoutNotify(i == index);
    }
    // Stores the new index and compares the old one with it. With 1 selected, a tap on 2 gives 1
    // and raises the event; a second tap on 2 gives 2 and raises nothing.
    if (std::exchange(_selected, index) != index) {
        LanguageSelected.Raise(index);
    }
}

}  // namespace Kavo::Features::Settings
