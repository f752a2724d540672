/*
 * Borrows the queued objects for one frame and hangs them under a temporary root in front of a
 * camera. PrewarmAsync takes the list, records each object in a Place before moving it, waits,
 * then restores the places and destroys the root. The outcome of the wait is held back until that
 * is done, so a cancelled wait also puts everything back before it is rethrown.
 */
#include "Kavo/Core/UI/PrewarmObjects.h"

#include <ranges>

#include "Engine/Console.h"

namespace Kavo::Core {

COMPONENT(PrewarmObjects);

namespace {

// Where an object belongs, and how it stands there.
class Place {
public:
    explicit Place(const Handle<SceneObject>& object)
        : _object(object),
          _parent(object->Parent()),
          _siblingIndex(object->SiblingIndex()),
          _position(object->OwnTransform().LocalPosition()),
          _rotation(object->OwnTransform().LocalRotation()),
          _scale(object->OwnTransform().LocalScale()),
          _isActive(object->IsActiveSelf()) {}

    void MoveTo(SceneObject& other) const {
        // The local scale is kept, while position and rotation are zeroed to land on the root.
        _object->SetParent(&other, Keep::Local);
        _object->OwnTransform().SetLocalPosition({});
        _object->OwnTransform().SetLocalRotation({});
        _object->SetActive(true);
    }
    void Restore() const {
        // The object may have been destroyed during the frame.
        if (!_object) {
            return;
        }
        _object->SetActive(_isActive);
        _object->SetParent(_parent.TryGet(), Keep::Local);
        // The index counts among the parent's children, so the parent has to be set first. With
        // siblings A, B, C, taking A and then B records 0 for both; putting back B and then A
        // gives A, B, C again.
        _object->SetSiblingIndex(_siblingIndex);
        auto& transform = _object->OwnTransform();
        transform.SetLocalPosition(_position);
        transform.SetLocalRotation(_rotation);
        transform.SetLocalScale(_scale);
    }

private:
    Handle<SceneObject> _object;
    Handle<SceneObject> _parent;
    std::size_t _siblingIndex;
    Vector3 _position;
    Quaternion _rotation;
    Vector3 _scale;
    bool _isActive;
};

}  // namespace

void PrewarmObjects::Add(const Handle<SceneObject>& object) {
    if (std::ranges::find(_objects, object) == _objects.end()) {
        _objects.push_back(object);
    }
}

Task<> PrewarmObjects::PrewarmAsync(Handle<Camera> camera, CancellationToken token) {
    // Returns before the list is taken, so without a camera the objects stay queued.
    if (!camera) {
        Console::Error("PrewarmObjects: Camera is null.");
        co_return;
    }
    // Objects added during the wait land in the fresh list and are left for the next call.
    auto objects = std::exchange(_objects, {});
    std::erase_if(objects, [](const auto& object) { return !object; });
    if (objects.empty()) {
        co_return;
    }
    const auto& eye = camera->OwnTransform();
    auto root = SceneObject::Create("[Prewarm Root]");
    // With the camera unturned at (0, 0, -5) and a distance of 10, the root stands at (0, 0, 5).
    root->OwnTransform().SetPosition(eye.Position() + eye.Rotation() * Vector3(0, 0, DistanceFromCamera));
    root->OwnTransform().SetRotation(eye.Rotation());
    std::vector<Place> places;
    for (const auto& object : objects) {
        places.emplace_back(object).MoveTo(*root);
    }
    auto frame = co_await Settled(NextFrame(std::move(token)));
    // The last taken goes back first, so that each finds the neighbours that it left.
    for (const auto& place : std::views::reverse(places)) {
        place.Restore();
    }
    Destroy(root);
    frame.Rethrow();
}

}  // namespace Kavo::Core
