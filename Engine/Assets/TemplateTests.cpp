/*
 * Checks how a template written as JSON becomes live objects, from the reading of the text to the
 * fields of the components that come out. The small components at the top give the templates
 * something to fill. A test adds its texts to Assets, then has Make load and instantiate the main
 * one under the key Test/Made, or has ErrorOf return the message if that throws. Assets that a
 * text refers to are added before it is made, because loading it also reads what it names.
 */
#include "Engine/Assets/Template.h"

#include <gmock/gmock.h>

#include "Engine/Scene/Layers.h"
#include "Engine/Testing/TestGame.h"
#include "Engine/UI/Image.h"

namespace Engine {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;

class TestText : public Component {
public:
    std::string Text;
    float Size = 36;
    Colour Tint;
    // A list, though the templates below write a single colour for it: "#00FF00" has to give a
    // list of one.
    std::vector<Colour> Fill;
    Vector2 Shadow;

    BOOST_DESCRIBE_CLASS(TestText, (Component), (Text, Size, Tint, Fill, Shadow), (), ())
};
COMPONENT(TestText);

// Not a Component, so a field of this type accepts a component that implements it but doesn't say
// which one to add.
class ITestButton {
public:
    // Makes the type polymorphic, which the dynamic_cast back to TestButton needs.
    virtual ~ITestButton() = default;
};

class TestButton : public Component, public ITestButton {
public:
    bool Interactable = true;
    BOOST_DESCRIBE_CLASS(TestButton, (Component), (Interactable), (), ())
};
COMPONENT(TestButton);

// No component, but data from an asset of its own. The initial values remain for what that asset
// leaves out, and if it can't be found.
struct TestSettings {
    int Speed = 3;
    std::string Name = "usual";
};
BOOST_DESCRIBE_STRUCT(TestSettings, (), (Speed, Name))

class TestRow : public Component {
public:
    // Shares its name with a field of TestView, so the tests can tell which of the two views an
    // object is given to.
    Handle<TestText> _title;
    BOOST_DESCRIBE_CLASS(TestRow, (Component), (_title), (), ())
};
COMPONENT(TestRow);

class TestView : public Component {
public:
    Handle<TestButton> _play;
    Handle<ITestButton> _shown;
    Handle<TestText> _title;
    Handle<SceneObject> _rows;
    std::vector<Handle<TestRow>> _row;
    // Holds a template and not an object of the view: nothing of it stands in the scene until it
    // is instantiated.
    Template<TestRow> _original;
    Ref<const TestSettings> _settings;
    // Not described below, so no template sets it. It keeps what OnCreated found, which shows
    // whether the links were in place when the hook ran.
    std::string _seen;

    // All fields are set by now.
    void OnCreated() override { _seen = _title ? _title->Text : "nothing"; }
    BOOST_DESCRIBE_CLASS(TestView, (Component), (_play, _shown, _title, _rows, _row, _original, _settings), (), ())
};
COMPONENT(TestView);

class TestFolder : public Component {
public:
    Template<TestFolder> _inner;
    BOOST_DESCRIBE_CLASS(TestFolder, (Component), (_inner), (), ())
};
COMPONENT(TestFolder);

class TemplateTests : public testing::Test {
protected:
    // Each call uses the same key, so a test that calls this twice relies on the second Add
    // replacing the first text, also where that was loaded already.
    template <class T = SceneObject>
    static Handle<T> Make(std::string text) {
        Assets::Add("Test/Made", std::move(text));
        return Instantiate(Assets::Load<Template<T>>("Test/Made"), nullptr);
    }
    // Returns an empty string if nothing is thrown, which then fails a check for a part of the
    // message. Exceptions other than AssetError pass through and fail the test.
    static std::string ErrorOf(std::string text) {
        try {
            Make(std::move(text));
        } catch (const AssetError& error) {
            return error.Message();
        }
        return "";
    }

    TestGame _game;
};

TEST_F(TemplateTests, AViewGetsWhatItsTemplateNamesAndWhatItLeavesOut) {
    Assets::Add("Defaults/TestText", R"({ "TestText": { "size": 50 }, "rect": [0, 0, 800, 100] })");
    Assets::Add("Test/Settings", R"({ "Speed": 7 })");
    // Writes only _settings, _shown and _row. The fields _play, _title and _rows get objects that
    // are added for them, and _original gets a template found by type.
    auto view = Make<TestView>(R"({
        "TestView": { "_settings": "Test/Settings" },
        "children": { "Panel": { "children": {
            "_shown": { "TestButton": {} },
            "_row": { "TestRow": {}, "repeat": 3, "children": { "_title": { "text": "a row" } } }
        } } } })");

