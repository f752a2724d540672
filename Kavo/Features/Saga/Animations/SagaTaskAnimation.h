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
    bool Wait = false;  // until all that has begun is over
};
BOOST_DESCRIBE_STRUCT(SagaAnimationEntry, (), (Item, Action, Delay, Wait))

// What belongs to one thing that can be bought: what it adds to the island, and what makes way for it. Objects are
// looked for by name when the island is loaded; those that are missing are left out. Main thread only.
class SagaTaskAnimation {
public:
    std::string Id;                // of what is bought
    bool IsVisibleOnStart = true;  // what makes way is there from the start, not only once this can be bought
    std::vector<SagaAnimationEntry> Animations;  // none: the object called Id appears
    // Objects that are on as long as it stands: smoke, lights.
    std::vector<std::string> Extras;

    // Of the way that the camera has to go, 0 where it stands. Between the nearest and the farthest, the closer one
    // counts as much as this says.
    float ZoomFactor = 0.3f;
    float CloserToCameraBoundsWeightFactor = 0.5f;
    std::string Camera;  // an object with a camera, to look from there
    bool WaitForCameraMotionComplete = true;

    // In place of each entry's delay: a curve over them all, times these seconds.
    bool UseCurveForItemsDelay = false;
    Curve CurveForItemsDelay;
    float MainItemsDelay = 0;
    // How long it is looked at afterwards; else the island says that for all.
    std::optional<float> PostDelay;

    // Before all else.
    void Bind(const SceneObject& scene, Vector3 cameraPosition);
    const std::vector<Bounds>& PrecalculatedBounds() const { return _bounds; }
    Vector3 BoundsCenter() const { return _boundsCenter; }
    const Handle<Engine::Camera>& OwnCamera() const { return _camera; }

    // It can't be bought yet.
    void SetInitialState();
    void SetPurchasable();
    void SetPurchasedFlag(bool isPurchased);
    void SetPurchasedAndCompleted();

    // Lets it come to stand. Cancelled, it ends quietly and stays as it is.
    Task<> PlayAsync(CancellationToken token);
    // What will make way for it appears, now that it can be bought.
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
    // Each animation runs on while the next entries begin.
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

// The middle of boxes as seen from there: 0 weighs the farthest, 1 the nearest, 0.5 all alike.
Vector3 CalculateBoundsPivot(const std::vector<Bounds>& bounds, Vector3 cameraPosition, float closerWeight);

}  // namespace Kavo::Features::Saga
