/*
 * Shows one page at a time, chosen by a row of toggles whose names are the names of the pages.
 * OnCreated creates the host for the pages first, because Show already needs it while the toggles
 * are being connected. Each call to Show cancels the previous load, clears the container and
 * starts the next load.
 */
#include "App/Styles/StylesScene.h"

#include "App/Styles/ScreenPages.h"
#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"
#include "Kavo/Core/Utility/SceneObjects.h"

namespace App {

COMPONENT(StylesScene);

static const ClassLogger Log("StylesScene");

class StylesScene::Pages final : public ViewControllerWithResultBase<> {
public:
    using ViewControllerWithResultBase::LoadViewAsync;
};

void StylesScene::Install(ContainerBuilder& builder) {
    builder.Install<ScreenPagesInstaller>();
    builder.Install<FlightPageInstaller>();
    builder.Install<SoundPageInstaller>();
    builder.Install<EconomyPageInstaller>();
}

void StylesScene::OnCreated() {
    AppScene::OnCreated();
    _pages = Controllers()->Execute<Pages>();
    for (const auto& toggle : _toggles->AllInChildren<StatefulToggle>()) {
        auto page = toggle->Owner().Name();
        _changed.push_back(toggle->ValueChanged.Subscribe(this, [page](StylesScene* self, bool isOn) {
            if (isOn) {
                self->Show(page);
            }
        }));
        // A toggle that is on from the start has raised no change since the subscription, so its
        // page is shown here.
        if (toggle->IsOn()) {
            Show(page);
        }
    }
}

void StylesScene::Show(const std::string& page) {
    // The old load is cancelled before the container is cleared, and the new source ends with the
    // scene as well.
    std::exchange(_showing, CancellationSource(LifetimeToken())).Cancel();
    DestroyAllChildren(*_page);
    Forget(ShowAsync(page, _showing.Token()), Log, _showing.Token());
}

// Takes the name by value, since the task may outlast the string that Show was given.
Task<> StylesScene::ShowAsync(std::string page, CancellationToken token) {
    co_await _pages->LoadViewAsync("Scenes/Styles/" + page, _page, std::move(token));
}

}  // namespace App
