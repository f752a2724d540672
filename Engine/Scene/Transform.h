#pragma once

#include "Engine/Math.h"
#include "Engine/Scene/Component.h"

namespace Engine {

// Where an object is. y is up; smaller z is nearer to the viewer; Euler angles turn about z, then x, then y.
class Transform : public Component {
public:
    Vector3 LocalPosition() const { return _localPosition; }
    void SetLocalPosition(Vector3 position);
    Quaternion LocalRotation() const { return _localRotation; }
    void SetLocalRotation(const Quaternion& rotation);
    Vector3 LocalEuler() const;
    void SetLocalEuler(Vector3 degrees);
    Vector3 LocalScale() const { return _localScale; }
    void SetLocalScale(Vector3 scale);
    void SetLocalScale(float scale) { SetLocalScale({scale, scale, scale}); }

    Vector3 Position() const;
    void SetPosition(Vector3 position);
    Quaternion Rotation() const;
    void SetRotation(const Quaternion& rotation);
    // The scale as it appears in the world. Setting it below something scaled to nothing changes nothing.
    Vector3 LossyScale() const;
    void SetLossyScale(Vector3 scale);

    const Matrix4& LocalToWorld() const;
    Matrix4 WorldToLocal() const;
    Vector3 ToWorld(Vector3 local) const { return LocalToWorld().Point(local); }
    Vector3 ToLocal(Vector3 world) const { return WorldToLocal().Point(world); }

protected:
    friend class SceneObject;
    // Marks the matrices from here down as old.
    void Invalidate();
    const Transform* Above() const;
    virtual void OnLocalPositionSet() {}

    Vector3 _localPosition;
    Quaternion _localRotation;
    Vector3 _localScale{1, 1, 1};
    mutable Matrix4 _localToWorld;
    mutable bool _isWorldKnown = false;
};

// Every scene object's transform. In the world its parent has no size, and it acts like a plain one; below a canvas its
// rectangle hangs on the parent's by anchors (0 to 1), and a new one fills its parent.
class RectTransform final : public Transform {
public:
    Vector2 AnchorMin() const { return _anchorMin; }
    void SetAnchorMin(Vector2 anchor);
    Vector2 AnchorMax() const { return _anchorMax; }
    void SetAnchorMax(Vector2 anchor);
    void SetAnchors(Vector2 min, Vector2 max);
    Vector2 Pivot() const { return _pivot; }
    void SetPivot(Vector2 pivot);
    // The pivot's distance from its place between the anchors; z is the local depth.
    Vector2 AnchoredPosition() const { return _anchoredPosition; }
    void SetAnchoredPosition(Vector2 position);
    Vector3 AnchoredPosition3D() const { return {_anchoredPosition, _localPosition.Z}; }
    void SetAnchoredPosition3D(Vector3 position);
    // The size beyond the distance of the anchors.
    Vector2 SizeDelta() const { return _sizeDelta; }
    void SetSizeDelta(Vector2 size);
    // From the lower left anchor to the lower left corner, and the same for the upper right.
    Vector2 OffsetMin() const;
    void SetOffsetMin(Vector2 offset);
    Vector2 OffsetMax() const;
    void SetOffsetMax(Vector2 offset);

    // In local units, around the pivot. Below a layout, a new one has its size after the next layout or RebuildLayout.
    Engine::Rect Rect() const { return _rect; }
    Vector2 Size() const { return _rect.Size(); }
    // Keeps the anchors and changes SizeDelta.
    void SetSize(Vector2 size);
    // Bottom left, top left, top right, bottom right.
    std::array<Vector3, 4> WorldCorners() const;

private:
    friend class SceneObject;
    void OnLocalPositionSet() override;
    // The parent's rectangle, in the parent's units. In the world it has no size.
    Engine::Rect ParentRect() const;
    // Where AnchoredPosition is zero, in the parent's units.
    Vector2 AnchorPoint() const;
    // Follows the anchors; tells components of a changed rectangle, and goes on to the children.
    void UpdateRect();

    Vector2 _anchorMin{0, 0};
    Vector2 _anchorMax{1, 1};
    Vector2 _pivot{0.5f, 0.5f};
    Vector2 _anchoredPosition;
    Vector2 _sizeDelta;
    Engine::Rect _rect;
};

}  // namespace Engine
