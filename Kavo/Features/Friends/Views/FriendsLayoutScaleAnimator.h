#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/UI/Layouts.h"

namespace Kavo::Features::Friends {

// Lets an element of a list grow and shrink, with the place that it takes there. Its full height is what its layout
// element prefers when this is added.
class FriendsLayoutScaleAnimator : public Component {
public:
    // Returns the element's animator, and adds it if there is none. The element needs a LayoutElement.
    static Handle<FriendsLayoutScaleAnimator> Of(const Component& element);

    // Changes at once. An element that isn't visible is switched off.
    void SetVisible(bool isVisible);
    // Ends at once if the last call asked for the same visibility.
    Task<> SetVisibleAsync(bool isVisible, CancellationToken token);
    // An element that has shrunk or collapsed stays switched on, with no height.
    Task<> ShrinkAsync(CancellationToken token) { return PlayAsync(0, Ease::InBack, std::move(token)); }
    Task<> CollapseAsync(CancellationToken token) { return PlayAsync(0, Ease::OutQuad, std::move(token)); }

private:
    Task<> PlayAsync(float scale, Ease ease, CancellationToken token);
    void SetScale(float scale);
    void OnPlayed();

    Handle<LayoutElement> _element;
    float _expandedHeight = 0;
    float _scale = 1;
    bool _isVisible = true;
    Tween _tween;

    BOOST_DESCRIBE_CLASS(FriendsLayoutScaleAnimator, (Component), (), (), ())
};

}  // namespace Kavo::Features::Friends
