#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Engine/UI/CanvasGroup.h"
#include "Engine/UI/Screen.h"
#include "Engine/UI/Testing/TestCanvas.h"

#include "Kavo/Core/UI/Buttons/AnimatedToggleButton.h"
#include "Kavo/Core/UI/Buttons/BaseButtonView.h"
#include "Kavo/Core/UI/Buttons/MultipleClickDetector.h"
#include "Kavo/Core/Utility/Effects.h"

namespace Kavo::Core {
namespace {

using testing::ElementsAre;

struct ButtonTest : testing::Test, TestCanvas {
    template <class T>
    Handle<T> PutButton(const std::string& name = "Button") {
        auto object = Put(name, {0, 0, 300, 150});
        object->SetActive(false);
        object->Add<Shape>();
        auto button = object->Add<T>();
        auto preset = std::make_shared<AnimatedButtonSettingsHolder>();
        preset->PressScale = {.Duration = 0.1f, .Curve = Curve::Straight({0, 0}, {1, -1}), .Scaler = 0.1f};
        preset->ReleaseScale = {.Duration = 0.3f, .Curve = Curve::Straight({0, -1}, {1, 0}), .Scaler = 0.1f};
        button->Preset = preset;
        object->SetActive(true);
        return button;
    }
    void Press() {
        Screen::Current().Pointers().Press(1, {540, 960});
        Game.StepFrame(0);
    }
    void Release() {
        Screen::Current().Pointers().Release(1, {540, 960});
        Game.StepFrame(0);
    }
    static float ScaleOf(const Handle<AnimatedButton>& button) { return button->OwnTransform().LocalScale().X; }
    static float BrightnessOf(const Handle<AnimatedButton>& button) { return button->Get<Shape>()->StateTint().R; }
};

TEST_F(ButtonTest, GivesWayAndFlashes) {
    auto button = PutButton<AnimatedButton>();
    button->OwnTransform().SetLocalScale(2);
    Game.Loop.SetTimeScale(0);
    Press();
    Game.Step(0.1);
    EXPECT_FLOAT_EQ(ScaleOf(button), 1.9f) << "It adds to the scale at rest, on unscaled time.";
    EXPECT_FLOAT_EQ(BrightnessOf(button), 0.8f);

    Release();
    Game.Step(0.12);
    EXPECT_FLOAT_EQ(BrightnessOf(button), 1.1f);
    Game.Step(0.18);
    EXPECT_FLOAT_EQ(ScaleOf(button), 2);
    EXPECT_FLOAT_EQ(BrightnessOf(button), 1.1f) << "The flash stays until the scale rests,";
    Game.Step(0.18);
    EXPECT_FLOAT_EQ(BrightnessOf(button), 1) << "and goes after that.";
}

TEST_F(ButtonTest, FirstPressedWhileItBouncesItKeepsItsSize) {
    auto button = PutButton<AnimatedButton>();
    Bump(button);
    Game.Step(0.2);
    ASSERT_GT(ScaleOf(button), 1);
    Press();
    Game.Step(0.5);
    Release();
    Game.Step(1);
    EXPECT_FLOAT_EQ(ScaleOf(button), 1);
}

TEST_F(ButtonTest, SwitchedOffWhilePressedItLooksAsAtRest) {
    auto button = PutButton<AnimatedButton>();
    auto& object = button->Owner();
    const std::pair<std::string, std::function<void(bool)>> switches[] = {
        {"object", [&](bool isOn) { object.SetActive(isOn); }},
        {"component", [&](bool isOn) { button->SetEnabled(isOn); }},
        {"interactable", [&](bool isOn) { button->Interactable = isOn; }},
    };
    for (const auto& [name, switchOn] : switches) {
        SCOPED_TRACE(name);
        Press();
        Game.Step(0.05);
        EXPECT_LT(ScaleOf(button), 1);
        switchOn(false);
        Game.Step(0.1);
        EXPECT_FLOAT_EQ(ScaleOf(button), 1);
        EXPECT_EQ(button->Get<Shape>()->StateTint(), name == "interactable" ? button->DisabledColour : Colour());
        Release();
        Game.Step(0.5);
        switchOn(true);
        Game.StepFrame();
        EXPECT_FLOAT_EQ(ScaleOf(button), 1);
        EXPECT_FLOAT_EQ(BrightnessOf(button), 1);
    }
}

TEST_F(ButtonTest, ShowsTheObjectsOfItsState) {
    Assets::Add("Test/Toggle", R"({ "AnimatedToggleButton": { "_isOn": true }, "Shape": {}, "rect": [0, 0, 200, 100],
        "children": {
            "On": { "children": { "Default": {}, "Pressed": {}, "Disabled": {} } },
            "Off": { "children": { "Default": {}, "Pressed": {}, "Disabled": {} } } } })");
    auto toggle = Instantiate(Assets::Load<Template<AnimatedToggleButton>>("Test/Toggle"), Root.Get());
    auto seen = [&] {
        std::vector<std::string> names;
        for (const auto& side : toggle->Owner().Children()) {
            for (const auto& object : side->Children()) {
                if (object->IsActiveInHierarchy()) {
                    names.push_back(side->Name() + object->Name());
                }
            }
        }
        return names;
    };
    EXPECT_THAT(seen(), ElementsAre("OnDefault"));
    Press();
    EXPECT_THAT(seen(), ElementsAre("OnPressed"));
    Release();
    EXPECT_THAT(seen(), ElementsAre("OffDefault"));
    toggle->Interactable = false;
    Game.StepFrame();
    EXPECT_THAT(seen(), ElementsAre("OffDisabled"));

