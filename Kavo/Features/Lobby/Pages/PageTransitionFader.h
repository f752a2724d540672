/*
 * Hides page changes behind an overlay: await CoverAsync, change the page, then await RevealAsync.
 * The interface lets tests put a fader without graphics in its place.
 */
#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/UI/CanvasGroup.h"

namespace Kavo::Features::Lobby {

class IPageTransitionFader {
public:
    virtual ~IPageTransitionFader() = default;
    virtual Task<> CoverAsync(CancellationToken token) = 0;
    virtual Task<> RevealAsync(CancellationToken token) = 0;
};

// Covers the pages while they change, and takes the taps meanwhile.
class PageTransitionFader : public Component, public IPageTransitionFader {
public:
    Task<> CoverAsync(CancellationToken token) override;
    Task<> RevealAsync(CancellationToken token) override { return FadeAsync(0, std::move(token)); }

private:
    Task<> FadeAsync(float alpha, CancellationToken token);

    Handle<CanvasGroup> _canvasGroup;
    float _fadeDurationSeconds = 0.1f;
    Tween _fadeTween;

    // Only the canvas group and the duration are visible to reflection; the tween is state of the
    // running fade and stays out.
    BOOST_DESCRIBE_CLASS(PageTransitionFader, (Component), (), (), (_canvasGroup, _fadeDurationSeconds))
};

}  // namespace Kavo::Features::Lobby
