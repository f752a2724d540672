#pragma once

#include "Base/Event.h"
#include "Engine/UI/PointerEvents.h"

namespace Engine {

// Moves a content that is larger than its viewport, by drag, throw and wheel. The viewport cuts it off.
class ScrollView : public Component, public IDraggable, public IScrollable {
public:
    Handle<RectTransform> Content;   // without one: the viewport's first child
    Handle<RectTransform> Viewport;  // without one: the own rectangle
    bool Horizontal = false;
    bool Vertical = true;
    bool Elastic = true;          // may be pulled past its ends, and springs back
    bool Inertia = true;          // goes on after the drag
    float Deceleration = 0.135f;  // what is left of the velocity after a second
    float WheelStep = 80;

    // The new normalized position.
    Event<Vector2> Changed;
    Event<> DragBegan;
    Event<> DragEnded;

    // From 0 to 1; (0, 1) shows the top left, also when nothing can scroll.
    Vector2 NormalizedPosition() const;
    void SetNormalizedPosition(Vector2 position);
    // Canvas units a second.
    Vector2 Velocity;
    void StopMovement() { Velocity = {}; }
    bool IsDragging() const { return _isDragging; }

    void OnPotentialDrag(const PointerEvent& event) override;
    bool AcceptsDrag(const PointerEvent& event) const override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnScroll(const PointerEvent& event) override;

    void OnCreated() override;
    void OnDisabled() override;
    void LateUpdate() override;

private:
    Engine::Rect ContentInView() const;
    // How far the content has to go back after a move, to a place where it may rest: 0 inside its ends. A content
    // smaller than the viewport rests with its pivot on that of the viewport.
    Vector2 WayBack(Vector2 moved) const;
    void MoveContent(Vector2 by);
    void Glide(float seconds);
    // The first finger moves the content; others would tear it back and forth.
    bool Follows(const PointerEvent& event) const { return _isDragging && event.Pointer == _finger; }

    bool _isDragging = false;
    int _finger = 0;
    Vector2 _dragStart;  // in the viewport
    Vector2 _contentStart;
    Vector2 _lastPosition;
    Vector2 _lastNormalized{0, 1};

    BOOST_DESCRIBE_CLASS(ScrollView, (Component),
                         (Content, Viewport, Horizontal, Vertical, Elastic, Inertia, Deceleration, WheelStep), (), ())
};

}  // namespace Engine
