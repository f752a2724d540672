/*
 * Lists the cues of the audio catalog as buttons and connects the switches to the player's
 * settings. The view makes a button per cue and names it by the cue's id, so a tap brings the id
 * back to AnswerAsync, which finds the cue and hands it to the service for its group. Three more
 * names, "Duck", "Restore" and "Stop", control the music that is playing.
 */
#include "App/Styles/PageController.h"
#include "App/Styles/ScreenPages.h"

#include "Engine/Assets/Template.h"
#include "Engine/UI/Label.h"

#include "Kavo/Core/Audio/AudioCatalog.h"
#include "Kavo/Core/Audio/IAudioService.h"
#include "Kavo/Core/Audio/IBackgroundMusicService.h"
#include "Kavo/Core/Settings/ISettingsService.h"
#include "Kavo/Core/UI/Buttons/AnimatedToggleButton.h"

namespace App {

// A button for every cue, named like it, and the player's five switches.
class SoundPage : public ScreenPage {
public:
    // Matched by position with the controller's Switches, so the order counts, and a sixth entry
    // would make at() throw.
    std::vector<Handle<AnimatedToggleButton>> Switch;

    void ShowCues(const AudioCues& cues) {
        const char* const looks[] = {"Styles/ButtonYellow", "Styles/ButtonBlue", "Styles/ButtonGreen",
                                     "Styles/ButtonRed"};
        for (const auto& cue : cues.Cues) {
            // The group's number is the index: by the order of the controller's _players, sounds
            // are yellow, voices blue, music green and ambient cues red. A new group needs a look
            // here too.
            const auto look = Assets::Load<Template<Button>>(looks[static_cast<std::size_t>(cue.Group)]);
            auto button = Instantiate(look, Owner().Find("Content").Get());
            // Has to come before Watch, which copies the name that a tap will report.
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

class SoundPageController final : public PageController<SoundPage> {
public:
    SoundPageController(Ref<IAudioCatalog> catalog, Ref<ISoundService> sounds, Ref<IVoiceService> voices,
                        Ref<IAmbientService> ambient, Ref<IBackgroundMusicService> music,
                        Ref<ISettingsService> settings)
        : _catalog(std::move(catalog)),
          _players{std::move(sounds), std::move(voices), nullptr, std::move(ambient)},
          _music(std::move(music)),
          _settings(std::move(settings)) {}

    void Initialize() override {
        PageController::Initialize();
        View()->ShowCues(*Engine::Assets::Load<AudioCues>("Settings/AudioCatalog"));
        auto shown = _settings->GetActiveSettings();
        for (std::size_t i = 0; i < View()->Switch.size(); i++) {
            // Shows the stored setting without raising ValueChanged, so opening the page doesn't
            // apply any settings.
            View()->Switch[i]->SetIsOnWithoutNotify(shown.*Switches.at(i));
            AddDisposable(View()->Switch[i]->ValueChanged.Subscribe(this, [i](auto* self, bool isOn) {
                // Read anew at each change, as ApplySettings takes the whole set. With the copy
                // from above, switching music off after sounds would switch the sounds on again.
                auto settings = self->_settings->GetActiveSettings();
                settings.*Switches.at(i) = isOn;
                self->_settings->ApplySettings(settings);
            }));
        }
    }

private:
    static constexpr std::array Switches{&SettingsData::IsSoundsEnabled, &SettingsData::IsVoiceEnabled,
                                         &SettingsData::IsMusicEnabled, &SettingsData::IsAmbientEnabled,
                                         &SettingsData::IsHapticsEnabled};

    // Not a coroutine: it starts things and returns a finished task. The token is left unused, so
    // what was started is not cancelled with the page.
    Task<> AnswerAsync(std::string name, CancellationToken) override {
        // The fixed names are compared first, so a cue with one of these ids could not be played
        // from here.
        if (name == "Duck") {
            Forget(_music->DuckAsync(IBackgroundMusicService::PopupDuckScale));
        } else if (name == "Restore") {
            _music->RestoreVolume();
        } else if (name == "Stop") {
            Forget(_music->StopAsync(IBackgroundMusicService::DefaultFadeDurationMs));
        } else if (const auto* cue = _catalog->FindCue(name)) {
            // Music must be sorted out before _players is used, because its slot there is null.
            if (cue->Group == AudioGroup::Music) {
                _music->CrossFadeTo(name);
            } else {
                Forget(_players.at(static_cast<std::size_t>(cue->Group))->PlayAsync(name));
            }
        }
        return ReadyTask();
    }

    Ref<IAudioCatalog> _catalog;
    std::array<Ref<IAudioService>, 4> _players;  // by AudioGroup; music has its own service
    Ref<IBackgroundMusicService> _music;
    Ref<ISettingsService> _settings;
};

}  // namespace

void SoundPageInstaller::Install(ContainerBuilder& builder) {
    RegisterViewController<SoundPageController, SoundPage>(builder);
}

}  // namespace App
