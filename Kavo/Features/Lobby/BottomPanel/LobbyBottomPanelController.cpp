/*
 * Keeps the lobby's tabs and its pages in step, in both directions. A tab selected in the view
 * goes through OnTabSelected(), which opens the matching page without waiting for it. A page
 * change reported by the notifier goes through OnSelectedPageChanged(), which moves the selection
 * in the view. The two don't set each other off endlessly, because SetSelectedTab() doesn't raise
 * TabSelected.
 */
#include "Kavo/Features/Lobby/BottomPanel/LobbyBottomPanelController.h"

#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Features/Lobby/Pages/ComingSoonPage.h"
#include "Kavo/Features/Lobby/Pages/FriendsPageController.h"
#include "Kavo/Features/Store/StoreControllers.h"

namespace Kavo::Features::Lobby {

static const ClassLogger Log("LobbyBottomPanelController");

void LobbyBottomPanelController::OnStart() {
    ControllerWithResultBase::OnStart();
    AddDisposable(_targets->RegisterSkuTargetView(SkuId::LeaguesToken, Args().View->LeaguesSkuTarget()));
    UntilStopped(Args().View->TabSelected().Subscribe(this, &LobbyBottomPanelController::OnTabSelected));
    UntilStopped(_notifier->SelectedPageChanged().Subscribe(this, &LobbyBottomPanelController::OnSelectedPageChanged));
    // The player may have selected a tab while the lobby came up.
    if (const auto tab = Args().View->SelectedTab(); tab != LobbyTab::Home) {
        // Calls the handler directly, so an early selection is tracked and opened like a later
        // one. Home needs no call, and is also what the view reports when no tab is on.
        OnTabSelected(tab);
    }
}

// If another page is opened meanwhile, the task ends as cancelled, which is no error.
template <class T>
static void Switch(Task<T> page) {
    Forget(Quietly(std::move(page)), Log, {});
}

void LobbyBottomPanelController::OnTabSelected(LobbyTab tab) {
    // The enumerator's name is what gets tracked, so renaming a LobbyTab changes the analytics.
    _analytics->TrackAction(UiScreens::Lobby, std::string(Enums::Name(tab)));
    switch (tab) {
        case LobbyTab::Home:
            return Switch(_pages->GoHomeAsync(LifetimeToken()));
        case LobbyTab::Store:
            return Switch(_pages->ShowAsync<Store::StorePageScopedController>(LifetimeToken()));
        case LobbyTab::Friends:
            return Switch(_pages->ShowAsync<FriendsPageController>(LifetimeToken()));
        case LobbyTab::Album:
            return Switch(_pages->ShowAsync<AlbumPageController>(LifetimeToken()));
        case LobbyTab::Leagues:
            return Switch(_pages->ShowAsync<LeaguesPageController>(LifetimeToken()));
    }
}

void LobbyBottomPanelController::OnSelectedPageChanged(TypeId pageType) {
    // The reverse of the switch in OnTabSelected(): a new tab needs an entry in both.
    static constexpr std::pair<TypeId, LobbyTab> Tabs[] = {
        {TypeIdOf<HomePage>, LobbyTab::Home},
        {TypeIdOf<Store::StorePageScopedController>, LobbyTab::Store},
        {TypeIdOf<FriendsPageController>, LobbyTab::Friends},
        {TypeIdOf<AlbumPageController>, LobbyTab::Album},
        {TypeIdOf<LeaguesPageController>, LobbyTab::Leagues},
    };
    const auto* tab = std::ranges::find(Tabs, pageType, &std::pair<TypeId, LobbyTab>::first);
    // A page without a tab of its own leaves the selection as it was.
    if (tab != std::end(Tabs)) {
        Args().View->SetSelectedTab(tab->second);
    }
}

}  // namespace Kavo::Features::Lobby
