#pragma once

#include "Backend/Server.h"
#include "Base/Testing/TestFolder.h"
#include "Engine/Frames/FrameLoop.h"

namespace App {

// The development back end for one test. Declare it after the game, whose clock it reads. Of the features that come and
// go, or that open something by themselves, it hands out those that the test names.
struct TestBackend {
    explicit TestBackend(std::vector<std::string> features = {}) { HandOut(std::move(features)); }

    // From now on the server hands out only these features and the common ones.
    void HandOut(std::vector<std::string> features) const {
        for (const auto* common : {"delete_account", "error_reporting", "nav_buttons", "rate_us", "room", "support"}) {
            features.push_back(common);
        }
        Server->HandOut(std::move(features));
    }

    const TestFolder Folder;
    const Ref<Backend::Server> Server =
        Make<Backend::Server>(Folder.Path, Engine::FrameLoop::Current().Clock(), Engine::FrameLoop::Current().Delays());
};

}  // namespace App
