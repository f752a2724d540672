/*
 * Scrolls by changing the content's anchored position. Drag, wheel and SetNormalizedPosition move
 * it at once; LateUpdate then measures the velocity while a finger drags, or lets Glide carry the
 * content on and back, and reports the new position. The limits come from WayBack, which tells how
 * far a move would have to be taken back, and the moves go through MoveContent, which drops an
 * axis that is turned off. Content may still be null after OnCreated, so the callers check for it.
 */
#include "Engine/UI/ScrollView.h"

#include "Engine/Frames/FrameLoop.h"
#include "Engine/UI/Camera.h"
#include "Engine/UI/Mask.h"
#include "Engine/UI/Shape.h"

namespace Engine {

COMPONENT(ScrollView);

namespace {

constexpr float SpringSeconds = 0.1f;

// Pulled past an end, the content follows ever more slowly and never by more than the viewport.
float Stretched(float beyond, float view) {
    // In a view of 1000, a pull of 100 shows as 52 and one of 1000 as 355.
    return view <= 0 ? 0 : std::copysign((1 - 1 / (std::abs(beyond) * 0.55f / view + 1)) * view, beyond);
}

// A critically damped spring: exact for any length of frame.
void Spring(float& distance, float& velocity, float seconds) {
    float rate = 2 / SpringSeconds;
    // Both new values need both old ones, so this comes before either is changed. From rest, 0.1
    // seconds leave (1 + 2) * exp(-2) = 0.41 of the distance.
    float push = (velocity + rate * distance) * seconds;
    float fade = std::exp(-rate * seconds);
    velocity = (velocity - rate * push) * fade;
    distance = (distance + push) * fade;
}

}  // namespace

void ScrollView::OnCreated() {
    Component::OnCreated();
    // The viewport is settled first, as the default content is looked up among its children.
    if (!Viewport) {
        Viewport = &OwnTransform();
    }
    auto& view = Viewport->Owner();
    if (!Content && !view.Children().empty()) {
        Content = &view.Children().front()->OwnTransform();
    }
    if (!view.Get<Mask>()) {
        view.Add<Mask>();
    }
    // An invisible graphic lets the player drag the gaps between the items, too.
    if (!view.Get<Graphic>()) {
        view.Add<Shape>()->Colour.A = 0;
    }
}

Rect ScrollView::ContentInView() const {
    auto corners = Content->WorldCorners();
    auto toView = Viewport->WorldToLocal();
    Vector2 min = toView.Point(corners[0]).Xy();
    Vector2 max = toView.Point(corners[2]).Xy();
    return {min.X, min.Y, max.X - min.X, max.Y - min.Y};
}

Vector2 ScrollView::NormalizedPosition() const {
    Vector2 position{0, 1};
    if (Content && Viewport) {
        auto content = ContentInView();
        auto view = Viewport->Rect();
        Vector2 hidden = content.Size() - view.Size();
        if (hidden.X > 0.01f) {
            position.X = (view.X - content.X) / hidden.X;
        }
        // With nothing hidden there is nothing to divide by, and the default stays. With 1500
        // units of content in a view of 500 that starts at -250, content.Y = -1250 gives 1000 /
        // 1000 = 1, the top.
        if (hidden.Y > 0.01f) {
            position.Y = (view.Y - content.Y) / hidden.Y;
        }
    }
    return position;
}

void ScrollView::SetNormalizedPosition(Vector2 position) {
    if (!Content || !Viewport) {
        return;
    }
    auto content = ContentInView();
    auto view = Viewport->Rect();
    Vector2 hidden = content.Size() - view.Size();
    MoveContent({hidden.X > 0 ? view.X - position.X * hidden.X - content.X : 0,
                 hidden.Y > 0 ? view.Y - position.Y * hidden.Y - content.Y : 0});
}

Vector2 ScrollView::WayBack(Vector2 moved) const {
    auto content = ContentInView();
    auto view = Viewport->Rect();
    auto back = [](float from, float length, float viewFrom, float viewLength, float pivot) {
        if (length <= viewLength) {
            return viewFrom + (viewLength - length) * pivot - from;
        }
        // A longer content can leave a gap on one side only, so one of the two terms is 0. In a
        // view from 0 to 500, a content from 20 to 1520 gets min(0 - 20, 0) = -20.
        return std::max(viewFrom + viewLength - from - length, 0.0f) + std::min(viewFrom - from, 0.0f);
    };
    Vector2 pivot = Content->Pivot();
    return {Horizontal ? back(content.X + moved.X, content.Width, view.X, view.Width, pivot.X) : 0,
            Vertical ? back(content.Y + moved.Y, content.Height, view.Y, view.Height, pivot.Y) : 0};
}

void ScrollView::MoveContent(Vector2 by) {
    by = {Horizontal ? by.X : 0, Vertical ? by.Y : 0};
    if (by != Vector2()) {
        Content->SetAnchoredPosition(Content->AnchoredPosition() + by);
    }
}

void ScrollView::OnPotentialDrag(const PointerEvent&) {
    StopMovement();
}

bool ScrollView::AcceptsDrag(const PointerEvent& event) const {
    Vector2 way = event.Position - event.PressPosition;
    return std::abs(way.X) > std::abs(way.Y) ? Horizontal : Vertical;
}

void ScrollView::OnBeginDrag(const PointerEvent& event) {
    auto point = Content && Viewport ? ScreenToLocal(*Viewport, event.Position, event.Camera) : std::nullopt;
    if (point && !_isDragging) {
        _isDragging = true;
        _finger = event.Pointer;
        _dragStart = *point;
        _contentStart = _lastPosition = Content->AnchoredPosition();
        DragBegan.Raise();
    }
}

void ScrollView::OnDrag(const PointerEvent& event) {
    auto point = Follows(event) && Content ? ScreenToLocal(*Viewport, event.Position, event.Camera) : std::nullopt;
    if (!point) {
        return;
    }
    // Reckoned from the start of the drag, not from the last event, so the content meets the
    // finger again after a pull past the end.
    Vector2 move = _contentStart + *point - _dragStart - Content->AnchoredPosition();
    Vector2 back = WayBack(move);
    // First back to the end, then out again by the damped pull: 100 too far in a view of 1000
    // gives back = -100, and 52 of it stay.
    move += back;
    if (Elastic) {
        Vector2 view = Viewport->Size();
        move -= {Stretched(back.X, view.X), Stretched(back.Y, view.Y)};
    }
    MoveContent(move);
}

void ScrollView::OnEndDrag(const PointerEvent& event) {
    if (Follows(event)) {
        _isDragging = false;
        DragEnded.Raise();
    }
}

void ScrollView::OnScroll(const PointerEvent& event) {
    if (!Content || !Viewport) {
        return;
    }
    StopMovement();
    // The wheel also scrolls lists that only go sideways.
    Vector2 move{Vertical ? -event.Scroll.X : event.Scroll.Y, -event.Scroll.Y};
    move *= WheelStep;
    MoveContent(move + WayBack(move));
}

void ScrollView::OnDisabled() {
    // Without this, Follows would still accept the old finger once the view is enabled again.
    _isDragging = false;
    StopMovement();
    Component::OnDisabled();
}

void ScrollView::LateUpdate() {
    if (!Content || !Viewport) {
        return;
    }
    float seconds = FrameLoop::Current().UnscaledDelta();
    if (seconds > 0) {
        if (_isDragging) {
            Vector2 now = (Content->AnchoredPosition() - _lastPosition) / seconds;
            // At 60 frames a second, a sixth of the newest speed is mixed in each time, so a
            // finger that rests before it lifts lets the throw die down.
            Velocity = Inertia ? Lerp(Velocity, now, std::min(seconds * 10, 1.0f)) : Vector2();
        } else {
            Glide(seconds);
        }
    }
    _lastPosition = Content->AnchoredPosition();

    Vector2 position = NormalizedPosition();
    if (!NearlyEqual(position.X, _lastNormalized.X) || !NearlyEqual(position.Y, _lastNormalized.Y)) {
        _lastNormalized = position;
        Changed.Raise(position);
    }
}

void ScrollView::Glide(float seconds) {
    Vector2 back = WayBack({});
    if (back == Vector2() && Velocity == Vector2()) {
        return;
    }
    auto glide = [&](float& velocity, float distance) {
        float move = 0;
        if (Elastic && std::abs(distance) > 0.01f) {
            // The spring works on the offset from the resting place, which is the way back with
            // its sign turned. For 20 units too far at no speed, left goes from 20 to 8.1 in 0.1
            // seconds, and move is -11.9.
            float left = -distance;
            Spring(left, velocity, seconds);
            move = distance + left;
            if (std::abs(left) < 0.5f && std::abs(velocity) < 10) {
                move = distance;
                velocity = 0;
            }
        } else {
            // The power makes the slowing independent of the frame rate: a velocity of 1000 is 135
            // after a second, in however many steps.
            velocity = Inertia ? velocity * std::pow(Deceleration, seconds) : 0;
            velocity = std::abs(velocity) < 1 ? 0 : velocity;
            move = velocity * seconds;
        }
        return move;
    };
    Vector2 move{glide(Velocity.X, back.X), glide(Velocity.Y, back.Y)};
    // Elastic content may run past its end here, and the spring takes it back in the next frames.
    // Otherwise the move is cut at the end.
    MoveContent(Elastic ? move : move + WayBack(move));
}

}  // namespace Engine
