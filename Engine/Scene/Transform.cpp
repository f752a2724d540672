/*
 * Holds each object's place relative to its parent and derives the world matrix from it on demand.
 * Setters mark the matrices from there downwards as old, and the next reading rebuilds them by way
 * of the parents. A RectTransform is driven by anchors, pivot, anchored position and size delta;
 * UpdateRect turns these into a local position and a rectangle, then passes the change on to the
 * children. Setting the local position directly goes the other way and rewrites the anchored
 * position.
 */
#include "Engine/Scene/Transform.h"

#include "Engine/Scene/SceneObject.h"

namespace Engine {

const Transform* Transform::Above() const {
    auto* parent = Owner().Parent();
    return parent ? &parent->OwnTransform() : nullptr;
}

void Transform::SetLocalPosition(Vector3 position) {
    if (position != _localPosition) {
        _localPosition = position;
        // Without this a RectTransform would jump back to its old anchored position at the next
        // UpdateRect.
        OnLocalPositionSet();
        Invalidate();
    }
}

void Transform::SetLocalRotation(const Quaternion& rotation) {
    if (rotation != _localRotation) {
        _localRotation = rotation;
        Invalidate();
    }
}

Vector3 Transform::LocalEuler() const {
    return _localRotation.Euler();
}

void Transform::SetLocalEuler(Vector3 degrees) {
    SetLocalRotation(Quaternion::FromEuler(degrees));
}

void Transform::SetLocalScale(Vector3 scale) {
    if (scale != _localScale) {
        _localScale = scale;
        Invalidate();
    }
}

Vector3 Transform::Position() const {
    return LocalToWorld().Point({});
}

void Transform::SetPosition(Vector3 position) {
    const auto* above = Above();
    SetLocalPosition(above ? above->ToLocal(position) : position);
}

// Multiplied up from the local rotations, not read from the matrix, where scale is mixed in. It
// isn't cached, so each call climbs to the top.
Quaternion Transform::Rotation() const {
    const auto* above = Above();
    return above ? above->Rotation() * _localRotation : _localRotation;
}

void Transform::SetRotation(const Quaternion& rotation) {
    const auto* above = Above();
    // The parent's rotation is applied from the left, so its inverse has to stand there, too, to
    // cancel it.
    SetLocalRotation(above ? above->Rotation().Inverse() * rotation : rotation);
}

Vector3 Transform::LossyScale() const {
    const auto& matrix = LocalToWorld();
    auto back = Rotation().Inverse();
    // Turning the axes back leaves only scale and skew, of which the part along each axis is kept.
    // Scales of 2 above and 3 here give 6.
    return {(back * matrix.Direction({1, 0, 0})).X, (back * matrix.Direction({0, 1, 0})).Y,
            (back * matrix.Direction({0, 0, 1})).Z};
}

void Transform::SetLossyScale(Vector3 scale) {
    auto before = _localScale;
    // With its own scale at 1, LossyScale gives just what the parents contribute. For a wanted 6
    // below a 2, the local scale becomes 3.
    SetLocalScale(1);
    auto above = LossyScale();
    auto part = [](float whole, float above, float before) { return std::abs(above) < 1e-6f ? before : whole / above; };
    SetLocalScale(
        {part(scale.X, above.X, before.X), part(scale.Y, above.Y, before.Y), part(scale.Z, above.Z, before.Z)});
}

const Matrix4& Transform::LocalToWorld() const {
    if (!_isWorldKnown) {
        _localToWorld = Matrix4::Compose(_localPosition, _localRotation, _localScale);
        if (const auto* above = Above()) {
            // Asking the parent makes its matrix known first, so reading leaves no known matrix
            // below an old one. Invalidate relies on this when it stops early.
            _localToWorld = above->LocalToWorld() * _localToWorld;
        }
        _isWorldKnown = true;
    }
    return _localToWorld;
}

Matrix4 Transform::WorldToLocal() const {
    return LocalToWorld().Inverse();
}

// Where a matrix is old already, all below it are old, too, and needn't be marked again.
void Transform::Invalidate() {
    if (std::exchange(_isWorldKnown, false)) {
        for (const auto& child : Owner().Children()) {
            child->OwnTransform().Invalidate();
        }
    }
}

void RectTransform::SetAnchorMin(Vector2 anchor) {
    SetAnchors(anchor, _anchorMax);
}

void RectTransform::SetAnchorMax(Vector2 anchor) {
    SetAnchors(_anchorMin, anchor);
}

void RectTransform::SetAnchors(Vector2 min, Vector2 max) {
    _anchorMin = min;
    _anchorMax = max;
    UpdateRect();
}

void RectTransform::SetPivot(Vector2 pivot) {
    _pivot = pivot;
    UpdateRect();
}

void RectTransform::SetAnchoredPosition(Vector2 position) {
    _anchoredPosition = position;
    UpdateRect();
}

void RectTransform::SetAnchoredPosition3D(Vector3 position) {
    // Changes only the depth. This also recomputes the anchored position from the old x and y,
    // which the next line replaces.
    SetLocalPosition({LocalPosition().X, LocalPosition().Y, position.Z});
    SetAnchoredPosition(position.Xy());
}

void RectTransform::SetSizeDelta(Vector2 size) {
    _sizeDelta = size;
    UpdateRect();
}

Vector2 RectTransform::OffsetMin() const {
    return _anchoredPosition - _sizeDelta * _pivot;
}

void RectTransform::SetOffsetMin(Vector2 offset) {
    auto change = offset - OffsetMin();
    // The upper right corner has to stay. With a pivot of 0.5, a change of 10 takes 10 from the
    // size and moves the pivot by 5, so OffsetMax is the same as before.
    _sizeDelta = _sizeDelta - change;
    _anchoredPosition += change * (Vector2(1, 1) - _pivot);
    UpdateRect();
}

Vector2 RectTransform::OffsetMax() const {
    return _anchoredPosition + _sizeDelta * (Vector2(1, 1) - _pivot);
}

void RectTransform::SetOffsetMax(Vector2 offset) {
    auto change = offset - OffsetMax();
    _sizeDelta += change;
    _anchoredPosition += change * _pivot;
    UpdateRect();
}

void RectTransform::SetSize(Vector2 size) {
    // The anchors already give part of the size: for 900 in a parent 1000 wide, anchored from 0 to
    // 1, the delta is -100.
    SetSizeDelta(size - ParentRect().Size() * (_anchorMax - _anchorMin));
}

std::array<Vector3, 4> RectTransform::WorldCorners() const {
    const auto& matrix = LocalToWorld();
    return {matrix.Point({_rect.X, _rect.Y}), matrix.Point({_rect.X, _rect.Top()}),
            matrix.Point({_rect.Right(), _rect.Top()}), matrix.Point({_rect.Right(), _rect.Y})};
}

Engine::Rect RectTransform::ParentRect() const {
    auto* parent = Owner().Parent();
    return parent ? parent->OwnTransform()._rect : Engine::Rect();
}

Vector2 RectTransform::AnchorPoint() const {
    auto parent = ParentRect();
    // The pivot also picks the point between the anchors: with anchors 0 and 1 and a pivot of 0.5
    // it is the parent's middle.
    auto anchor = _anchorMin + (_anchorMax - _anchorMin) * _pivot;
    return Vector2(parent.X, parent.Y) + parent.Size() * anchor;
}

void RectTransform::OnLocalPositionSet() {
    _anchoredPosition = _localPosition.Xy() - AnchorPoint();
}

void RectTransform::UpdateRect() {
    if (auto place = AnchorPoint() + _anchoredPosition; place != _localPosition.Xy()) {
        // Written directly, since SetLocalPosition would compute the anchored position anew from
        // its own result.
        _localPosition = {place, _localPosition.Z};
        Invalidate();
    }
    auto size = ParentRect().Size() * (_anchorMax - _anchorMin) + _sizeDelta;
    auto corner = -(size * _pivot);
    // The rectangle is relative to the pivot, so a mere move ends here: the children hang on the
    // rectangle, not on the place. A new pivot shifts the corner and goes on even at the same
    // size.
    if (NearlyEqual(size.X, _rect.Width) && NearlyEqual(size.Y, _rect.Height) && NearlyEqual(corner.X, _rect.X) &&
        NearlyEqual(corner.Y, _rect.Y)) {
        return;
    }
    // Stored before anyone is told, because the hooks and the children's ParentRect read it.
    _rect = {corner.X, corner.Y, size.X, size.Y};
    auto& owner = Owner();
    // Counted by index with the size read each time, as a hook may add components while this runs.
    for (std::size_t i = 0; i < owner._components.size(); i++) {
        if (auto& component = *owner._components[i]; component.IsActiveAndEnabled()) {
            RunReporting([&] { component.OnRectChanged(); });
        }
    }
    for (std::size_t i = 0; i < owner._children.size(); i++) {
        owner._children[i]->_transform->UpdateRect();
    }
}

}  // namespace Engine
