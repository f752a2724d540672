/*
 * Declares the views of the settings' popups, which hold widgets and raise events but decide
 * nothing about the game. SettingsView collects the buttons of a popup into one event, Clicked,
 * and the derived views add events of their own where a name is not enough. A controller fills a
 * view through its setters and subscribes to its events. The widget handles are listed for
 * Boost.Describe, so that reflection can reach them; the subscriptions and other run-time state
 * are not.
 */
#pragma once

#include "Engine/Assets/Template.h"
#include "Engine/Localization/LocalizedLabel.h"
#include "Engine/UI/Button.h"

#include "Kavo/Core/Settings/ISettingsService.h"
#include "Kavo/Core/UI/BaseView.h"
#include "Kavo/Core/UI/Buttons/AnimatedToggleButton.h"
#include "Kavo/Core/UI/Buttons/MultipleClickDetector.h"
#include "Kavo/Core/UI/Toggles/StatefulToggle.h"

namespace Kavo::Features::Settings {

// The base of the settings' popups: a cross and other buttons, each known by its name in analytics (UiButtons).
class SettingsView : public BaseView {
public:
    // Raised with the name given to Add(). The pointer is passed on as it is, so it stays valid as
    // long as that string does.
    Event<const char*> Clicked;

    // An override has to call this one, or the popup loses its cross.
    void OnCreated() override;

protected:
    // Makes a tap on the button raise Clicked with this name. Meant for OnCreated(), once for each
    // button, since a second call would report each tap twice.
    void Add(const Handle<Button>& button, const char* name);

private:
    Handle<Button> _closeButton;
    std::vector<Subscription> _clicks;

    BOOST_DESCRIBE_CLASS(SettingsView, (BaseView), (), (), (_closeButton))
};

// The view of the lobby's settings: four switches, the buttons to further pages, and the version.
class SettingsPopupView : public SettingsView {
public:
    // Raised with the switch and its new value.
    Event<SettingsSwitch, bool> Switched;
    // The event belongs to the detector, which also decides what counts as a triple click.
    Event<>& VersionTripleClicked() { return _versionClicks->Triggered; }

    void InitializeSettings(const SettingsData& settings);
    // The version is passed as an argument to a localized text, so the words around it follow the
    // language.
    void SetVersion(const std::string& version) { _version->Bind("Settings", "settings.version", version); }

    void OnCreated() override;

private:
    // Builds the list anew on each call. A new switch needs a row there as well as a handle here
    // that is listed for Boost.Describe.
    std::vector<std::pair<Handle<AnimatedToggleButton>, SettingsSwitch>> Switches() const;

    Handle<AnimatedToggleButton> _voiceToggle;
    Handle<AnimatedToggleButton> _soundsToggle;
    Handle<AnimatedToggleButton> _musicToggle;
    Handle<AnimatedToggleButton> _hapticToggle;
    Handle<Button> _languagesButton;
    Handle<Button> _supportButton;
    Handle<Button> _aboutButton;
    Handle<Button> _saveProgressButton;
    Handle<LocalizedLabel> _version;
    Handle<MultipleClickDetector> _versionClicks;
    std::vector<Subscription> _switches;

    BOOST_DESCRIBE_CLASS(SettingsPopupView, (SettingsView), (), (),
                         (_voiceToggle, _soundsToggle, _musicToggle, _hapticToggle, _languagesButton, _supportButton,
                          _aboutButton, _saveProgressButton, _version, _versionClicks))
};

// The view with the legal pages and the deletion of the account. It has nothing to fill in, and
// its taps arrive through Clicked.
class SettingsAboutPopupView : public SettingsView {
public:
    void OnCreated() override;

private:
    Handle<Button> _termsButton;
    Handle<Button> _privacyButton;
    Handle<Button> _responsibleGamingButton;
    Handle<Button> _deleteAccountButton;

    BOOST_DESCRIBE_CLASS(SettingsAboutPopupView, (SettingsView), (), (),
                         (_termsButton, _privacyButton, _responsibleGamingButton, _deleteAccountButton))
};

// Hidden is for a way to sign in that is not offered at all; the other two both show the button.
enum class AccountConnectButtonState : std::int32_t { Hidden, NotConnected, Connected };

// The button of a way to sign in, which can be connected or is connected already.
class AccountConnectButtonView : public Component {
public:
    Event<>& Clicked() const { return _button->Clicked; }
    // Passed on by ConnectClicked, so it tells the listener which button was tapped.
    const std::string& CredentialType() const { return _credentialType; }
    void SetState(AccountConnectButtonState state);

private:
    std::string _credentialType;
    Handle<Button> _button;
    Handle<SceneObject> _connected;

    BOOST_DESCRIBE_CLASS(AccountConnectButtonView, (Component), (), (), (_credentialType, _button, _connected))
};

// The view for connecting accounts. Its connect buttons bypass Clicked and raise ConnectClicked,
// so the base controller neither tracks nor handles them.
class SettingsAccountPopupView : public SettingsView {
public:
    // Raised with the type of the credential to connect.
    Event<std::string> ConnectClicked;
    // Gives all the connect buttons, so a controller can set their states in a loop without
    // knowing them one by one.
    std::vector<Handle<AccountConnectButtonView>> ConnectButtons() const { return {_facebook, _apple, _google}; }

    void OnCreated() override;

private:
    Handle<AccountConnectButtonView> _facebook;
    Handle<AccountConnectButtonView> _apple;
    Handle<AccountConnectButtonView> _google;
    std::vector<Subscription> _connectClicks;

    BOOST_DESCRIBE_CLASS(SettingsAccountPopupView, (SettingsView), (), (), (_facebook, _apple, _google))
};

// A language that can be chosen, by its own name.
class LanguageToggleView : public Component {
public:
    void SetLanguageName(const std::string& name) { _name->Text = name; }
    // Looks the toggle up on the same object, so the template needs a StatefulToggle next to this
    // component.
    Handle<StatefulToggle> Toggle() const { return Get<StatefulToggle>(); }

private:
    Handle<Label> _name;

    BOOST_DESCRIBE_CLASS(LanguageToggleView, (Component), (), (), (_name))
};

// The view with one toggle for each language, of which the chosen one is on.
class SettingsLanguagePopupView : public SettingsView {
public:
    // Raised with an index into the list given to Initialize(), and only if the choice has
    // changed.
    Event<std::size_t> LanguageSelected;

    // To be called once for a view, because toggles are added to those already there. An index
    // past the end is allowed and leaves all toggles off; the first tap then counts as a change.
    void Initialize(const std::vector<std::string>& languages, std::size_t selected);

private:
    // Keeps the toggles exclusive, since they do not know of each other.
    void Select(std::size_t index);

    // Copied for each language, with _languages as the parent.
    Template<LanguageToggleView> _languageToggle;
    Handle<SceneObject> _languages;
    std::vector<Handle<LanguageToggleView>> _toggles;
    std::vector<Subscription> _changes;
    std::size_t _selected = 0;

    BOOST_DESCRIBE_CLASS(SettingsLanguagePopupView, (SettingsView), (), (), (_languageToggle, _languages))
};

}  // namespace Kavo::Features::Settings
