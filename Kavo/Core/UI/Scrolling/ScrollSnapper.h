#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/UI/ScrollView.h"

namespace Kavo::Core {

// Makes the ScrollView beside it come to rest with a child of its content in the middle: the nearest one, as soon as it
// has slowed down, or one that code names. Near its ends it takes the first or the last. After code has named a child,
// it doesn't choose by itself until the player drags again.
class ScrollSnapper : public Component {
public:
    float SnapDuration = 0.3f;
    Ease SnapEase = Ease::OutCubic;
    float VelocityThreshold = 100;    // canvas units a second
    float BoundaryThreshold = 0.05f;  // the share of the way that counts as its end
    bool IsActive = true;             // whether it snaps by itself

    void StopSnap() { _snap.Kill(); }
    // What isn't a child of the content is ignored. Cancelling stops the movement.
    Task<> SnapToChildAsync(Handle<RectTransform> child, CancellationToken token = {});
    // Jumps to the child in the next frame, when a layout that was just filled has settled.
    void SnapToChildNextFrame(const Handle<RectTransform>& child);

    void OnEnabled() override;
    void LateUpdate() override;
    void OnDisabled() override;

private:
    ScrollView& Scroll() const { return *Get<ScrollView>(); }
    bool IsItem(const Handle<RectTransform>& child) const;
    Vector2 PositionOf(const RectTransform& child) const;
    RectTransform* FindClosest() const;
    void SnapToClosest();
    void MoveTo(Vector2 position);
    void OnDragEnded();
    void OnScrolled(Vector2 position);

    bool _canSnapToClosest = true;
    bool _mustSettle = false;              // it has scrolled, but not by a snap
    Handle<RectTransform> _pendingChild;   // named in this frame
    Handle<RectTransform> _deferredChild;  // named in the last one
    Tween _snap;
    std::vector<Subscription> _subscriptions;

    BOOST_DESCRIBE_CLASS(ScrollSnapper, (Component),
                         (SnapDuration, SnapEase, VelocityThreshold, BoundaryThreshold, IsActive), (), ())
};

}  // namespace Kavo::Core
