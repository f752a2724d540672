#pragma once

namespace Kavo::Core {

// Each group is played by a service of its own.
enum class AudioGroup : std::uint8_t { Sfx, Voice, Music, Ambient };
BOOST_DESCRIBE_ENUM(AudioGroup, Sfx, Voice, Music, Ambient)

// What the game plays under one name. If it has several sounds, they take turns, or are picked at random.
struct AudioCue {
    std::string Id;
    AudioGroup Group = AudioGroup::Sfx;
    std::vector<std::string> Keys;  // of the sounds in Assets/
    bool Randomize = false;
    float Volume = 1;
    bool IsLooping = false;

    // Picks the sound to play this time. Turns count as long as the program runs.
    const std::string& PickKey() const;
};
BOOST_DESCRIBE_STRUCT(AudioCue, (), (Id, Group, Keys, Randomize, Volume, IsLooping))

class IAudioCatalog {
public:
    virtual ~IAudioCatalog() = default;
    // Null for an unknown id.
    virtual const AudioCue* FindCue(const std::string& cueId) const = 0;
};

// The content of Settings/AudioCatalog.
struct AudioCues {
    std::vector<AudioCue> Cues;
};
BOOST_DESCRIBE_STRUCT(AudioCues, (), (Cues))

// Of several cues with one id, the first counts.
class AudioCatalog final : public Object, public IAudioCatalog {
public:
    explicit AudioCatalog(Ref<const AudioCues> cues);
    const AudioCue* FindCue(const std::string& cueId) const override;

private:
    Ref<const AudioCues> _cues;
    std::unordered_map<std::string, const AudioCue*> _cuesById;
};

}  // namespace Kavo::Core
