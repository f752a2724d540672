#pragma once

#include "Backend/Server.h"
#include "Base/Testing/TestFolder.h"
#include "Engine/Frames/FrameLoop.h"

namespace App {

// The development back end for one test. Declare it after the game, whose clock it reads.
struct TestBackend {
    const TestFolder Folder;
    const Ref<Backend::Server> Server =
        Make<Backend::Server>(Folder.Path, Engine::FrameLoop::Current().Clock(), Engine::FrameLoop::Current().Delays());
};

}  // namespace App
