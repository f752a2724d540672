/*
 * Declares the counter of remaining bingos as a view, a controller and the module that brings them
 * into a room. The controller takes counts from two services but holds none itself; the view keeps
 * the last number shown. Both sources end in Show(), so the same rule for flashing applies to
 * each.
 */
#pragma once

#include "Engine/Animation/Tween.h"
#include "Kavo/Bingo/Modules/Basis/Social/IPlayerJoinSimulator.h"
#include "Kavo/Bingo/Modules/Basis/Social/ISocialService.h"
#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"
#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"
#include "Kavo/Core/UI/Texts/JumpingText.h"

namespace Kavo::Bingo::BingosLeft {

class BingosLeftView : public Component {
public:
    // If the number goes down, it flashes, the more urgently the fewer of the total are left.
    void SetBingosLeft(int bingosLeft, int totalBingos);

    void OnCreated() override;

private:
    void Flash(Engine::Colour colour);

    Handle<JumpingText> _jumpingText;
    // The text's colour at creation, to which each flash returns.
    Engine::Colour _defaultColour;
    Tween _flash;
    // Starts at 0, so the first count, being no lower, appears without a flash.
    int _shown = 0;

    // Only the text is described; the other fields get their values while the view runs.
    BOOST_DESCRIBE_CLASS(BingosLeftView, (Component), (), (), (_jumpingText))
};

// Shows how many bingos are left in the room: more while players join, fewer when somebody wins.
class BingosLeftController final : public ViewControllerWithResultBase<> {
public:
    static constexpr auto ViewKey = "BingoRoom/Prefabs/RoomPlugins/BingosLeft/BingosLeftView";

    BingosLeftController(Ref<Room::IRoomLayoutView> roomLayoutView, Ref<Social::ISocialService> social,
                         Ref<Social::IPlayerJoinSimulator> joining)
        : _roomLayoutView(std::move(roomLayoutView)), _social(std::move(social)), _joining(std::move(joining)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    // The total is asked for anew with each count, because the share that picks the colour depends
    // on both. Must not run before FlowAsync() has set _view.
    void Show(int bingosLeft) { _view->SetBingosLeft(bingosLeft, _social->TotalBingosLeft()); }

    Ref<Room::IRoomLayoutView> _roomLayoutView;
    Ref<Social::ISocialService> _social;
    Ref<Social::IPlayerJoinSimulator> _joining;
    Handle<BingosLeftView> _view;
};

class BingosLeftModule final : public Room::ModuleBase<BingosLeftModule> {
public:
    static constexpr auto Id = "bingosLeft";
    static constexpr auto Type = Room::ModuleType::PlugIn;
    // Active in every room, whatever its data says.
    static bool IsActiveIn(const Room::RoomModulesDataModel&) { return true; }
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::BingosLeft
