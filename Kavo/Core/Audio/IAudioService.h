#pragma once

namespace Kavo::Core {

// What plays sounds of one kind.
class IAudioService {
public:
    virtual ~IAudioService() = default;

    // Of everything that it plays, now and later.
    virtual bool IsMuted() const = 0;
    virtual void SetMuted(bool isMuted) = 0;
};

class ISoundService : public IAudioService {};
class IVoiceService : public IAudioService {};
class IAmbientService : public IAudioService {};

}  // namespace Kavo::Core
