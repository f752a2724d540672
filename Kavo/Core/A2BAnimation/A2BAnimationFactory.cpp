#include "Kavo/Core/A2BAnimation/A2BAnimationFactory.h"

#include "Kavo/Core/A2BAnimation/A2BProviders.h"

namespace Kavo::Core {

Ref<A2B2DAnimation> A2BAnimationFactory::Create2D(Template<Flying2DObject> prefab) {
    auto canvas = _canvasProvider->A2BAnimations();
    auto animation = Make<A2B2DAnimation>();
    animation->WithCanvas(canvas).WithPrefab(std::move(prefab), &canvas->Owner());
    return animation;
}

Ref<A2B3DAnimation> A2BAnimationFactory::Create3D(Template<Flying3DObject> prefab) {
    auto animation = Make<A2B3DAnimation>();
    animation->WithCanvas(_canvasProvider->A2BAnimations())
        .WithPrefab(std::move(prefab), _containerProvider->A2BAnimation3D())
        .WithA2BCamera(_cameraProvider->A2B3D())
        .WithCameraSwitch(_cameraSwitch);
    return animation;
}

void A2BAnimationInstaller::Install(ContainerBuilder& builder) {
    builder.Register<A2BCameraSwitch>(Lifetime::Singleton).As<IA2BCameraSwitch>();
    builder.Register<A2BAnimationFactory>(Lifetime::Singleton).As<IA2BAnimationFactory>();
    builder.Register<A2BPresetProvider>(Lifetime::Singleton).As<IA2BPresetProvider>();
    builder.Register<A2BFlyingPrefabProvider>(Lifetime::Singleton).As<IA2BFlyingPrefabProvider>();
}

}  // namespace Kavo::Core
