#pragma once

#include "Base/Random.h"
#include "Kavo/Features/Lobby/Pages/PageControllerBase.h"

namespace Kavo::Features::Lobby {

// Shows one of several variants, chosen at random each time.
class ComingSoonPageView : public Component {
public:
    void OnEnabled() override;

private:
    std::vector<Handle<SceneObject>> _variants;
    Random _random;

    BOOST_DESCRIBE_CLASS(ComingSoonPageView, (Component), (), (), (_variants))
};

// For what the game doesn't have yet.
class ComingSoonPageController : public PageControllerBase {
    std::string ViewAssetKey() const override {
        return "Art/popups/kavo-ui-popup-coming-soon/kavo-ui-popup-coming-soon";
    }
};
class AlbumPageController final : public ComingSoonPageController {};
class LeaguesPageController final : public ComingSoonPageController {};

}  // namespace Kavo::Features::Lobby
