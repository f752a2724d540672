#pragma once

#include "Base/AsyncLock.h"
#include "Kavo/Core/Presentation/PresentationChain.h"
#include "Kavo/Features/Lobby/LobbyGate.h"
#include "Kavo/Features/Lobby/Pages/PageControllerBase.h"
#include "Kavo/Features/Lobby/Pages/PageTransitionFader.h"

namespace Kavo::Features::Lobby {

// Stands for the lobby with no page over it, wherever the type of a page is asked for.
struct HomePage {};

// The page that was shown before the player was taken home for a while; empty if he was there already.
struct PageOrigin {
    TypeId PageType = nullptr;
};

// Shows one page at a time, behind a fader. One switch runs at a time, and the newest request wins: those before it end
// as cancelled. A caller's token only ends his waiting; the switch goes on. The lobby's gate hears whether a page is
// shown, because the lobby keeps its own popups back meanwhile.
class PageNavigator final : public Object {
public:
    static inline const TypeId HomePageType = TypeIdOf<HomePage>;

    PageNavigator(Handle<IPageTransitionFader> fader, Ref<IPresentationChain> chain, Ref<ILobbyGate> gate,
                  CancellationToken lifetime)
        : _fader(std::move(fader)), _chain(std::move(chain)), _gate(std::move(gate)), _lifetime(std::move(lifetime)) {}

    using PageStarter = std::function<Ref<PageActivationToken>()>;
    // Starts the page if it isn't running yet. If the page can't be loaded, everything stays as it was.
    Task<> SwitchToAsync(TypeId pageType, const PageStarter& pageStarter, CancellationToken token);
    Task<PageOrigin> SwitchToHomeAsync(CancellationToken token);
    // Stays at home if the page is gone.
    Task<> SwitchBackAsync(PageOrigin origin, CancellationToken token);
    bool CanSwitchBack(PageOrigin origin) const;

    void Created() override;
    void Dispose() override;

private:
    Task<> SwitchAsync(TypeId pageType);
    Task<> ShowAsync(TypeId pageType, CancellationToken token);
    Ref<PageActivationToken> Find(TypeId pageType) const;
    Task<> SuspendAsync(CancellationToken token);
    Task<> ResumeAsync(CancellationToken token);

    Handle<IPageTransitionFader> _fader;
    Ref<IPresentationChain> _chain;
    Ref<ILobbyGate> _gate;
    CancellationToken _lifetime;
    Ref<SuspendToken> _suspendToken = Make<SuspendToken>();
    std::map<TypeId, Ref<PageActivationToken>> _pages;
    AsyncLock _switching;
    CancellationSource _loading;
    CancellationSource _switch;
    Subscription _pageNote;
    bool _isFaderShown = false;
    TypeId _currentShownPageType = HomePageType;
    TypeId _suspendedPageType = HomePageType;
};

}  // namespace Kavo::Features::Lobby
