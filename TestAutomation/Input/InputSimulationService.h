#pragma once

#include "Base/Json.h"
#include "TestAutomation/SDK/GestureSimulationService.h"

namespace TestAutomation {

struct InputData {
    // The path of the object that has to lie on top at the start; empty if any object may.
    std::string FullPathToCheckOverlap;
    Vector2 StartPosition;
    Vector2 TargetPosition;
    float InputTimeMs = 200;
    // Whether the client has gone. Then the input ends within a second.
    std::function<bool()> IsAbandoned = [] { return false; };
};

struct ClickResult {
    std::string Position;
    std::optional<std::string> PressedSceneObjectPath;
    std::optional<std::string> ClickedSceneObjectPath;
    bool IsClicked = false;
};
BOOST_DESCRIBE_STRUCT(ClickResult, (), (Position, PressedSceneObjectPath, ClickedSceneObjectPath, IsClicked))

// Presses the screen for a while, and drags if the finger lifts elsewhere. Every press ends with a click, drags too:
// the clients count on that.
class InputSimulationService : public Object {
public:
    explicit InputSimulationService(Ref<VisualFxService> marks) : _marks(std::move(marks)) {}

    Task<ClickResult> SimulateInput(InputData input);

    static std::string TextOf(Vector2 point);
    // Waits in real time, but no more than a second longer once the input is abandoned.
    static Task<> Pause(double seconds, std::function<bool()> isAbandoned);

private:
    Task<PointerEvent> SimulateDrag(PointerEvent event, Vector2 move, double seconds,
                                    std::function<bool()> isAbandoned);

    Ref<VisualFxService> _marks;
    // Counts down from the highest number, where no real finger has its id.
    int _inputRequestId = std::numeric_limits<int>::max();
};

}  // namespace TestAutomation
