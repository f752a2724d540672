#pragma once

#include "Engine/Assets/Assets.h"

namespace Engine {

// A sound file, WAV or Ogg Vorbis. Its length is known without an audio device, as the game waits for sounds to end.
class Sound {
public:
    // Throws ArgumentError if it is neither.
    explicit Sound(std::string bytes);
    ~Sound();
    Sound(const Sound&) = delete;

    double Length() const { return _length; }  // seconds

private:
    friend class AudioMixer;
    std::string _bytes;
    double _length = 0;
    mutable void* _samples = nullptr;  // as the device wants them; made at the first playing
    mutable bool _isDecoding = false;
};

template <>
struct AssetLoader<Sound> {
    static Ref<const Sound> Load(const std::string& key);
};

}  // namespace Engine
