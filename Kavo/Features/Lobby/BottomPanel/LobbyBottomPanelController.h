/*
 * Declares the controller that links the lobby's bottom tabs to the pages. It gets the view
 * through its arguments and subscribes to both the view and the page notifier in OnStart(), so
 * neither direction works before that.
 */
#pragma once

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Features/Lobby/BottomPanel/LobbyBottomPanelView.h"
#include "Kavo/Features/Lobby/Pages/PagesRootController.h"
#include "Kavo/Features/SkuSystem/Widgets/FlyingSkuTargetWidgetsRegistry.h"

namespace Kavo::Features::Lobby {

struct LobbyBottomPanelControllerArguments {
    Handle<ILobbyBottomPanelView> View;

    // Compares the view handles, so arguments are equal when they refer to the same view.
    bool operator==(const LobbyBottomPanelControllerArguments&) const = default;
};

// Opens a page when the player selects its tab, and selects the tab when something else opens its page.
class LobbyBottomPanelController final : public ControllerWithResultBase<LobbyBottomPanelControllerArguments> {
public:
    LobbyBottomPanelController(Ref<IShowPageCommand> pages, Ref<ILobbyPageSelectionNotifier> notifier,
                               Ref<IUiAnalyticsTracker> analytics,
                               Ref<SkuSystem::FlyingSkuTargetWidgetsRegistry> targets)
        : _pages(std::move(pages)),
          _notifier(std::move(notifier)),
          _analytics(std::move(analytics)),
          _targets(std::move(targets)) {}

private:
    void OnStart() override;
    void OnTabSelected(LobbyTab tab);
    void OnSelectedPageChanged(TypeId pageType);

    Ref<IShowPageCommand> _pages;
    // Reports page changes whatever their cause, including those that a tab began. Selecting that
    // tab once more does no harm.
    Ref<ILobbyPageSelectionNotifier> _notifier;
    Ref<IUiAnalyticsTracker> _analytics;
    Ref<SkuSystem::FlyingSkuTargetWidgetsRegistry> _targets;
};

}  // namespace Kavo::Features::Lobby
