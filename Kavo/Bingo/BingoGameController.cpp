/*
 * Opens a bingo room. FlowAsync finds the room's modules, loads the layout and the background, and
 * hands layout and modules to the install controller, on whose result it waits. The picture behind
 * the room depends on the selected round mode. While the controller runs, the orthographic camera
 * replaces the main one, and OnStop switches them back.
 */
#include "Kavo/Bingo/BingoGameController.h"

#include "Kavo/Bingo/Modules/Core/Room/RoomModuleInstallController.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/RoomBackgroundView.h"
#include "Kavo/Bingo/Modules/ModuleLists.h"
#include "Kavo/Core/Scopes/ScopeFactory.h"
#include "Kavo/Core/Scopes/ScopeTags.h"

namespace Kavo::Bingo {

// Each collector that accepts the room's data yields a module id, and the bootstrappers that apply
// to this id are appended. The result thus follows the order of the collectors. A bootstrapper
// that applies to two collected ids is in it twice.
ModuleBootstrappers CollectActiveModules(Resolver& scope, const Room::RoomModulesDataModel& modules) {
    // Asks each module whether it is active. They live in a scope of their own for that, which is gone afterwards.
    auto probe = scope.Resolve<IScopeFactory>()->CreateScope([](ContainerBuilder& builder) {
        RegisterMainScopeTag(builder, "bingo_active_modules");
        for (const auto& list : {CoreModules(), BasisModules(), PluginModules()}) {
            for (const auto& module : list) {
                module->Load(builder);
            }
        }
    });
    // Disposes the probe when the function is left, also by an exception.
    Subscription disposal([probe] { probe->Dispose(); });
    auto bootstrappers = probe->ResolveAll<Room::IModuleBootstrapper>();
    ModuleBootstrappers active;
    for (const auto& collector : probe->ResolveAll<Room::IModuleCollector>()) {
        if (auto result = collector->Collect(modules, Room::ModuleUpdateSource::CitySelect); result.Collected) {
            std::ranges::copy_if(bootstrappers, std::back_inserter(active), [&](const auto& bootstrapper) {
                return bootstrapper->IsApplicableFor(result.ModuleId);
            });
        }
    }
    return active;
}

void BingoGameController::OnStart() {
    ViewControllerWithResultBase::OnStart();
    // The orthographic and the main camera are never on together: each sees the cards, and they would be drawn twice.
    _cameras->Orthographic()->SetEnabled(true);
    _cameras->Main()->SetEnabled(false);
}

void BingoGameController::OnStop() {
    // Either camera may be null by now and is then passed over, so that the other one is still
    // switched and the base class still stops.
    if (auto camera = _cameras->Orthographic()) {
        camera->SetEnabled(false);
    }
    if (auto camera = _cameras->Main()) {
        camera->SetEnabled(true);
    }
    ViewControllerWithResultBase::OnStop();
}

Task<> BingoGameController::FlowAsync(CancellationToken token) {
    static const std::string assets = "BingoRoom/Prefabs/Common/Layout/";
    // The same module data serves twice: here to choose the bootstrappers, and at the end as an
    // argument of the install controller.
    auto room = _configs->GetConfig(_progress->RoundRoomNumber());
    auto modules = CollectActiveModules(*_scope, room->Modules);
    auto layout = co_await LoadViewAsync<Room::RoomLayoutView>(assets + "BingoRoomLayoutView.prefab",
                                                               _placeholder->ScreensContainer, token);
    // This task is awaited below, once the background view is there, because Init needs both.
    auto sprite = LoadBackgroundAsync(token);
    auto background = co_await LoadViewAsync<Room::RoomBackgroundView>(assets + "BingoRoomBackgroundView.prefab",
                                                                       _containers->Bingo(), token);
    background->Init(layout->BackgroundSizeProvider(), _cameras, *_screenSize, co_await std::move(sprite));
    // The token may have been cancelled during the loading. Then the layout gets no background and
    // no module is installed.
    token.ThrowIfCancelled();
    layout->SetBackgroundView(background);
    co_await ExecuteAndWaitResultAsync<Room::RoomModuleInstallController>({layout, std::move(modules), room->Modules},
                                                                          token);
}

// Returns the picture of the chosen round mode, or null: then the room keeps its usual background.
Task<Ref<const Picture>> BingoGameController::LoadBackgroundAsync(CancellationToken token) {
    static const std::array<const char*, 3> names{"standard", "mega", "super"};
    int mode = _modes->SelectedModeId();
    // Mode ids count from 1 and the names from 0: mode 2 takes names[1], "mega". An id outside 1
    // to 3, such as 0 or 4, is reported and treated as mode 1, which keeps the index below in
    // range.
    if (mode < 1 || mode > static_cast<int>(names.size())) {
        ErrorHandler::Report(
            Errors::Bingo::Room::BackgroundSpritePathNotFoundWarning,
            Text::Format("Could not find background sprite path for mode `{0}`. Returning default", mode));
        mode = 1;
    }
    auto path = "Art/widgets/kavo-ui-round-backgrounds/Sprites/backgrounds/background-" +
                std::string(names[static_cast<std::size_t>(mode - 1)]) + ".png";
    auto sprite = co_await Assets().LoadAssetAsync<Picture>(path, std::move(token));
    // A missing picture is reported but doesn't stop the room from opening: the null goes on to
    // the background view.
    if (!sprite) {
        ErrorHandler::Report(Errors::Bingo::Room::BackgroundSpriteLoadFailedWarning,
                             "Background sprite path '" + path + "' could not be loaded.");
    }
    co_return sprite;
}

}  // namespace Kavo::Bingo
