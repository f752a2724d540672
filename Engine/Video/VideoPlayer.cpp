/*
 * Checks a clip one frame after it is asked to, and draws the clip's single picture while playing.
 */
#include "Engine/Video/VideoPlayer.h"

#include "Engine/Drawing/Painter.h"

namespace Engine {

COMPONENT(VideoPlayer);

void VideoPlayer::SetClip(Ref<const VideoClip> clip) {
    _clip = std::move(clip);
    // Draw uses the clip without a check, so a new clip has to pass Prepare before Play has any
    // effect.
    _isPrepared = _isPlaying = false;
}

Task<> VideoPlayer::Prepare(CancellationToken token) {
    // Remembers the clip over the wait: if SetClip replaces it meanwhile, this call doesn't mark
    // the new one as prepared.
    auto clip = _clip;
    co_await NextFrame(token);
    if (!clip || !clip->Picture || clip->Length <= 0) {
        throw IoError("The video can't be played.");
    }
    _isPrepared = _isPrepared || clip == _clip;
}

void VideoPlayer::Draw(Painter& painter, const Placement& placement) {
    if (_isPlaying) {
        painter.DrawPicture(placement, Area(), *_clip->Picture, {.Tint = Tint(), .PreserveAspect = true});
    }
}

}  // namespace Engine
