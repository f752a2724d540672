/*
 * Turns HTTP requests into gestures on, and changes to, the objects that an XPath finds. A request
 * runs through Checked, which answers 400 for a bad query, into a handler that builds a fresh
 * ElementTree, selects from it and maps the result to a scene object. Gestures then need the
 * object's place on the screen, from which the start and end points are worked out. No tree is
 * kept between requests, so each query sees the scene as it is at that moment; what the routes
 * share is the gesture service.
 */
#include "TestAutomation/SDK/ElementRoutes.h"

#include "Base/ParseNumber.h"
#include "Base/Text.h"
#include "Engine/Console.h"
#include "Engine/Frames/FrameLoop.h"
#include "Engine/UI/Screen.h"
#include "Engine/UI/TextInput.h"

namespace TestAutomation {

namespace {

// A part of the request's query is missing or wrong.
class BadQuery : public Exception {
public:
    using Exception::Exception;
};

// Throws if the key is absent; a key that is there with an empty value passes.
std::string Required(const HttpCall& call, std::string_view key) {
    auto value = call.QueryValue(key);
    if (!value) {
        throw BadQuery(Text::Format("There is no {0} in request", key));
    }
    return *value;
}

SwipeDirection DirectionOf(const std::string& text) {
    static constexpr std::pair<std::string_view, SwipeDirection> Names[] = {
        {"LEFTTORIGHT", SwipeDirection::Right},
        {"RIGHTTOLEFT", SwipeDirection::Left},
        {"UPTOBOTTOM", SwipeDirection::Down},
        {"BOTTOMTOUP", SwipeDirection::Up},
    };
    // Compares in capitals, so "leftToRight" and "LEFTTORIGHT" both give Right. The name tells
    // where the finger goes, not where the content moves from.
    const auto* name = std::ranges::find(Names, Text::Upper(text), &std::pair<std::string_view, SwipeDirection>::first);
    if (name == std::end(Names)) {
        throw BadQuery("Direction could not be parsed (" + text + ")");
    }
    return name->second;
}

int DistanceOf(const std::string& text) {
    const auto distance = ParseNumber<int>(text);
    if (!distance) {
        throw BadQuery("Distance could not be parsed (" + text + ")");
    }
    return *distance;
}

bool BoolOf(const std::string& text) {
    // Spaces around the word and its case don't matter, so " False" is false. Any other word is
    // refused rather than taken as false, and the message quotes it unchanged.
    auto word = Text::Lower(Text::Trim(text));
    if (word != "true" && word != "false") {
        throw BadQuery("'" + text + "' is neither true nor false.");
    }
    return word == "true";
}

class ElementApi : public Object {
public:
    explicit ElementApi(Ref<GestureSimulationService> gestures) : _gestures(std::move(gestures)) {}

    // Finds the element nearest to the root, and warns if there are several.
    static Handle<SceneObject> Find(const std::string& xpath, std::string_view toDo, std::string_view name) {
        // The tree is a temporary that frees its document at the end of this statement. From then
        // on the Node pointers in elements must not be used; the code below reads the other
        // fields.
        auto elements = ElementTree(xpath).Select(xpath);
        if (elements.empty()) {
            throw NoneFound(toDo, 0, xpath);
        }
        if (elements.size() > 1) {
            Console::Warning(Text::Format("{0} elements found for XPath {1}", elements.size(), xpath));
        }
        // Nearest gives a value here because the empty case has thrown already.
        return ObjectOf(*ElementTree::Nearest(elements), name);
    }

    // Stricter than Find: two matches are as wrong as none, since a long press, swipe or drag on a
    // guessed element would be hard to notice.
    static Handle<SceneObject> FindOnly(const std::string& xpath, std::string_view name) {
        auto elements = ElementTree(xpath).Select(xpath);
        if (elements.size() != 1) {
            throw NoneFound("click", elements.size(), xpath);
        }
        return ObjectOf(elements[0], name);
    }

