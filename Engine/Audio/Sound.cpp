/*
 * Works out how long a WAV or Ogg Vorbis sound lasts from its headers alone; nothing is decoded
 * here. The loader reads the file, the constructor keeps the bytes and picks a parser by the first
 * four, and content without a positive length ends as an AssetError that names the key.
 */
#include "Engine/Audio/Sound.h"

#include <SDL_mixer.h>

namespace Engine {

namespace {

// Reads the lowest byte first: 0x44 0xAC gives 0xAC44, which is 44100. Bytes past the end count as
// 0.
std::uint64_t Number(std::string_view bytes, std::size_t at, std::size_t size) {
    std::uint64_t number = 0;
    for (std::size_t i = 0; i < size && at + i < bytes.size(); i++) {
        number |= std::uint64_t(static_cast<std::uint8_t>(bytes[at + i])) << (8 * i);
    }
    return number;
}

double LengthOfWave(std::string_view bytes) {
    double bytesPerSecond = 0;
    for (std::size_t at = 12; at + 8 <= bytes.size();) {
        auto name = bytes.substr(at, 4);
        auto size = Number(bytes, at + 4, 4);
        if (name == "fmt ") {
            bytesPerSecond = static_cast<double>(Number(bytes, at + 16, 4));
        } else if (name == "data" && bytesPerSecond > 0) {
            // A size beyond the end of the file is cut to what is there. 176400 bytes at 88200 a
            // second last 2 s.
            return static_cast<double>(std::min<std::uint64_t>(size, bytes.size() - at - 8)) / bytesPerSecond;
        }
        // Chunks are padded to an even size: one of 5 bytes moves on by 8 + 5 + 1 = 14.
        at += 8 + size + size % 2;
    }
    return 0;
}

// The last page tells how many samples came until its end; the first one how many make a second.
double LengthOfOgg(std::string_view bytes) {
    auto header = bytes.find("\x01vorbis");
    // Found in any case, since the constructor has seen that the bytes start with it.
    auto last = bytes.rfind("OggS");
    if (header == std::string_view::npos) {
        return 0;
    }
    auto rate = Number(bytes, header + 12, 4);
    return rate == 0 ? 0 : static_cast<double>(Number(bytes, last + 6, 8)) / static_cast<double>(rate);
}

}  // namespace

Sound::Sound(std::string bytes) : _bytes(std::move(bytes)) {
    if (_bytes.starts_with("RIFF")) {
        _length = LengthOfWave(_bytes);
    } else if (_bytes.starts_with("OggS")) {
        _length = LengthOfOgg(_bytes);
    }
    if (!(_length > 0)) {
        throw ArgumentError("bytes", "This is neither a WAV nor an Ogg Vorbis sound");
    }
}

Sound::~Sound() {
    if (_samples) {
        Mix_FreeChunk(static_cast<Mix_Chunk*>(_samples));
    }
}

Ref<const Sound> AssetLoader<Sound>::Load(const std::string& key) {
    try {
        return std::make_shared<Sound>(Assets::ReadText(key));
    } catch (const ArgumentError&) {
        throw AssetError("'" + key + "' is no sound.", std::current_exception());
    }
}

}  // namespace Engine
