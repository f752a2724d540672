/*
 * Declares the controller that opens a bingo room, and the function that picks the room's modules.
 * The function stands apart from the class and needs just a scope and the room's module data. The
 * controller's own methods are private, so it is run through its base class: OnStart and OnStop
 * frame the visit, and FlowAsync does the work between them.
 */
#pragma once

#include "Engine/Drawing/Picture.h"
#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"
#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"
#include "Kavo/Core/UI/CameraProvider.h"
#include "Kavo/Core/UI/ContainerProvider.h"
#include "Kavo/Core/UI/UIPlaceholder.h"
#include "Kavo/Core/Utility/ScreenSizeObserver.h"
#include "Kavo/Features/Room/IRoomConfigsService.h"
#include "Kavo/Features/Room/IRoomProgressService.h"

namespace Kavo::Bingo {

using ModuleBootstrappers = std::vector<Ref<Room::IModuleBootstrapper>>;

// Those modules that the room has, ready to be installed: the core first, then the basis, then the plug-ins.
ModuleBootstrappers CollectActiveModules(Resolver& scope, const Room::RoomModulesDataModel& modules);

// Shows the empty room, and then has its modules fill it.
class BingoGameController final : public ViewControllerWithResultBase<> {
public:
    // Keeps its arguments without using them, so a null one would not show before OnStart or
    // FlowAsync.
    BingoGameController(Ref<Resolver> scope, Ref<UIPlaceholder> placeholder,
                        Ref<Features::Room::IRoomConfigsService> configs,
                        Ref<Features::Room::IRoomProgressService> progress,
                        Ref<Features::RoundModes::IRoundModesService> modes, Ref<IContainerProvider> containers,
                        Ref<ICameraProvider> cameras, Ref<IScreenSizeObserver> screenSize)
        : _scope(std::move(scope)),
          _placeholder(std::move(placeholder)),
          _configs(std::move(configs)),
          _progress(std::move(progress)),
          _modes(std::move(modes)),
          _containers(std::move(containers)),
          _cameras(std::move(cameras)),
          _screenSize(std::move(screenSize)) {}

private:
    // Calls the base class first, while OnStop calls it last, so the cameras are switched inside
    // the base's start and stop.
    void OnStart() override;
    void OnStop() override;
    // Ends when the install controller has its result. A failed load or a cancellation leaves
    // through the task.
    Task<> FlowAsync(CancellationToken token) override;
    Task<Ref<const Picture>> LoadBackgroundAsync(CancellationToken token);

    // Parent of the short-lived scope in which the modules are asked whether they are active.
    Ref<Resolver> _scope;
    // Holds the layout view; the background view goes into a container from _containers instead.
    Ref<UIPlaceholder> _placeholder;
    Ref<Features::Room::IRoomConfigsService> _configs;
    // Tells the number of the round's room, by which _configs finds the room's data.
    Ref<Features::Room::IRoomProgressService> _progress;
    // Its selected mode decides the background picture.
    Ref<Features::RoundModes::IRoundModesService> _modes;
    Ref<IContainerProvider> _containers;
    Ref<ICameraProvider> _cameras;
    Ref<IScreenSizeObserver> _screenSize;
};

}  // namespace Kavo::Bingo