    // By name, at any depth, but not what belongs to another view.
    EXPECT_EQ(view->_title->Text, "title");
    // 50 comes from Defaults/TestText and replaces the 36 of the class, also for a text that the
    // template doesn't mention.
    EXPECT_EQ(view->_title->Size, 50);
    EXPECT_EQ(view->_seen, "title");
    EXPECT_EQ(view->_title->Owner().Parent(), &view->Owner());
    ASSERT_EQ(view->_row.size(), 3u);
    EXPECT_EQ(view->_row[2]->_title->Text, "a row");
    EXPECT_EQ(view->_row[2]->_title->Size, 50);
    EXPECT_NE(view->_row[1]->_title, view->_row[2]->_title);
    EXPECT_EQ(&dynamic_cast<TestButton&>(*view->_shown).Owner(), view->Owner().Find("Panel/_shown").Get());
    EXPECT_EQ(view->_play->Owner().Name(), "_play");
    // A field for a plain SceneObject gets a bare one, whose single component is its transform.
    EXPECT_TRUE(view->_rows->Components().size() == 1 && view->_rows->Children().empty());
    EXPECT_EQ(view->_settings->Speed, 7);
    EXPECT_EQ(view->_settings->Name, "usual");

    auto copy = Instantiate(view->_original, view->_rows.Get());
    EXPECT_EQ(copy->_title->Text, "title");
    EXPECT_EQ(copy->Owner().Parent(), view->_rows.Get());

    Assets::Add("Rows/TestRow.prefab", R"({ "TestRow": {}, "children": { "_title": { "text": "laid out" } } })");
    EXPECT_EQ(Instantiate(Make<TestView>(R"({ "TestView": {} })")->_original, nullptr)->_title->Text, "laid out");
}

TEST_F(TemplateTests, AFieldTakesWhatStandsInThePlaceThatItIsGiven) {
    // Neither _title would do by name alone for this check: the one in Row belongs to TestRow, and
    // the one in Other is what the view would find by itself. The path has to win over both rules.
    auto view = Make<TestView>(R"({ "TestView": { "_title": "Row/_title", "_play": null },
                                    "children": { "Row": { "TestRow": {}, "children": { "_title": { "text": "its own" } } },
                                                  "Other": { "children": { "_title": { "TestText": {} } } } } })");
    EXPECT_EQ(view->_title->Text, "its own");
    EXPECT_THAT(ErrorOf(R"({ "TestView": { "_title": "Row/Gone" }, "children": { "Row": {} } })"),
                HasSubstr("_title: It takes the place of an object below."));
}

TEST_F(TemplateTests, NullLeavesAFieldEmpty) {
    // Null is not the same as leaving out: a field left out is filled, one set to null stays
    // empty. For _title the null stands among the children, and has the same effect.
    auto view =
        Make<TestView>(R"({ "TestView": { "_play": null, "_original": null }, "children": { "_title": null } })");
    EXPECT_FALSE(view->_play);
    EXPECT_FALSE(view->_title);
    EXPECT_FALSE(view->_original);
    EXPECT_EQ(view->_seen, "nothing");
}

