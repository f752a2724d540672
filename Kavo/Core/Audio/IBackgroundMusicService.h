#pragma once

namespace Kavo::Core {

// Plays one track of music at a time.
class IBackgroundMusicService {
public:
    virtual ~IBackgroundMusicService() = default;

    virtual bool IsMuted() const = 0;
    virtual void SetMuted(bool isMuted) = 0;
};

}  // namespace Kavo::Core
