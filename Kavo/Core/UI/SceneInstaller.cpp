/*
 * Collects the long-lived components of the root scene and registers them in the container, so
 * that other code gets them by injection instead of searching the scene. Most are offered through
 * an interface. The scene is held by reference and must be alive when Install runs.
 */
#include "Kavo/Core/UI/SceneInstaller.h"

#include "Kavo/Core/UI/CameraProvider.h"
#include "Kavo/Core/UI/Cameras/CameraBoundingBoxFitter.h"
#include "Kavo/Core/UI/Cameras/TransformFollower.h"
#include "Kavo/Core/UI/CanvasProvider.h"
#include "Kavo/Core/UI/ContainerProvider.h"
#include "Kavo/Core/UI/Layout/AspectRatioConstrain.h"
#include "Kavo/Core/UI/UIPlaceholder.h"
#include "Kavo/Core/UI/Video/VideoPlayerView.h"
#include "Kavo/Core/Utility/ScreenSizeObserver.h"

namespace Kavo::Core {

void SceneInstaller::Install(ContainerBuilder& builder) const {
    builder.RegisterInstance(Scene.FindInChildren<CanvasProvider>()).As<ICanvasProvider>();
    builder.RegisterInstance(Scene.FindInChildren<CameraProvider>()).As<ICameraProvider>();
    builder.RegisterInstance(Scene.FindInChildren<ContainerProvider>()).As<IContainerProvider>();
    builder.RegisterInstance(Scene.FindInChildren<UIPlaceholder>());
    builder.RegisterInstance(Scene.FindInChildren<TransitionPlaceholder>());
    builder.RegisterInstance(Scene.FindInChildren<TransformFollower>()).As<ITransformFollower>();
    builder.RegisterInstance(Scene.FindInChildren<CameraBoundingBoxFitter>()).As<ICameraBoundingBoxFitter>();
    builder.RegisterInstance(Scene.FindInChildren<VideoPlayerView>());
    builder.RegisterInstance(Scene.FindInChildren<ScreenSizeObserver>()).As<IScreenSizeObserver>();
    auto constrain = Scene.FindInChildren<AspectRatioConstrain>();
    // The frame also scales the 3D layer for flying items, which belongs to another component, so
    // the two are joined here. Both components and that layer must exist in the scene, as they are
    // dereferenced.
    constrain->SetScaleTargets({&Scene.FindInChildren<ContainerProvider>()->A2BAnimation3D()->OwnTransform()});
    builder.RegisterInstance(constrain).As<IAspectRatioConstrain>();
}

}  // namespace Kavo::Core
