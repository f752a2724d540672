#pragma once

#include "Kavo/Features/Lobby/Pages/PageControllerBase.h"

namespace Kavo::Features::Lobby {

// The page's view has a controller of its own.
class FriendsPageController final : public PageControllerBase {
    std::string ViewAssetKey() const override { return "Art/screens/kavo-ui-screen-friends/kavo-ui-screen-friends"; }
};

}  // namespace Kavo::Features::Lobby
