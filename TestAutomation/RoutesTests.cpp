/*
 * Calls the handlers of the element, input, session and command routes directly and compares their
 * answers. The fixture gathers the routes in one list; Ask parses a request line, picks the route,
 * starts its handler, steps the game and returns status and body as one string. A test puts
 * objects on the canvas, subscribes to their events, asks, and then checks both the string and
 * what the events reported. The input and session routes share one fake scene, so switching it off
 * changes what both of them answer. A request that takes time needs enough seconds passed to Ask,
 * or it counts as a failure.
 */
#include <gmock/gmock.h>

#include "Base/Files.h"
#include "Base/Testing/CapturedErrors.h"
#include "Base/Testing/Settle.h"
#include "Base/Testing/TestFolder.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/Image.h"
#include "Engine/UI/Label.h"
#include "Engine/UI/Screen.h"
#include "Engine/UI/ScrollView.h"
#include "Engine/UI/Testing/TestCanvas.h"
#include "Engine/UI/TextInput.h"
#include "Libraries/Annalo/ClassLogger.h"
#include "TestAutomation/Commands/CommandRoute.h"
#include "TestAutomation/Handlers/SessionRoutes.h"
#include "TestAutomation/Input/InputRoutes.h"
#include "TestAutomation/SDK/ElementRoutes.h"

namespace TestAutomation {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

namespace {

// Loading and unloading just flip a flag, so a test can read from IsOn whether a request really
// started or stopped the game, and can set it without a request.
class FakeGame : public Object, public IMainScene {
public:
    bool IsLoaded() const override { return IsOn; }
    void Load() override { IsOn = true; }
    Task<> UnloadAsync() override {
        IsOn = false;
        co_return;
    }
    // Starts as true because most requests here need a loaded scene; the session test sets it to
    // false first, as a session can't start while the scene is loaded.
    bool IsOn = true;
};

struct AddArgs {
    int Amount = 0;
};
// Describes the member to Boost so that the JSON reader can fill it by name. A body without the
// field keeps the default, which is why "{}" gives 0.
BOOST_DESCRIBE_STRUCT(AddArgs, (), (Amount))

class AddCommand : public Object, public IAutomationCommand {
public:
    std::string Name() const override { return "addCoins"; }
    // Ends in one of three ways, so that the command route can be tested for each: a refusal by
    // returning BadRequest, an exception, or the amount sent back as text.
    Task<CommandResult> ExecuteAsync(CommandRequest request) override {
        auto arguments = request.GetParams<AddArgs>();
        if (!arguments) {
            co_return CommandResult::BadRequest("addCoins requires { \"amount\": <int> }.");
        }
        // Thrown rather than returned, to show that an exception inside a command becomes a result
        // with status 500 and the exception's message.
        if (arguments->Amount < 0) {
            throw InvalidOperationError("Nobody has less than nothing.");
        }
        co_return CommandResult::Ok(std::to_string(arguments->Amount));
    }
};

}  // namespace

// The routes without the network, on a canvas with a few things to find and press.
class RoutesTests : public testing::Test, protected TestCanvas {
protected:
    // Builds the routes from the same services that the tests then reach through Ask. The element
    // and input services share one VisualFxService, and the session routes get the same log folder
    // twice: as an option and through their service.
    RoutesTests() {
        auto marks = Make<VisualFxService>();
        Add(ElementRoutes(Make<GestureSimulationService>(marks)));
        Add(InputRoutes(Make<InputSimulationService>(marks), _session));
        Add(SessionRoutes({.LogsPath = _logs}, Make<EndToEndSessionService>(_logs), _session));
        // CommandRoute takes a function that makes the list of commands, and returns a single
        // route; the outer braces turn it into a list for Add.
        Add({CommandRoute([] { return std::vector<Ref<IAutomationCommand>>{Make<AddCommand>()}; })});
    }
    void Add(const Routes& routes) { _routes.insert(_routes.end(), routes.begin(), routes.end()); }