TEST_F(TemplateTests, WhatIsUsedComesFirstAndIsReplacedFromOutside) {
    Assets::Add("Styles/Button", R"({ "TestButton": {}, "rect": { "width": 600, "height": 200 }, "children": {
        "Label": { "TestText": { "text": "plain", "size": 40 } }, "Top": {} } })");
    Assets::Add("Styles/Green", R"({ "use": "Styles/Button", "fill": "#00FF00", "tint": "#FF0000" })");
    // First builds on Green, which builds on Button. "text" is no member of TestButton, so it goes
    // to the Label below, while "interactable" stays on the object itself.
    auto root = Make(R"({ "children": {
        "First": { "use": "Styles/Green", "text": "Play", "interactable": false, "rect": { "bottom": 80 } },
        "Second": { "use": "Styles/Green", "children": {
            "New": {}, "Top": null, "Label": { "TestText": { "tint": "#0000FF80" } } } } } })");

    auto first = root->Find("First/Label")->Get<TestText>();
    EXPECT_EQ(first->Text, "Play");
    EXPECT_EQ(first->Size, 40);
    EXPECT_THAT(first->Fill, ElementsAre(Colour{0, 1, 0}));
    EXPECT_EQ(first->Tint, (Colour{1, 0, 0}));
    EXPECT_FALSE(root->Find("First")->Get<TestButton>()->Interactable);
    auto& rect = root->Find("First")->OwnTransform();
    EXPECT_EQ(rect.AnchorMin(), Vector2(0.5f, 0));
    // The base's width of 600 is centred, which gives -300 to 300. The user's bottom of 80 joins
    // the base's height of 200, which gives 80 to 280.
    EXPECT_EQ(rect.OffsetMin(), Vector2(-300, 80));
    EXPECT_EQ(rect.OffsetMax(), Vector2(300, 280));

    // A value that the user of a base writes wins over the base's value for the same member, even if the base writes
    // its value on an outer object.
    auto second = root->Find("Second/Label")->Get<TestText>();
    // The last two digits are alpha: hexadecimal 80 is 128, and 128 / 255 is about 0.502, hence
    // the tolerance.
    EXPECT_NEAR(second->Tint.A, 0.5f, 0.01f);
    EXPECT_EQ(second->Tint.B, 1);
    EXPECT_EQ(second->Text, "plain");
    // Null removes Top from the base's children. Label stays first and New follows it.
    EXPECT_EQ(root->Find("Second")->Children().size(), 2u);
    EXPECT_EQ(root->Find("Second")->Children()[1]->Name(), "New");
}

TEST_F(TemplateTests, PlacesAnObject) {
    struct Case {
        std::string Written;
        Vector2 AnchorMin, AnchorMax, OffsetMin, OffsetMax;
    };
    // Offsets count from the anchors. In the second case x is a centre of 10 with a width of 100,
    // so the edges are 10 - 50 = -40 and 10 + 50 = 60. An axis with neither size nor distances
    // fills the parent, and in the last case the pivot must not move the edges.
    const Case cases[] = {
        {R"("layer": "UI")", {0, 0}, {1, 1}, {0, 0}, {0, 0}},
        {R"("rect": [10, 20, 100, 50])", {0.5f, 0.5f}, {0.5f, 0.5f}, {-40, -5}, {60, 45}},
        {R"("rect": { "inset": 10, "top": 30 })", {0, 0}, {1, 1}, {10, 10}, {-10, -30}},
        {R"("rect": { "left": 5, "width": 20, "height": 8 })", {0, 0.5f}, {0, 0.5f}, {5, -4}, {25, 4}},
        {R"("rect": { "right": 5, "width": 20 })", {1, 0}, {1, 1}, {-25, 0}, {-5, 0}},
        {R"("rect": { "left": 5, "width": 20 }, "pivot": [0, 1])", {0, 0}, {0, 1}, {5, 0}, {25, 0}},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.Written);
        auto& rect = Make("{" + one.Written + "}")->OwnTransform();
        EXPECT_EQ(rect.AnchorMin(), one.AnchorMin);
        EXPECT_EQ(rect.AnchorMax(), one.AnchorMax);
        EXPECT_EQ(rect.OffsetMin(), one.OffsetMin);
        EXPECT_EQ(rect.OffsetMax(), one.OffsetMax);
    }

    // The user's width replaces the left and right insets of the base, because both can't hold.
    Assets::Add("Test/Filled", R"({ "rect": { "inset": 10 } })");
    // Vertically the axes merge: bottom becomes 5 and the top inset of 10 stays, as -10.
    // Horizontally only the width of 40 is left, centred from -20 to 20.
    auto& narrowed = Make(R"({ "use": "Test/Filled", "rect": { "width": 40, "bottom": 5 } })")->OwnTransform();
    EXPECT_EQ(narrowed.OffsetMin(), Vector2(-20, 5));
    EXPECT_EQ(narrowed.OffsetMax(), Vector2(20, -10));

    auto root = Make(R"({ "layer": "UI", "children": {
        "Star": { "at": [1, 2, 3], "rotation": 90, "scale": [2, 3], "active": false, "TestButton": { "enabled": false } } } })");
    auto star = root->Find("Star");
    EXPECT_EQ(star->OwnTransform().Position(), Vector3(1, 2, 3));
    EXPECT_NEAR(star->OwnTransform().LocalEuler().Z, 90, 0.01);
    EXPECT_EQ(star->OwnTransform().LocalScale(), Vector3(2, 3, 1));
    EXPECT_FALSE(star->IsActiveSelf());
    EXPECT_FALSE(star->Get<TestButton>()->IsEnabled());
    // Star writes no layer and takes that of its parent.
    EXPECT_EQ(star->Layer(), Layers::Index("UI"));
}

