#pragma once

#include "Kavo/Core/Audio/IBackgroundMusicService.h"

namespace Kavo::Core {

// Lowers the music for a popup that is in front, and brings it back in its destructor at the latest.
class MusicDucking {
public:
    explicit MusicDucking(Ref<IBackgroundMusicService> music) : _music(std::move(music)) {}
    MusicDucking(const MusicDucking&) = delete;
    MusicDucking& operator=(const MusicDucking&) = delete;
    ~MusicDucking() { Restore(); }

    Task<> DuckAsync(CancellationToken token) {
        _isDucked = true;
        return _music->DuckAsync(IBackgroundMusicService::PopupDuckScale,
                                 IBackgroundMusicService::DefaultDuckingDurationMs, std::move(token));
    }
    void Restore() {
        if (std::exchange(_isDucked, false)) {
            _music->RestoreVolume();
        }
    }

private:
    Ref<IBackgroundMusicService> _music;
    bool _isDucked = false;
};

}  // namespace Kavo::Core