    // Puts the shape and the button on one object, so the shape gives the place to hit and the
    // button gets the click. To hide the whole thing, go through Owner().
    Handle<Button> PutButton(const std::string& name, Engine::Rect place) {
        return Put<Shape>(name, place)->Owner().Add<Button>();
    }

    // Sends a request such as "POST /element/click?searchQuery=//Button", whose query is not encoded here.
    std::string Ask(const std::string& line, std::string body = "", double seconds = 0) {
        auto call = Make<HttpCall>();
        // For "POST /element/click?searchQuery=//Button" the space is at 4 and the question mark
        // at 19, so the path is the 14 letters from 5 on. Without a question mark, mark is the
        // line's length and the loop below does not run.
        auto space = line.find(' ');
        auto mark = std::min(line.find('?'), line.size());
        call->Method = line.substr(0, space);
        call->Path = line.substr(space + 1, mark - space - 1);
        // At the start of each round, at is on the '?' or '&' before a key. The first '=' after it
        // ends the key, so later ones, as in [@Id='Play'], stay in the value. An '&' would end the
        // value, so a query here can't contain one.
        for (auto at = mark; at < line.size();) {
            auto end = std::min(line.find('&', at + 1), line.size());
            auto equals = line.find('=', at);
            call->Query.emplace_back(line.substr(at + 1, equals - at - 1), line.substr(equals + 1, end - equals - 1));
            at = end;
        }
        call->Body = std::move(body);
        // Method and path must match exactly, so GET /elements and PATCH /element don't get mixed
        // up.
        auto route = std::ranges::find_if(
            _routes, [&](const Route& each) { return each.Method == call->Method && each.Path == call->Path; });
        EXPECT_NE(route, _routes.end()) << line;
        // The handler starts before time moves. Work that needs frames, such as a held press, goes
        // on during Step, and must be done by the end of it.
        auto answer = route->Handler(call);
        Game.Step(seconds);
        EXPECT_TRUE(answer.IsFinished()) << line << " takes longer than " << seconds << " s.";
        auto outcome = Settle(answer);
        // An exception that leaves the handler becomes an error answer here, so tests can expect a
        // status such as 500 instead of catching something.
        auto sent = outcome.IsCompleted() ? outcome.Value() : ErrorAnswer(outcome.Error());
        return std::to_string(sent.Status) + " " + sent.Body;
    }

