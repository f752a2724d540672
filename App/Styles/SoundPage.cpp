#include "App/Styles/ScreenPage.h"
#include "App/Styles/ScreenPages.h"

#include "Engine/Assets/Template.h"
#include "Engine/UI/Label.h"

#include "Kavo/Core/Audio/AudioCatalog.h"
#include "Kavo/Core/Audio/IAudioService.h"
#include "Kavo/Core/Audio/IBackgroundMusicService.h"
#include "Kavo/Core/Controllers/ViewController.h"
#include "Kavo/Core/Settings/ISettingsService.h"
#include "Kavo/Core/UI/Buttons/AnimatedToggleButton.h"

namespace App {

// A button for every cue, named like it, and the player's five switches.
class SoundPage : public ScreenPage {
public:
    std::vector<Handle<AnimatedToggleButton>> Switch;

    void ShowCues(const AudioCues& cues) {
        const char* const looks[] = {"Styles/ButtonYellow", "Styles/ButtonBlue", "Styles/ButtonGreen",
                                     "Styles/ButtonRed"};
        for (const auto& cue : cues.Cues) {
            const auto look = Assets::Load<Template<Button>>(looks[static_cast<std::size_t>(cue.Group)]);
            auto button = Instantiate(look, Owner().Find("Content").Get());
            button->Owner().SetName(cue.Id);
            button->FindInChildren<Label>()->Text = cue.Id;
            Watch(button);
        }
    }

private:
    BOOST_DESCRIBE_CLASS(SoundPage, (ScreenPage), (Switch), (), ())
};
COMPONENT(SoundPage);

namespace {

class SoundPageController final : public ViewController<SoundPage>, public IInitializable {
public:
    SoundPageController(Ref<IAudioCatalog> catalog, Ref<ISoundService> sounds, Ref<IVoiceService> voices,
                        Ref<IAmbientService> ambient, Ref<IBackgroundMusicService> music,
                        Ref<ISettingsService> settings)
        : _catalog(std::move(catalog)),
          _players{std::move(sounds), std::move(voices), nullptr, std::move(ambient)},
          _music(std::move(music)),
          _settings(std::move(settings)) {}

    void Initialize() override {
        View()->ShowCues(*Engine::Assets::Load<AudioCues>("Settings/AudioCatalog"));
        _subscriptions.push_back(View()->Tapped.Subscribe(this, &SoundPageController::OnTapped));
        auto shown = _settings->GetActiveSettings();
        for (std::size_t i = 0; i < View()->Switch.size(); i++) {
            View()->Switch[i]->SetIsOnWithoutNotify(shown.*Switches.at(i));
            _subscriptions.push_back(View()->Switch[i]->ValueChanged.Subscribe(this, [i](auto* self, bool isOn) {
                auto settings = self->_settings->GetActiveSettings();
                settings.*Switches.at(i) = isOn;
                self->_settings->ApplySettings(settings);
            }));
        }
    }
    void Dispose() override {
        _subscriptions.clear();
        ViewController::Dispose();
    }

private:
    static constexpr std::array Switches{&SettingsData::IsSoundsEnabled, &SettingsData::IsVoiceEnabled,
                                         &SettingsData::IsMusicEnabled, &SettingsData::IsAmbientEnabled,
                                         &SettingsData::IsHapticsEnabled};

    void OnTapped(const std::string& name) {
        if (name == "Duck") {
            Forget(_music->DuckAsync(IBackgroundMusicService::PopupDuckScale));
        } else if (name == "Restore") {
            _music->RestoreVolume();
        } else if (name == "Stop") {
            Forget(_music->StopAsync(IBackgroundMusicService::DefaultFadeDurationMs));
        } else if (const auto* cue = _catalog->FindCue(name)) {
            if (cue->Group == AudioGroup::Music) {
                _music->CrossFadeTo(name);
            } else {
                Forget(_players.at(static_cast<std::size_t>(cue->Group))->PlayAsync(name));
            }
        }
    }

    Ref<IAudioCatalog> _catalog;
    std::array<Ref<IAudioService>, 4> _players;  // by group
    Ref<IBackgroundMusicService> _music;
    Ref<ISettingsService> _settings;
    std::vector<Subscription> _subscriptions;
};

}  // namespace

void SoundPageInstaller::Install(ContainerBuilder& builder) {
    RegisterViewController<SoundPageController, SoundPage>(builder);
}

}  // namespace App
