#pragma once

#include "Kavo/Core/Testing/TestTree.h"

namespace Kavo::Core {

// A tree over the root scene and nothing else: its scope has the cameras, the canvases and the places for screens and
// popups.
class TestScene : public TestTree {
public:
    explicit TestScene(const Installer& installer = {});
};

}  // namespace Kavo::Core
