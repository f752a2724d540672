#pragma once

#include "Kavo/Features/Lobby/Pages/PageControllerBase.h"

namespace Kavo::Features::Lobby {

// Only shows the friends page. All else is done by the controller of the page's view, FriendsPageViewController.
class FriendsPageController final : public PageControllerBase {
    std::string ViewAssetKey() const override { return "Art/screens/kavo-ui-screen-friends/kavo-ui-screen-friends"; }
};

}  // namespace Kavo::Features::Lobby
