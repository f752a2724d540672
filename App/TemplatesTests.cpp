#include "Engine/Assets/Testing/AllTemplates.h"
#include "Engine/Testing/TestGame.h"

namespace Engine {

// Here, because only this program knows every view.
TEST(Templates, AllCanBeInstantiated) {
    TestGame game;
    TryAllTemplates("");
}

}  // namespace Engine
