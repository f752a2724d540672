#pragma once

#include "Engine/Assets/Assets.h"
#include "Engine/Drawing/Picture.h"
#include "Engine/UI/Graphic.h"

namespace Engine {

// A film as far as this engine plays it: one picture for its whole length.
struct VideoClip {
    double Length = 0;  // seconds
    Ref<const Picture> Picture;
};
BOOST_DESCRIBE_STRUCT(VideoClip, (), (Length, Picture))

// Shows a film in its rectangle, from Play to Stop. It doesn't end by itself: who plays it counts its length.
class VideoPlayer : public Graphic {
public:
    void SetClip(Ref<const VideoClip> clip);
    double Length() const { return _clip ? _clip->Length : 0; }

    // Ready in the next frame. Fails for a clip that can't be played.
    Task<> Prepare(CancellationToken token = {});
    bool IsPrepared() const { return _isPrepared; }
    void Play() { _isPlaying = _isPrepared; }
    void Stop() { _isPlaying = false; }
    bool IsPlaying() const { return _isPlaying; }

    void Draw(Painter& painter, const Placement& placement) override;

private:
    Ref<const VideoClip> _clip;
    bool _isPrepared = false;
    bool _isPlaying = false;

    BOOST_DESCRIBE_CLASS(VideoPlayer, (Graphic), (), (), ())
};

}  // namespace Engine
