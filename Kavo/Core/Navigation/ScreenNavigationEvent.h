#pragma once

namespace Kavo::Core {

enum class Screen : std::int32_t { Undefined, Lobby, Room };
BOOST_DESCRIBE_ENUM(Screen, Undefined, Lobby, Room)

// Why the player comes to the lobby.
enum class LobbyScreenState : std::int32_t {
    Idle,
    AfterFinishRound,
    AfterRoundExitWithoutResults,
    AfterRoundError,
    AfterRoundConnectionLost,
};
BOOST_DESCRIBE_ENUM(LobbyScreenState, Idle, AfterFinishRound, AfterRoundExitWithoutResults, AfterRoundError,
                    AfterRoundConnectionLost)

struct LobbyScreenNavigationArgs {
    Core::LobbyScreenState LobbyScreenState = Core::LobbyScreenState::Idle;
};

struct RoomScreenNavigationArgs {
    int CardCount = 0;
    int ModeIndex = 0;
    bool ShouldBePaid = true;
};

// Published on the app's event bus to go to another screen:
//
//     _events->Publish(ScreenNavigationEvent{LobbyScreenNavigationArgs{LobbyScreenState::AfterFinishRound}});
struct ScreenNavigationEvent {
    std::variant<LobbyScreenNavigationArgs, RoomScreenNavigationArgs> Args;
    // False if the caller has covered the screen already.
    bool ShouldShowTransitionAnimation = true;

    Core::Screen Screen() const {
        return std::holds_alternative<RoomScreenNavigationArgs>(Args) ? Core::Screen::Room : Core::Screen::Lobby;
    }
};

// Knows which screen is shown, and which one was before, since the last restart of the app. Only the screen host sets
// them.
class ScreenStateHolder final : public Object {
public:
    Screen CurrentScreen() const { return _current; }
    Screen PreviousScreen() const { return _previous; }
    void SetCurrentScreen(Screen screen) { _previous = std::exchange(_current, screen); }

private:
    Screen _current = Screen::Undefined;
    Screen _previous = Screen::Undefined;
};

}  // namespace Kavo::Core
