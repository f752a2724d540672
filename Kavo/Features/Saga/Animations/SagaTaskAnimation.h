#pragma once

#include "Engine/Animation/Curve.h"
#include "Engine/UI/Bounds.h"
#include "Engine/UI/Camera.h"
#include "Kavo/Features/Saga/Animations/SagaItemAnimation.h"

namespace Kavo::Features::Saga {

// What buying does to a thing on the island.
enum class SagaAnimationAction : std::uint8_t { Hide, Show };
BOOST_DESCRIBE_ENUM(SagaAnimationAction, Hide, Show)

struct SagaAnimationEntry {
    std::string Item;  // the object's name; it has a SagaItemAnimation
    SagaAnimationAction Action = SagaAnimationAction::Show;
    float Delay = 0;
    bool Wait = false;  // whether the next entry waits until all animations begun so far are over
};
BOOST_DESCRIBE_STRUCT(SagaAnimationEntry, (), (Item, Action, Delay, Wait))

// What buying an item changes on the island: which things appear, and which make way for them. The things are looked up
// by name when the island is loaded; those that are missing are left out. Main thread only.
class SagaTaskAnimation {
public:
    std::string Id;  // of the item
    // Whether things that make way are there from the start, not only once the item can be bought.
    bool IsVisibleOnStart = true;
    std::vector<SagaAnimationEntry> Animations;  // none: the object called Id appears
    // Objects that are on as long as the bought item stands: smoke, lights.
    std::vector<std::string> Extras;

    // ZoomFactor is how much of the way to the things the camera goes; at 0 it stays where it is.
    // CloserToCameraBoundsWeightFactor is the `closerWeight` for CalculateBoundsPivot().
    float ZoomFactor = 0.3f;
    float CloserToCameraBoundsWeightFactor = 0.5f;
    std::string Camera;  // the name of an object with a camera, which shows the item from there
    bool WaitForCameraMotionComplete = true;

    // Whether each entry's delay comes from a curve over all entries, times MainItemsDelay in seconds.
    bool UseCurveForItemsDelay = false;
    Curve CurveForItemsDelay;
    float MainItemsDelay = 0;
    // How many seconds the camera stays on the finished item; without a number, the island's own setting counts.
    std::optional<float> PostDelay;

    // Must be called before all other functions.
    void Bind(const SceneObject& scene, Vector3 cameraPosition);
    const std::vector<Bounds>& PrecalculatedBounds() const { return _bounds; }
    Vector3 BoundsCenter() const { return _boundsCenter; }
    const Handle<Engine::Camera>& OwnCamera() const { return _camera; }

    // For an item that can't be bought yet.
    void SetInitialState();
    void SetPurchasable();
    void SetPurchasedFlag(bool isPurchased);
    void SetPurchasedAndCompleted();

    // Plays how the bought item appears. If it is cancelled, it ends quietly and leaves all as it is.
    Task<> PlayAsync(CancellationToken token);
    // Shows the things that will make way for the item, because it can be bought now.
    Task<> UnlockAsync(CancellationToken token);

private:
    struct Entry {
        SagaAnimationEntry Data;
        Handle<SagaItemAnimation> Item;
        float Delay = 0;
    };

    void SetStates(bool areShowItemsActive, const std::function<bool(const SagaItemAnimation&)>& isHideItemActive);
    void SetExtras(bool areActive);
    void PrecalculateBounds(Vector3 cameraPosition);
    // Each entry begins while the animations of earlier ones still run, unless those say `Wait`.
    static Task<> PlayAsync(std::vector<Entry> entries, std::vector<Handle<SceneObject>> extras,
                            CancellationToken token);
    static Task<> UnlockAsync(std::vector<Entry> entries, CancellationToken token);

    std::vector<Entry> _entries;
    std::vector<Handle<SceneObject>> _extras;
    Handle<Engine::Camera> _camera;
    std::vector<Bounds> _bounds;
    Vector3 _boundsCenter;
};
BOOST_DESCRIBE_STRUCT(SagaTaskAnimation, (),
                      (Id, IsVisibleOnStart, Animations, Extras, ZoomFactor, CloserToCameraBoundsWeightFactor, Camera,
                       WaitForCameraMotionComplete, UseCurveForItemsDelay, CurveForItemsDelay, MainItemsDelay,
                       PostDelay))

// Returns the middle of the boxes, weighed by their distance from the camera: a weight of 0 favours the farthest, 1 the
// nearest, and 0.5 treats all alike.
Vector3 CalculateBoundsPivot(const std::vector<Bounds>& bounds, Vector3 cameraPosition, float closerWeight);

}  // namespace Kavo::Features::Saga
