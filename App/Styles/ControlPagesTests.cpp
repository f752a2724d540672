#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Engine/Testing/TestGame.h"
#include "Engine/UI/Button.h"

namespace App {

// Whatever can be tapped on a page of the Styles scene works without a complaint.
TEST(ControlPages, EveryButtonCanBeTapped) {
    TestGame game;
    for (const auto& key : Assets::KeysWithPrefix("Scenes/Styles/")) {
        SCOPED_TRACE(key);
        auto page = Instantiate(Assets::Load<Template<>>(key), nullptr);
        game.Step(0.5);
        for (const auto& button : page->AllInChildren<IPointerClick>()) {
            auto* object = &dynamic_cast<Component&>(*button).Owner();
            if (object->IsActiveInHierarchy()) {
                game.Tap(object->Path());
                game.Step(0.1);
            }
        }
        game.Step(3);
        Destroy(page);
        game.StepFrame();
    }
    EXPECT_THAT(game.TakeErrors(), testing::IsEmpty());
}

}  // namespace App
