#pragma once

#include "Kavo/Core/A2BAnimation/A2BPreset.h"
#include "Kavo/Core/A2BAnimation/FlightCurves.h"
#include "Kavo/Core/A2BAnimation/Flying3DObject.h"

namespace Kavo::Core {

// Flies items through the world along curves that the caller makes. Set what it needs, then play; what was set counts
// for every play.
//
//     auto tweener = Make<A2bAlongPathTweener>();
//     tweener->OnItemComplete = [] { ... };
//     co_await tweener->PlayAsync(prefab, 5, [=] { return CurveToTarget(); }, preset, token);
class A2bAlongPathTweener final : public Object {
public:
    bool ShouldRotate = false;     // as the preset says; else items keep their rotation
    bool ShouldTrackLive = false;  // calls the curve's RecalculationFunc each frame
    AxisType UpAxis = AxisType::X;
    std::optional<int> Layer;
    std::function<void()> OnItemComplete;  // for each that has arrived, when it is gone
    // For each, that long before it arrives, but not before two thirds of its flight.
    std::function<void()> OnItemApproaching;
    float ApproachLeadSeconds = 0;

    // Each item gets a curve of its own. The preset's amount does not count. Cancelled while items still wait to leave
    // it throws; later it ends quietly.
    Task<> PlayAsync(Template<Flying3DObject> prefab, int amount, std::function<Ref<CurveBase>()> createPath,
                     Ref<const A2BPreset> preset, CancellationToken token = {});
    // One that is there already. It is destroyed at the end, however that comes.
    Task<> PlayItemAsync(Handle<Flying3DObject> item, Ref<CurveBase> path, Ref<const A2BPreset> preset,
                         CancellationToken token = {});

private:
    // Both tell whether the item has arrived.
    Task<bool> SpawnAndFlyAsync(Handle<Flying3DObject> item, Ref<CurveBase> path, Ref<const A2BPreset> preset,
                                CancellationToken token);
    Task<bool> FlyAsync(Handle<Flying3DObject> item, Ref<CurveBase> path, Ref<const A2BPreset> preset,
                        CancellationToken token);

    Random _random;
};

}  // namespace Kavo::Core