    Assets::Add("Test/Plain", R"({ "AnimatedButton": {}, "children": { "Default": {}, "Disabled": {} } })");
    auto plain = Instantiate(Assets::Load<Template<AnimatedButton>>("Test/Plain"), Root.Get());
    plain->OnStateChanged(ButtonState::Pressed);
    EXPECT_TRUE(plain->Owner().Find("Default")->IsActiveSelf()) << "There is nothing else to show.";
}

TEST_F(ButtonTest, OnlyAcceptedClicksTurnAToggleOver) {
    auto toggle = PutButton<AnimatedToggleButton>();
    std::vector<bool> values;
    auto changed = toggle->ValueChanged.Subscribe([&](bool isOn) { values.push_back(isOn); });
    Game.Tap("Button");
    toggle->SetIsOn(true);
    toggle->SetIsOnWithoutNotify(false);
    EXPECT_THAT(values, ElementsAre(true));

    toggle->Interactable = false;
    Game.Tap("Button");
    toggle->Interactable = true;
    Root->Add<CanvasGroup>()->Interactable = false;
    Game.Tap("Button");
    Root->Get<CanvasGroup>()->Interactable = true;
    toggle->SetEnabled(false);
    Game.Tap("Button");
    EXPECT_FALSE(toggle->IsOn());
    toggle->SetEnabled(true);
    auto clicked = toggle->Clicked.Subscribe([&] { toggle->Interactable = false; });
    Game.Tap("Button");
    EXPECT_THAT(values, ElementsAre(true, true)) << "Locked by its own click, which still counts.";
}

TEST_F(ButtonTest, IconAndTextStandTogether) {
    const struct {
        std::string Fields;
        float IconX, Length, Scale, Button;
    } cases[] = {
        {R"("_baseSize": 300)", -54, 148, 1, 300},
        {R"("_baseSize": 300, "_iconOrder": "Trailing")", 54, 148, 1, 300},
        {R"("_baseSize": 134)", -54, 148, 0.5f, 300},
        {R"("_baseSize": 0)", -54, 148, 1, 300},
        {R"("_baseSize": 180, "_expandWithContent": true)", -54, 148, 1, 208},
        {R"("_expandWithContent": true)", -54, 148, 1, 300},
        {R"("_baseSize": 300, "_mode": "IconOnly")", 0, 40, 1, 300},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.Fields);
        Assets::Add("Test/Button", R"({ "Shape": {}, "Button": {}, "BaseButtonView": { )" + one.Fields + R"( },
            "rect": [0, 0, 300, 100], "children": { "_content": { "children": {
                "_icon": { "Image": {}, "rect": [0, 0, 40, 40] }, "_text": { "Label": { "text": "abc" } } } } } })");
        auto view = Instantiate(Assets::Load<Template<BaseButtonView>>("Test/Button"), Root.Get());
        // Makes the text 100 units wide, whatever the font.
        auto text = view->GetText();
        text->Size *= 100 / text->PreferredSize(0).X;
        view->Rebuild();
        auto& content = view->Owner().Find("_content")->OwnTransform();
        EXPECT_NEAR(content.Size().X, one.Length, 0.5f);
        EXPECT_NEAR(content.LocalScale().X, one.Scale, 0.01f);
        EXPECT_NEAR(view->Owner().Find("_icon")->OwnTransform().AnchoredPosition().X, one.IconX, 0.5f);
        EXPECT_NEAR(view->OwnTransform().Size().X, one.Button, 0.5f);
        Destroy(&view->Owner());
        Game.StepFrame();
    }
}

TEST_F(ButtonTest, ThreeClicksInTimeAreOne) {
    auto detector = Put<Shape>("Version", {0, 0, 300, 100})->Owner().Add<MultipleClickDetector>();
    int triggered = 0;
    auto subscription = detector->Triggered.Subscribe([&] { ++triggered; });
    auto click = [&](int times, double pause) {
        for (int i = 0; i < times; ++i) {
            Game.Tap("Version");
            Game.StepFrame(pause);
        }
        return std::exchange(triggered, 0);
    };
    EXPECT_EQ(click(3, 0.25), 1);
    EXPECT_EQ(click(2, 0.25), 0);
    Game.Step(0.7);
    EXPECT_EQ(click(3, 0.35), 0) << "The time counts from the first click.";
}

}  // namespace
}  // namespace Kavo::Core