    Task<HttpAnswer> Click(Ref<HttpCall> call) {
        auto xpath = Required(*call, "searchQuery");
        auto object = Find(xpath, "click", "Click");
        auto rect = ScreenPlace::Of(*object);
        // The clicked object may be gone afterwards.
        auto path = object->Path();
        // A failed click is thrown again as the same type of error, with the query, the object's
        // path, its rectangle and the screen size added. The first error goes along as the cause,
        // and current_exception can fetch it only inside the catch block.
        try {
            _gestures->Click(rect.Centre());
        } catch (const InvalidOperationError& error) {
            auto screen = Screen::Current().Size();
            throw InvalidOperationError(
                Text::Format("Click on '{0}' ({1}, rect=({2}, {3}, {4}, {5}), screen={6}x{7}) failed: {8}", xpath, path,
                             rect.X, rect.Y, rect.Width, rect.Height, screen.X, screen.Y, error.Message()),
                std::current_exception());
        }
        co_return OkAnswer();
    }

    Task<HttpAnswer> LongClick(Ref<HttpCall> call) {
        auto object = FindOnly(Required(*call, "searchQuery"), "Click");
        // Waits for the press to end, so the answer comes after about half a second of holding.
        co_await _gestures->LongClick(ScreenPlace::Of(*object).Centre(), 0.5);
        co_return OkAnswer();
    }

    Task<HttpAnswer> Swipe(Ref<HttpCall> call) {
        auto xpath = Required(*call, "searchQuery");
        auto direction = DirectionOf(Required(*call, "direction"));
        // With 0.9 the finger goes from 10% to 90% of the element. On one that starts at X = 100
        // and is 200 wide, a swipe to the right runs from 120 to 280.
        auto [from, to] = Across(direction, ScreenPlace::Of(*FindOnly(xpath, "Swipe")), 0.9f);
        // Nothing is awaited, so the answer doesn't wait for anything that the service goes on
        // doing.
        _gestures->Swipe(from, to);
        co_return OkAnswer();
    }

    // A distance of 100 goes across the whole element, in the middle of it.
    Task<HttpAnswer> Drag(Ref<HttpCall> call) {
        auto xpath = Required(*call, "searchQuery");
        auto distanceText = Required(*call, "distance");
        auto directionText = Required(*call, "direction");
        // Maps the distance to the share of the element where the drag ends: 100 gives 1, so from
        // edge to edge, and 50 gives 0.75, so from 25% to 75%. The share covered is always the
        // distance in percent, centred on the element.
        auto factor = (static_cast<float>(DistanceOf(distanceText)) * 0.5f + 50) / 100;
        auto [from, to] = Across(DirectionOf(directionText), ScreenPlace::Of(*FindOnly(xpath, "Drag")), factor);
        co_await _gestures->Drag(from, to, 0.5);
        co_return OkAnswer();
    }

private:
    static ArgumentError NoneFound(std::string_view toDo, std::size_t count, const std::string& xpath) {
        return {"searchQuery",
                Text::Format("Could not perform {0}: {1} elements found for XPath {2}", toDo, count, xpath)};
    }
    static Handle<SceneObject> ObjectOf(const ElementTree::Element& element, std::string_view name) {
        // The scene and the document can be found by a query, but have no object, so nothing can
        // be done to them.
        if (!element.Object) {
            throw InvalidOperationError(Text::Format("{0} for {1} could not be performed", name, element.Type));
        }
        return element.Object;
    }
    // Gives the start and end of a stroke through the centre, from 1 - factor to factor of the
    // width or height. Y grows upwards, so Down starts at the high point. A factor of 0.5 gives
    // the same point twice.
    static std::pair<Vector2, Vector2> Across(SwipeDirection direction, Rect rect, float factor) {
        const auto centre = rect.Centre();
        const Vector2 left{rect.X + rect.Width * (1 - factor), centre.Y};
        const Vector2 right{rect.X + rect.Width * factor, centre.Y};
        const Vector2 low{centre.X, rect.Y + rect.Height * (1 - factor)};
        const Vector2 high{centre.X, rect.Y + rect.Height * factor};
        switch (direction) {
            case SwipeDirection::Right:
                return {left, right};
            case SwipeDirection::Left:
                return {right, left};
            case SwipeDirection::Down:
                return {high, low};
            default:
                return {low, high};
        }
    }