    // The order of these members matters: _logs is made from _folder, and the constructor's body
    // uses _logs and _session. They are destroyed in reverse, so the routes go before the folder.
    const TestFolder _folder;
    const std::filesystem::path _logs = _folder.Path / "Logs";
    const Ref<FakeGame> _session = Make<FakeGame>();
    Routes _routes;
};

TEST_F(RoutesTests, FindsWhatIsOnTheScreen) {
    auto play = PutButton("Play", {0, 0, 200, 100});
    Put<Label>("Caption", {0, 0, 100, 50}, &play->Owner())->Text = "Play now";
    auto hidden = Put<Image>("Hidden", {0, 300, 100, 100});
    hidden->Sprite = PictureStore::Shared().Find("🪙");
    hidden->Owner().SetActive(false);
    PutButton("Covered", {0, -300, 100, 100});
    Put<Shape>("Cover", {0, -300, 300, 300});

    const auto count = [&](const std::string& xpath) {
        // Cuts off "200 " before reading the JSON. An error answer is no array, so as_array would
        // throw instead of giving a misleading count.
        return Json::Read<JsonValue>(Ask("GET /elements?searchQuery=" + xpath).substr(4)).as_array().size();
    };
    // "/" finds the document, which is called Game in answers but is no element of that name, so
    // "//Game" finds nothing. Names are case-sensitive, and Id belongs to the object and not to
    // its components, so "//Button[@Id='Play']" is empty too. An attribute counts as its element,
    // and a namespace as nothing.
    const std::pair<const char*, std::size_t> queries[] = {
        {"/", 1},
        {"/Scene[@Id='MainScene']", 1},
        {"//Game", 0},
        {"//sceneobject", 0},
        {"//SceneObject[@Id='Play']", 1},
        {"//SceneObject[@Id='Play']/Button", 1},
        {"//Button[@Id='Play']", 0},
        {"//Text[@Text='Play now'][@Visible='True']", 1},
        {"//Text/@Text", 1},
        {"//SceneObject/namespace::*", 0},
        {"//Image[@SpriteName='🪙'][@Visible='False']", 1},
        {"//SceneObject[@Id='Play' or @Id='Covered'][@Touchable='True']", 1},
    };
    for (const auto& [xpath, expected] : queries) {
        EXPECT_EQ(count(xpath), expected) << xpath;
    }
    // This query doesn't mention Touchable, so the value is worked out for the result alone. It is
    // false because Cover was put later at the same place and lies on top.
    EXPECT_EQ(Ask("GET /elements?searchQuery=//SceneObject[@Id='Covered']"),
              R"(200 [{"id":"Covered","type":"SceneObject","touchable":false,"visible":true,"outOfScreen":false,)"
              R"("spriteName":""}])");
    EXPECT_THAT(Ask("GET /elements-tree"),
                StartsWith(R"(200 {"id":"","type":"Game","touchable":false,"visible":true)"));
    // The first is a syntax error, and the second is valid but gives a number instead of elements;
    // both must be told as an XPathException.
    for (const auto* wrong : {"//[", "count(//Button)", ""}) {
        EXPECT_THAT(Ask(std::string("GET /elements?searchQuery=") + wrong), HasSubstr("XPathException")) << wrong;
    }
}

TEST_F(RoutesTests, ClicksWhatAFingerWouldReach) {
    int clicks = 0;
    auto button = PutButton("Play", {0, 0, 200, 100});
    auto clicked = button->Clicked.Subscribe([&] { clicks++; });
    EXPECT_EQ(Ask("POST /element/click?searchQuery=//SceneObject[@Id='Play']"), R"(200 {"code":0,"message":"OK"})");
    EXPECT_EQ(clicks, 1);
    // The press lasts 100 ms, so 0.2 s of game time is enough to finish it. The keys start with a
    // small letter here and with a capital further down; both are read.
    EXPECT_THAT(Ask("POST /action/clickAtObject", R"({"objectPath":["Play"],"inputTimeMSec":100})", 0.2),
                HasSubstr(R"("IsClicked":true)"));
    EXPECT_EQ(clicks, 2);
    // The press is held for 0.5 s, which is why 0.6 s pass here.
    EXPECT_THAT(Ask("POST /element/longClick?searchQuery=//SceneObject[@Id='Play']", "", 0.6), StartsWith("200"));
    EXPECT_EQ(clicks, 2) << "A long press is no click.";

    Put<Shape>("Cover", {0, 0, 300, 300});
    EXPECT_THAT(Ask("POST /action/clickAtObject", R"({"ObjectPath":["Play"]})"), HasSubstr(R"("code":524)"));
    // A missing object gives 522 whether it was named by path or by XPath, while a body that names
    // nothing or is cut off gives -1.
    const std::pair<const char*, const char*> mistakes[] = {
        {R"({"ObjectPath":["Play","Missing"]})", R"("code":522)"},
        {R"({"SearchQuery":"//Missing"})", R"("code":522,"message":"SceneObjectNotFoundByXPathException : )"},
        {R"({})", R"("code":-1)"},
        {R"({"x":)", R"("code":-1)"},
    };
    for (const auto& [body, code] : mistakes) {
        EXPECT_THAT(Ask("POST /action/clickAtObject", body), HasSubstr(code)) << body;
    }
    EXPECT_THAT(Ask("POST /action/clickByCoordinates", R"({"x":0,"y":10})"), HasSubstr(R"("code":523)"));
    // The scene is found by the query, but no object stands behind it, so there is nothing to
    // click.
    EXPECT_THAT(Ask("POST /element/click?searchQuery=/Scene"), HasSubstr("Click for Scene could not be performed"));
    EXPECT_EQ(clicks, 2);
}

TEST_F(RoutesTests, TellsWhoTookAPress) {
    // Two other objects have the same name: one is hidden, and one stands further down.
    PutButton("Close", {0, 0, 200, 100})->Owner().SetActive(false);
    auto window = Put<Shape>("Window", {0, 0, 600, 600});
    auto bar = Put<Shape>("Bar", {0, 200, 600, 100}, &window->Owner());
    Put<Shape>("Close", {0, 0, 100, 100}, &bar->Owner())->Owner().Add<Button>();
    auto close = Put<Shape>("Close", {0, -200, 200, 100}, &window->Owner())->Owner().Add<Button>();
    int clicks = 0;
    auto clicked = close->Clicked.Subscribe([&] { clicks++; });
    // The path names Close directly under Window, so neither the hidden one outside nor the one
    // inside Bar may be taken.
    EXPECT_THAT(Ask("POST /action/clickAtObject", R"({"ObjectPath":["Window","Close"]})", 0.3),
                HasSubstr(R"("ClickedSceneObjectPath":"Canvas/Window/Close","IsClicked":true)"));
    EXPECT_EQ(clicks, 1);

    // A path from an answer is found, but not one that leaves out what stands between.
    EXPECT_THAT(Ask("POST /action/clickAtObject", R"({"ObjectPath":["Canvas/Window/Close"]})", 0.3), StartsWith("200"));
    EXPECT_THAT(Ask("POST /action/clickAtObject", R"({"ObjectPath":["Canvas","Close"]})"), HasSubstr(R"("code":522)"));
    EXPECT_EQ(clicks, 2);

    // The button is hidden while the finger presses it.
    auto gone = Game.Loop.Add(Stage::Update, 0, [&] { close->Owner().SetActive(false); });
    EXPECT_THAT(
        Ask("POST /action/clickAtObject", R"({"SearchQuery":"//SceneObject[@Id='Close'][@Touchable='True']"})", 0.3),
        HasSubstr(R"("ClickedSceneObjectPath":null)"));
    EXPECT_EQ(clicks, 2);

    // Without a loaded scene the input routes refuse with 521 before they press anything.
    _session->IsOn = false;
    EXPECT_THAT(Ask("POST /action/clickByCoordinates", R"({"x":10,"y":10})"), HasSubstr(R"("code":521)"));
}

// The inner list takes sideways drags and the outer one takes vertical drags, even though each
// drag starts on the inner list.
TEST_F(RoutesTests, DragsTheListThatMovesThatWay) {
    const auto [outer, inner] = PutNestedLists();
    Put("Right", {300, 0, 10, 10});
    Put("Below", {0, -300, 10, 10});
    std::string dragged;
    auto outerMoved = outer->DragBegan.Subscribe([&] { dragged += "Outer"; });
    auto innerMoved = inner->DragBegan.Subscribe([&] { dragged += "Inner"; });
    // Only drag reads the distance: 50 gives a factor of 0.75, so the finger goes from 25% to 75%
    // of the element. Swipe ignores it.
    const std::string ofInner = "?searchQuery=//SceneObject[@Id='Inner']&distance=50&direction=";
    const std::tuple<std::string, const char*, const char*> drags[] = {
        {"POST /element/swipe" + ofInner + "rightToLeft", "", "Inner"},
        {"POST /element/swipe" + ofInner + "bottomToUp", "", "Outer"},
        {"POST /element/drag" + ofInner + "leftToRight", "", "Inner"},
        {"POST /element/drag" + ofInner + "upToBottom", "", "Outer"},
        {"POST /action/drag", R"({"SourcePath":["Inner"],"TargetPath":["Right"]})", "Inner"},
        {"POST /action/drag", R"({"SourcePath":["Inner"],"TargetPath":["Below"]})", "Outer"},
    };
    for (const auto& [line, body, list] : drags) {
        // Puts the outer list back in the middle, so that it has room to move both up and down.
        outer->SetNormalizedPosition({0, 0.5f});
        dragged.clear();
        EXPECT_THAT(Ask(line, body, 2.2), StartsWith("200")) << line;
        // Comparing the whole string also shows that the drag began once and on one list; a second
        // start would give "InnerOuter" or "InnerInner".
        EXPECT_EQ(dragged, list) << line << body;
        // Lets movement left over from this drag run out before the next one starts.
        Game.Step(2);
    }
}

TEST_F(RoutesTests, RefusesQueriesThatItCannotRead) {
    PutButton("Play", {0, 0, 200, 100});
    // The body is a JSON string, hence the inner quotes. Texts that end in ")" followed by a quote
    // need the raw string delimiter x, since that pair would end a plain raw string early.
    const std::pair<const char*, const char*> cases[] = {
        {"POST /element/click", R"(400 "There is no searchQuery in request")"},
        {"POST /element/drag?searchQuery=//Button&direction=leftToRight", R"(400 "There is no distance in request")"},
        {"POST /element/drag?searchQuery=//Button&distance=ten&direction=leftToRight",
         R"x(400 "Distance could not be parsed (ten)")x"},
        {"POST /element/swipe?searchQuery=//Button&direction=LEFT", R"x(400 "Direction could not be parsed (LEFT)")x"},
        {"PATCH /element?searchQuery=//Button&newVisibleValue=yes", R"(400 "'yes' is neither true nor false.")"},
    };
    for (const auto& [line, answer] : cases) {
        EXPECT_EQ(Ask(line), answer) << line;
    }
    EXPECT_THAT(Ask("PATCH /element?searchQuery=//SceneObject[@Id='Play']&newVisibleValue=False"), StartsWith("200"));
    // Looks at the object's own flag, which is what the request sets, and not at whether its
    // parents are active.
    EXPECT_FALSE(Game.World->Find("Play")->IsActiveSelf());
}

TEST_F(RoutesTests, TypesIntoFields) {
    auto field = Put<Shape>("Name", {0, 0, 200, 100})->Owner().Add<TextInput>();
    std::vector<std::string> told;
    auto changed = field->Changed.Subscribe([&](const std::string& text) { told.push_back(text); });
    auto ended = field->EditEnded.Subscribe([&](const std::string& text) { told.push_back(text + "!"); });
    EXPECT_THAT(Ask("PATCH /element?searchQuery=//TextEdit&newTextValue=Anna"), StartsWith("200"));
    // The order matters: the new text is told while the field is being edited, and the end of
    // editing, marked with "!", comes after it.
    EXPECT_THAT(told, ElementsAre("Anna", "Anna!"));
    EXPECT_THAT(Ask("GET /elements?searchQuery=//TextEdit[@Text='Anna']"), HasSubstr(R"("text":"Anna")"));
    PutButton("Play", {0, 300, 200, 100});
    // Play exists but has no text field, so this is a failed operation with status 500 and not a
    // bad query with 400.
    EXPECT_THAT(Ask("PATCH /element?searchQuery=//SceneObject[@Id='Play']&newTextValue=x"), StartsWith("500"));
}

TEST_F(RoutesTests, PressesNobodyWithTheMouseButton) {
    // The button is made as large as 1080x1920, so a press that reached the canvas as a finger
    // would be likely to hit it.
    auto button = PutButton("Play", {0, 0, 1080, 1920});
    auto clicked = button->Clicked.Subscribe([] { ADD_FAILURE() << "It clicked something."; });
    auto& pointers = Screen::Current().Pointers();
    bool wasFelt = false;
    // PressBegan is sampled in each Update, and |= keeps a true value when later frames give
    // false.
    auto watch = Game.Loop.Add(Stage::Update, 0, [&] { wasFelt |= pointers.PressBegan(); });
    EXPECT_THAT(Ask("POST /action/mouseButtonDown", R"({"InputTimeMSec":100})", 0.2), StartsWith("200"));
    EXPECT_TRUE(wasFelt);
    // After one more frame the simulated pointer must be gone, or it would disturb later input.
    Game.StepFrame();
    EXPECT_TRUE(pointers.Pointers().empty());
}

TEST_F(RoutesTests, RunsCommandsByName) {
    // The HTTP status stays 200 and the command's own status is in the body. The first case shows
    // that the case of names is ignored, that "7" is read as a number and that unknown fields are
    // skipped. A blank body has no parameters and gives 400, while "{}" is an object with
    // defaults.
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"?name=ADDCOINS", R"({"AMOUNT":"7","other":1})", R"(200 {"status":200,"body":"7"})"},
        {"?name=addCoins", "{}", R"(200 {"status":200,"body":"0"})"},
        {"?name=addCoins", " ", R"(200 {"status":400,"body":"addCoins requires { \"amount\": <int> }."})"},
        {"?name=addCoins", R"({"amount":-1})", R"(200 {"status":500,"body":"Nobody has less than nothing."})"},
        {"?name=foo", "", R"(200 {"status":404,"body":"Unknown command 'foo'."})"},
        {"", "", R"(200 {"status":404,"body":"Unknown command ''."})"},
    };
    for (const auto& [query, body, answer] : cases) {
        EXPECT_EQ(Ask(std::string("POST /command") + query, body), answer);
    }
    EXPECT_THAT(Ask("POST /command?name=addCoins", "no json"), HasSubstr(R"("status":500)"));
}

TEST_F(RoutesTests, ASessionHasAGameAndALogOfItsOwn) {
    _session->IsOn = false;
    EXPECT_THAT(Ask("GET /engine-editor/logs"), HasSubstr("No any folder with logs"));
    // A session id becomes part of a log file's name, so one with a slash is refused. The next
    // line checks that this happens before the game is loaded.
    EXPECT_THAT(Ask("POST /engine-editor/session/start", R"({"session_id":"a/b"})"), StartsWith("500"));
    EXPECT_FALSE(_session->IsOn);
    EXPECT_THAT(Ask("POST /engine-editor/session/stop", "{}"), HasSubstr("There is no session"));

    EXPECT_EQ(Ask("POST /engine-editor/session/start", R"({"session_id":"a_bc"})"), R"(200 {"session_id":"a_bc"})");
    EXPECT_THAT(Ask("POST /engine-editor/session/start"), HasSubstr("MainScene is already active and loaded."));
    const CapturedErrors errors;
    static const Annalo::ClassLogger Log("Round");
    Log->Error("The ball is gone.");
    // The id has an underscore of its own, so the time must be taken from behind the last one:
    // "logs_a_bc_5.log" belongs to session "a_bc" and has ts 5.
    Files::Write(_logs / "logs_a_bc_5.log", "An earlier session of that name.");
    EXPECT_THAT(Ask("GET /engine-editor/logs"),
                AllOf(HasSubstr(R"("session_id":"a_bc")"), HasSubstr("The ball is gone."),
                      HasSubstr(R"("ts":5,"message":"An earlier session of that name.")")));

    // A stop request for another id must leave the running session and its game alone.
    EXPECT_THAT(Ask("POST /engine-editor/session/stop", R"({"session_id":"other"})"), HasSubstr("do not match"));
    EXPECT_TRUE(_session->IsOn);
    EXPECT_THAT(Ask("POST /engine-editor/session/stop", R"({"session_id":"a_bc"})", 0.1), StartsWith("200"));
    EXPECT_FALSE(_session->IsOn);
    EXPECT_THAT(Ask("GET /engine-editor/logs"), HasSubstr("The ball is gone.")) << "Now from its file.";

    Ask("POST /engine-editor/session/start", "{}");
    int open = 0;
    // On Linux this folder has a link for each open file of the process. Counting those that point
    // into the log folder shows whether the first session closed its file.
    for (const auto& file : std::filesystem::directory_iterator("/proc/self/fd")) {
        std::error_code closedMeanwhile;
        // With an error code, a link that has vanished since it was listed gives an empty path,
        // which doesn't count, instead of an exception.
        open += std::filesystem::read_symlink(file, closedMeanwhile).parent_path() == _logs ? 1 : 0;
    }
    EXPECT_EQ(open, 1) << "Only that of the new session.";
    // Ends the session before the fixture removes the folder that its log is in.
    Ask("POST /engine-editor/session/stop", "{}", 0.1);
}

}  // namespace TestAutomation
