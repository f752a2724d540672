/*
 * Turns requests for presses and drags into input for InputSimulationService. A request is read,
 * its objects are looked up by XPath or by names, and a ToInput overload makes screen points of
 * them; the service then plays the press and reports what it hit. Whatever can't be found or lies
 * off the screen throws before a finger goes down. The plain mouse button goes round all this and
 * talks to the pointers directly.
 */
#include "TestAutomation/Input/InputRoutes.h"

#include <sstream>

#include "Engine/Console.h"
#include "Engine/Scene/Scene.h"
#include "Engine/UI/Screen.h"
#include "TestAutomation/Errors.h"
#include "TestAutomation/SDK/ElementTree.h"

namespace TestAutomation {

namespace {

struct Point {
    float X = 0;
    float Y = 0;
    // Lets an offset from JSON be added straight to a screen position.
    operator Vector2() const { return {X, Y}; }
};
BOOST_DESCRIBE_STRUCT(Point, (), (X, Y))

struct ClickAtObjectRequest {
    // Wins over ObjectPath if both are given.
    std::string SearchQuery;
    std::vector<std::string> ObjectPath;
    int InputTimeMSec = 200;
    bool IgnoreOverlap = false;
    Point Offset;
};
BOOST_DESCRIBE_STRUCT(ClickAtObjectRequest, (), (SearchQuery, ObjectPath, InputTimeMSec, IgnoreOverlap, Offset))

struct ClickByCoordinatesRequest {
    float X = 0;
    float Y = 0;
    int InputTimeMSec = 200;
};
BOOST_DESCRIBE_STRUCT(ClickByCoordinatesRequest, (), (X, Y, InputTimeMSec))

struct DragRequest {
    std::string SourceSearchQuery;
    std::string TargetSearchQuery;
    std::vector<std::string> SourcePath;
    std::vector<std::string> TargetPath;
    int InputTimeMSec = 200;
    bool IgnoreOverlap = false;
    // Drags just as far, but away from the target.
    bool InvertDeltaTargetPosition = false;
};
BOOST_DESCRIBE_STRUCT(DragRequest, (),
                      (SourceSearchQuery, TargetSearchQuery, SourcePath, TargetPath, InputTimeMSec, IgnoreOverlap,
                       InvertDeltaTargetPosition))

struct SimulateMouseButtonRequest {
    int InputTimeMSec = 200;
};
BOOST_DESCRIBE_STRUCT(SimulateMouseButtonRequest, (), (InputTimeMSec))

Handle<SceneObject> FindByXPath(const std::string& xpath) {
    auto elements = ElementTree(xpath).Select(xpath);
    if (elements.empty()) {
        throw TestAutomationException(ErrorKinds::NotFoundByXPath,
                                      "Could not find object: 0 elements found for XPath " + xpath);
    }
    // Several matches are no error: the client gets the one that Nearest picks, and the log tells
    // that the query was ambiguous.
    if (elements.size() > 1) {
        Console::Warning(Text::Format("{0} elements found for XPath {1}", elements.size(), xpath));
    }
    return ElementTree::Nearest(elements)->Object;
}

// Finds the first active object with the last of these names that stands below objects with the names before it. The
// topmost of them may stand anywhere.
Handle<SceneObject> FindByPath(const std::vector<Ref<SceneObject>>& among, std::span<const std::string> names,
                               bool atAnyDepth = true) {
    for (const auto& object : among) {
        // Skips everything below it as well, since nothing under an inactive object is active.
        if (!object->IsActiveInHierarchy()) {
            continue;
        }
        Handle<SceneObject> found;
        if (object->Name() == names.front()) {
            // Once a name has matched, the next has to belong to a direct child, hence the false.
            // There is always a first name to look at, because Find refuses an empty path and the
            // last name ends the recursion.
            found = names.size() == 1 ? object.get() : FindByPath(object->Children(), names.subspan(1), false);
        }
        // Also reached when the name matched but the rest did not. With the names A, B and the
        // tree A > A > B, the outer A has no child B, so the search starts again below it with
        // both names, and the inner A leads to B.
        if (!found && atAnyDepth) {
            found = FindByPath(object->Children(), names);
        }
        if (found) {
            return found;
        }
    }
    return nullptr;
}

// An entry may itself be a path, as answers give them.
Handle<SceneObject> FindByPath(const std::vector<std::string>& path) {
    // Joining and splitting again makes one name of each step: {"Canvas/Menu", "Play"} becomes
    // "Canvas/Menu/Play/" and then Canvas, Menu, Play. The slash at the end adds no empty name, as
    // getline stops there.
    std::stringstream whole;
    for (const auto& entry : path) {
        whole << entry << '/';
    }
    std::vector<std::string> names;
    for (std::string name; std::getline(whole, name, '/');) {
        names.push_back(name);
    }
    return FindByPath(Scene::Current().Roots(), names);
}

Handle<SceneObject> Find(const std::string& xpath, const std::vector<std::string>& path) {
    if (xpath.empty() && path.empty()) {
        throw ArgumentError("SearchQuery", "Both xpath and objectPath are empty.");
    }
    auto object = xpath.empty() ? FindByPath(path) : FindByXPath(xpath);
    // Only the search by names can come back empty; FindByXPath throws its own error.
    if (!object) {
        throw TestAutomationException(ErrorKinds::NotFound, "Can`t find any SceneObject by request.");
    }
    return object;
}

// Gives the point to press for an object, and throws if a finger couldn't reach it.
Vector2 CentreOnScreen(const SceneObject& object) {
    auto centre = ScreenPlace::Of(object).Centre();
    if (!ScreenPlace::IsOnScreen(centre)) {
        throw TestAutomationException(ErrorKinds::OutOfScreen,
                                      "Found SceneObject " + object.Path() + " is out of screen");
    }
    return centre;
}

InputData ToInput(const ClickAtObjectRequest& request) {
    auto object = Find(request.SearchQuery, request.ObjectPath);
    // The offset counts from the centre: with a centre of (100, 50) and an offset of (10, -5), the
    // press lands on (110, 45).
    auto point = CentreOnScreen(*object) + request.Offset;
    // The path comes from the object found, not from the request, because the service compares it
    // with the full path of the topmost hit. An empty one switches that check off.
    return {.FullPathToCheckOverlap = request.IgnoreOverlap ? "" : object->Path(),
            .StartPosition = point,
            .TargetPosition = point,
            .InputTimeMs = static_cast<float>(request.InputTimeMSec)};
}

InputData ToInput(const ClickByCoordinatesRequest& request) {
    Vector2 point{request.X, request.Y};
    if (!ScreenPlace::IsOnScreen(point)) {
        throw TestAutomationException(ErrorKinds::OutOfScreen,
                                      "Coordinates " + InputSimulationService::TextOf(point) + " is out of screen");
    }
    // No object was named, so none has to lie on top. Equal start and target make the service hold
    // the finger still instead of dragging.
    return {.FullPathToCheckOverlap = "",
            .StartPosition = point,
            .TargetPosition = point,
            .InputTimeMs = static_cast<float>(request.InputTimeMSec)};
}

InputData ToInput(const DragRequest& request) {
    auto source = Find(request.SourceSearchQuery, request.SourcePath);
    auto target = Find(request.TargetSearchQuery, request.TargetPath);
    auto start = CentreOnScreen(*source);
    // Only the source has to be on the screen; the target's centre just gives direction and
    // length. From (100, 100) to a target at (300, 150) the move is (200, 50), and inverted the
    // drag ends at (-100, 50). A move of 10 or less is played as a press without a drag.
    auto move = ScreenPlace::Of(*target).Centre() - start;
    return {.FullPathToCheckOverlap = request.IgnoreOverlap ? "" : source->Path(),
            .StartPosition = start,
            .TargetPosition = request.InvertDeltaTargetPosition ? start - move : start + move,
            .InputTimeMs = static_cast<float>(request.InputTimeMSec)};
}

template <class TRequest>
Task<HttpAnswer> Press(Ref<InputSimulationService> input, Ref<IMainScene> game, Ref<HttpCall> call) {
    // Checked before the body is read, so without a game the client gets this error even for a
    // malformed request.
    if (!game->IsLoaded()) {
        throw TestAutomationException(ErrorKinds::NoGame,
                                      "EventSystem is null. Probably game is still not initialized.");
    }
    auto press = ToInput(ReadRequest<TRequest>(*call));
    // The lambda holds the call, so the service can go on asking while the finger is down.
    press.IsAbandoned = [call] { return call->IsAbandoned(); };
    auto result = co_await input->SimulateInput(std::move(press));
    co_return JsonAnswer(Json::ToValue(result));
}
// The request type selects the ToInput overload, so the routes differ in nothing else.
template <class TRequest>
RouteHandler Pressing(const Ref<InputSimulationService>& input, const Ref<IMainScene>& game) {
    return OnMain([input, game](Ref<HttpCall> call) { return Press<TRequest>(input, game, std::move(call)); });
}

// The press lies far off the screen: code that polls for presses notices it, as tooltips do, but nothing is clicked.
Task<HttpAnswer> PressMouseButton(Ref<HttpCall> call) {
    constexpr int finger = 1001;
    constexpr Vector2 nowhere{-100'000, -100'000};
    auto request = ReadRequest<SimulateMouseButtonRequest>(*call);
    Screen::Current().Pointers().Press(finger, nowhere);
    // Pause returns early when the client has gone, rather than throwing, so the release below
    // still happens and the finger does not stay down. Dividing by 1000.0 keeps fractions: 200 ms
    // are 0.2 s.
    co_await InputSimulationService::Pause(request.InputTimeMSec / 1000.0, [call] { return call->IsAbandoned(); });
    Screen::Current().Pointers().Release(finger, nowhere);
    co_return OkAnswer();
}

}  // namespace

Routes InputRoutes(Ref<InputSimulationService> input, Ref<IMainScene> game) {
    return {
        {"POST", "/action/drag", Pressing<DragRequest>(input, game)},
        {"POST", "/action/clickAtObject", Pressing<ClickAtObjectRequest>(input, game)},
        {"POST", "/action/clickByCoordinates", Pressing<ClickByCoordinatesRequest>(input, game)},
        {"POST", "/action/mouseButtonDown", OnMain(PressMouseButton)},
    };
}

}  // namespace TestAutomation
