#pragma once

#include "Kavo/Core/A2BAnimation/A2B2DAnimation.h"
#include "Kavo/Core/A2BAnimation/A2B3DAnimation.h"
#include "Kavo/Core/UI/CameraProvider.h"
#include "Kavo/Core/UI/CanvasProvider.h"
#include "Kavo/Core/UI/ContainerProvider.h"

namespace Kavo::Core {

// Makes flights that know their canvas and cameras. The caller sets the rest:
//
//     auto flight = _flights->Create3D(_prefabs->GetFlying3DPrefab("Coins"));
//     flight->WithPreset(preset).WithStartRectTransform(chest).WithEndRectTransform(balance, true);
//     co_await flight->PlayAsync(token);
class IA2BAnimationFactory {
public:
    virtual ~IA2BAnimationFactory() = default;
    virtual Ref<A2B2DAnimation> Create2D(Template<Flying2DObject> prefab) = 0;
    virtual Ref<A2B3DAnimation> Create3D(Template<Flying3DObject> prefab) = 0;
};

class A2BAnimationFactory final : public Object, public IA2BAnimationFactory {
public:
    A2BAnimationFactory(Ref<ICanvasProvider> canvasProvider, Ref<IContainerProvider> containerProvider,
                        Ref<ICameraProvider> cameraProvider, Ref<IA2BCameraSwitch> cameraSwitch)
        : _canvasProvider(std::move(canvasProvider)),
          _containerProvider(std::move(containerProvider)),
          _cameraProvider(std::move(cameraProvider)),
          _cameraSwitch(std::move(cameraSwitch)) {}

    Ref<A2B2DAnimation> Create2D(Template<Flying2DObject> prefab) override;
    Ref<A2B3DAnimation> Create3D(Template<Flying3DObject> prefab) override;

private:
    Ref<ICanvasProvider> _canvasProvider;
    Ref<IContainerProvider> _containerProvider;
    Ref<ICameraProvider> _cameraProvider;
    Ref<IA2BCameraSwitch> _cameraSwitch;
};

// Registers flights, their presets and the items that fly. It belongs in the root scope, so that they stay as long as
// the program runs.
struct A2BAnimationInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core