TEST_F(TemplateTests, ABrokenTemplateNamesThePlaceAndWhatWouldBeKnown) {
    Assets::Add("Test/Circle", R"({ "children": { "Again": { "use": "Test/Circle" } } })");
    // Each text comes with parts that its message must contain: the place, the wrong name and the
    // names that would do. The count of objects is 1 + 1000 * (1 + 1000) = 1001001, with the root
    // and each A counted too.
    const std::pair<std::string, std::vector<std::string>> cases[] = {
        {R"({ "children": { "A": { "TestTxt": {} } } })", {"Test/Made: children/A: ", "\"TestTxt\"", "TestText"}},
        {R"({ "TestText": { "txt": 1 } })", {"TestText: ", "\"txt\"", "text, size, tint"}},
        {R"({ "TestText": { "size": "large" } })", {"TestText/size: "}},
        {R"({ "TestText": {}, "colour": 1 })", {"\"colour\"", "text, size, tint"}},
        {R"({ "TestText": { "tint": "red" } })", {"TestText/tint: ", "#RRGGBB"}},
        {R"({ "use": "Test/Circle" })", {"Test/Circle: children/Again: ", "builds on itself"}},
        {R"({ "TestView": {}, "children": { "_shown": {} } })", {"children/_shown: ", "_shown of TestView"}},
        {R"({ "rect": { "left": 1, "right": 1, "width": 1 } })", {"rect: "}},
        {R"({ "rect": { "lft": 1 } })", {"rect: ", "left, right"}},
        {R"({ "children": [] })", {"children: "}},
        {R"({ "children": { "A": { "repeat": 1000, "children": { "B": { "repeat": 1000 } } } } })",
         {"children/A: ", "1001001 objects"}},
        {R"({ "TestFolder": {} })", {"TestFolder", "leads back to itself"}},
        {"{", {"Test/Made: "}},
    };
    for (const auto& [text, parts] : cases) {
        SCOPED_TRACE(text);
        auto error = ErrorOf(text);
        for (const auto& part : parts) {
            EXPECT_THAT(error, HasSubstr(part));
        }
    }
    Assets::Add("Test/Plain", "{}");
    // The text is valid by itself. Loading it as a Template<TestView> fails, because its root has
    // no such component.
    EXPECT_THROW(Assets::Load<Template<TestView>>("Test/Plain"), AssetError);
}

TEST_F(TemplateTests, WhatCannotBeFoundCostsAPlaceholderAndNotTheView) {
    auto view = Make<TestView>(R"({ "TestView": { "_settings": "Test/None", "_original": "Test/None" }, "children": {
        "_title": { "use": "Test/None", "text": "still here" },
        "Icon": { "Image": { "sprite": "Pictures/None" } } } })");
    EXPECT_EQ(view->_title->Text, "still here");
    EXPECT_EQ(view->_settings->Speed, 3);
    EXPECT_TRUE(Instantiate(view->_original, nullptr)->_title);
    EXPECT_TRUE(view->Owner().Find("Icon")->Get<Image>()->Sprite);
    const auto missing = [](const char* place) {
        return AllOf(HasSubstr(std::string("Test/Made: ") + place + ": "), HasSubstr("/None\""));
    };
    // Four names can't be found and each is reported once, at the place that asks for it. The
    // order of the reports is left open.
    EXPECT_THAT(TestGame::TakeErrors(),
                testing::UnorderedElementsAre(missing("children/_title"), missing("TestView/_settings"),
                                              missing("TestView/_original"), missing("children/Icon/Image/sprite")));
}

}  // namespace Engine
