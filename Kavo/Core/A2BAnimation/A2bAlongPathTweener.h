#pragma once

#include "Kavo/Core/A2BAnimation/A2BPreset.h"
#include "Kavo/Core/A2BAnimation/FlightCurves.h"
#include "Kavo/Core/A2BAnimation/Flying3DObject.h"

namespace Kavo::Core {

// Flies items through the world along curves that the caller makes. The public fields count for every PlayAsync():
//
//     auto tweener = Make<A2bAlongPathTweener>();
//     tweener->OnItemComplete = [] { ... };
//     co_await tweener->PlayAsync(prefab, 5, [=] { return CurveToTarget(); }, preset, token);
class A2bAlongPathTweener final : public Object {
public:
    bool ShouldRotate = false;     // whether items turn as the preset says
    bool ShouldTrackLive = false;  // calls the curve's RecalculationFunc each frame
    AxisType UpAxis = AxisType::X;
    std::optional<int> Layer;
    std::function<void()> OnItemComplete;  // called for each item that has arrived, once it is gone
    // Called for each item ApproachLeadSeconds before it arrives, but not before 65% of its flight.
    std::function<void()> OnItemApproaching;
    float ApproachLeadSeconds = 0;

    // Calls `createPath` for each item, and ignores the preset's Amount. Throws when cancelled while items still wait
    // to leave; cancelled later, it ends normally.
    Task<> PlayAsync(Template<Flying3DObject> prefab, int amount, std::function<Ref<CurveBase>()> createPath,
                     Ref<const A2BPreset> preset, CancellationToken token = {});
    // Flies an item that exists already. It is destroyed at the end, however that comes.
    Task<> PlayItemAsync(Handle<Flying3DObject> item, Ref<CurveBase> path, Ref<const A2BPreset> preset,
                         CancellationToken token = {});

private:
    // Both functions return whether the item has arrived.
    Task<bool> SpawnAndFlyAsync(Handle<Flying3DObject> item, Ref<CurveBase> path, Ref<const A2BPreset> preset,
                                CancellationToken token);
    Task<bool> FlyAsync(Handle<Flying3DObject> item, Ref<CurveBase> path, Ref<const A2BPreset> preset,
                        CancellationToken token);

    Random _random;
};

}  // namespace Kavo::Core
