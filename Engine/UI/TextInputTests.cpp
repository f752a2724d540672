/*
 * Plays taps and typed letters through a simulated game and checks which of two inputs takes them.
 * The handlers gather what the events bring, so the order and number of changes can be compared.
 * The steps build on each other: later checks count the changes of earlier ones.
 */
#include "Engine/UI/TextInput.h"

#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Engine/UI/Screen.h"
#include "Engine/UI/Testing/TestCanvas.h"

namespace Engine {

using testing::ElementsAre;

TEST(TextInputTests, TakesWhatIsTypedAfterATap) {
    TestCanvas canvas;
    const auto add = [&](const char* name, float y) {
        const auto input = Instantiate(Assets::Load<Template<TextInput>>("Defaults/TextInput"), canvas.Root.Get());
        input->Owner().SetName(name);
        input->OwnTransform().SetAnchoredPosition({0, y});
        return input;
    };
    const auto name = add("Name", 300);
    const auto other = add("Other", -300);
    // Counts UTF-16 units: "Zoo " has four and the emoji needs two more, which makes six, so the
    // emoji is dropped.
    name->CharacterLimit = 5;
    std::vector<std::string> changes;
    std::vector<std::string> results;
    const auto changed = name->Changed.Subscribe([&](const std::string& text) { changes.push_back(text); });
    const auto ended = name->EditEnded.Subscribe([&](const std::string& text) { results.push_back(text); });
    const auto type = [&](std::string_view text) {
        Screen::Current().Pointers().Type(text);
        canvas.Game.StepFrame();
    };

    // No input has the keyboard yet, so this must not show up in the changes.
    type("nobody listens");
    canvas.Game.Tap("Name");
    type("Zoë");
    type("\b\b");
    EXPECT_EQ(name->Line->Text, "Z|");
    // An emoji counts twice, and is never cut in half.
    type("oo 🦜");
    EXPECT_THAT(changes, ElementsAre("Zoë", "Z", "Zoo "));
    // The line break ends the typing, and the letter behind it in the same frame is dropped.
    type("\nx");
    EXPECT_THAT(results, ElementsAre("Zoo "));

    // Tapping the input that already has the keyboard must not end its typing, although a new
    // press began.
    canvas.Game.Tap("Name");
    canvas.Game.Tap("Name");
    canvas.Game.StepFrame();
    EXPECT_TRUE(name->HasFocus());
    canvas.Game.Tap("Other");
    canvas.Game.StepFrame();
    EXPECT_FALSE(name->HasFocus());
    EXPECT_TRUE(other->HasFocus());
    // This tap is beside both inputs.
    canvas.Game.TapPicture(10, 10);
    canvas.Game.StepFrame();
    EXPECT_FALSE(other->HasFocus());

    name->SetText("Ada");
    name->SetText("Ada");
    EXPECT_EQ(changes.back(), "Ada");
    // Three changes came from typing and one from "Ada"; setting the same text again adds none.
    EXPECT_EQ(changes.size(), 4u);
}

}  // namespace Engine