    Ref<GestureSimulationService> _gestures;
};

// Answers with status 400 if the query can't be understood.
Task<HttpAnswer> AnswerChecked(RouteHandler handler, Ref<HttpCall> call) {
    try {
        // The co_await has to be inside the try block: a coroutine's exception comes out when its
        // task is awaited, so passing on the task itself would miss a BadQuery.
        co_return co_await handler(call);
    } catch (const BadQuery& problem) {
        co_return JsonAnswer(JsonValue(problem.Message()), 400);
    }
}
RouteHandler Checked(RouteHandler handler) {
    return OnMain(
        [handler = std::move(handler)](Ref<HttpCall> call) { return AnswerChecked(handler, std::move(call)); });
}

Task<HttpAnswer> GetElements(Ref<HttpCall> call) {
    auto xpath = Required(*call, "searchQuery");
    // Needs a name, unlike in Find, because ToJson reads nodes that the tree owns. A query without
    // matches gives an empty array and no error.
    ElementTree tree(xpath);
    boost::json::array elements;
    for (const auto& element : tree.Select(xpath)) {
        elements.push_back(tree.ToJson(element));
    }
    co_return JsonAnswer(elements);
}

Task<HttpAnswer> GetTree(Ref<HttpCall>) {
    co_return JsonAnswer(ElementTree(ElementTree::Touchable::All).ToJson());
}

// Can change the text, the visibility or both in one request, text first. With neither in the
// query it answers OK and changes nothing.
Task<HttpAnswer> Patch(Ref<HttpCall> call) {
    auto xpath = Required(*call, "searchQuery");
    if (auto text = call->QueryValue("newTextValue")) {
        const auto input = ElementApi::Find(xpath, "set new text value", "Set New Text")->Get<TextInput>();
        if (!input) {
            throw InvalidOperationError("Set New Text for " + xpath +
                                        " could not be performed. RichTextInputField component is missing");
        }
        // The text is set between focus and unfocus, so the field goes through a whole edit:
        // listeners hear the change first and then the end of editing.
        input->Focus();
        input->SetText(*text);
        input->Unfocus();
    }
    if (auto text = call->QueryValue("newVisibleValue")) {
        // Read before the search, so a wrong word gives 400 even if the XPath finds nothing.
        auto isVisible = BoolOf(*text);
        ElementApi::Find(xpath, "set new visible value", "Set New Visible Value")->SetActive(isVisible);
    }
    co_return OkAnswer();
}

Task<HttpAnswer> SetTimeScale(Ref<HttpCall> call) {
    FrameLoop::Current().SetTimeScale(Json::Read<float>(Required(*call, "timeScale")));
    co_return OkAnswer();
}

}  // namespace

Routes ElementRoutes(Ref<GestureSimulationService> gestures) {
    // The routes' lambdas each hold a reference to this one object, which keeps it alive after
    // this function returns and while its coroutines still use it.
    auto api = Make<ElementApi>(std::move(gestures));
    const auto to = [&](auto method) {
        return Checked([api, method](Ref<HttpCall> call) { return (api.get()->*method)(std::move(call)); });
    };
    return {
        {"POST", "/element/click", to(&ElementApi::Click)}, {"POST", "/element/longClick", to(&ElementApi::LongClick)},
        {"POST", "/element/swipe", to(&ElementApi::Swipe)}, {"POST", "/element/drag", to(&ElementApi::Drag)},
        {"GET", "/elements", Checked(GetElements)},         {"PATCH", "/element", Checked(Patch)},
        {"GET", "/elements-tree", Checked(GetTree)},        {"PATCH", "/timeScale", Checked(SetTimeScale)},
    };
}

}  // namespace TestAutomation
