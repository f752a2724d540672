#pragma once

#include "Kavo/Features/Lobby/Pages/PageNavigator.h"

namespace Kavo::Features::Lobby {

// Opens the pages of the lobby for all of the game. It works while the lobby's pages run, else it throws.
//
//     auto origin = co_await _pages->GoHomeAsync(token);
//     co_await PlayRewardsAsync(token);
//     co_await _pages->GoBackAsync(origin, token);
class IShowPageCommand {
public:
    virtual ~IShowPageCommand() = default;

    // T is the controller of a page.
    template <class T>
    Task<> ShowAsync(CancellationToken token = {}) {
        static_assert(std::same_as<typename T::Argument, PageArguments>);
        return ShowPageAsync(TypeIdOf<T>, ControllerTypeOf<T>, std::move(token));
    }
    virtual Task<PageOrigin> GoHomeAsync(CancellationToken token = {}) = 0;
    virtual Task<> GoBackAsync(PageOrigin origin, CancellationToken token = {}) = 0;

protected:
    friend class ShowPageCommand;
    virtual Task<> ShowPageAsync(TypeId pageType, const ControllerType& controller, CancellationToken token) = 0;
};

class ShowPageCommand final : public Object, public IShowPageCommand {
public:
    Task<PageOrigin> GoHomeAsync(CancellationToken token) override;
    Task<> GoBackAsync(PageOrigin origin, CancellationToken token) override;

    void StartUsing(const Ref<IShowPageCommand>& executor) { _executor = executor; }
    void StopUsing(const IShowPageCommand& executor);

private:
    Task<> ShowPageAsync(TypeId pageType, const ControllerType& controller, CancellationToken token) override;
    Ref<IShowPageCommand> Executor() const;

    Weak<IShowPageCommand> _executor;
};

// Tells the lobby's tabs which page is selected, as soon as it is asked for.
class ILobbyPageSelectionNotifier {
public:
    virtual ~ILobbyPageSelectionNotifier() = default;
    virtual Event<TypeId>& SelectedPageChanged() = 0;
};

class LobbyPageSelectionNotifier final : public Object, public ILobbyPageSelectionNotifier {
public:
    Event<TypeId>& SelectedPageChanged() override { return _selectedPageChanged; }
    void Notify(TypeId pageType) { _selectedPageChanged.RaiseReporting(pageType); }

private:
    Event<TypeId> _selectedPageChanged;
};

struct PagesRootControllerArguments {
    Handle<RectTransform> PagesContainer;
    Handle<IPageTransitionFader> TransitionFader;

    bool operator==(const PagesRootControllerArguments&) const = default;
};

// The parent of the pages during one visit of the lobby.
class PagesRootController final : public ControllerWithResultBase<PagesRootControllerArguments>,
                                  public IShowPageCommand {
public:
    PagesRootController(Ref<ShowPageCommand> command, Ref<LobbyPageSelectionNotifier> notifier,
                        Ref<IPresentationChain> chain, Ref<ILobbyGate> gate)
        : _command(std::move(command)),
          _notifier(std::move(notifier)),
          _chain(std::move(chain)),
          _gate(std::move(gate)) {}

    Task<PageOrigin> GoHomeAsync(CancellationToken token) override;
    Task<> GoBackAsync(PageOrigin origin, CancellationToken token) override;

private:
    void OnStart() override;
    void OnStop() override;
    Task<> ShowPageAsync(TypeId pageType, const ControllerType& controller, CancellationToken token) override;

    Ref<ShowPageCommand> _command;
    Ref<LobbyPageSelectionNotifier> _notifier;
    Ref<IPresentationChain> _chain;
    Ref<ILobbyGate> _gate;
    Ref<PageNavigator> _navigator;
};

}  // namespace Kavo::Features::Lobby
