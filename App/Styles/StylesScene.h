#pragma once

#include "App/AppScene.h"
#include "Kavo/Core/UI/Toggles/StatefulToggle.h"

namespace App {

// All that screens are made of, to look at and to try: `./play --scene Styles`. Each toggle shows the page of its name
// from Scenes/Styles/.
class StylesScene : public AppScene {
public:
    void OnCreated() override;

private:
    class Pages;

    void Install(ContainerBuilder& builder) override;
    void Show(const std::string& page);
    Task<> ShowAsync(std::string page, CancellationToken token);

    Handle<SceneObject> _page;
    Handle<SceneObject> _toggles;
    Ref<Pages> _pages;
    CancellationSource _showing;
    std::vector<Subscription> _changed;

    BOOST_DESCRIBE_CLASS(StylesScene, (AppScene), (), (), (_page, _toggles))
};

}  // namespace App
