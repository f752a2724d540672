/*
 * Declares the settings panel: a base class with the whole course of events, and two variants
 * which only decide how the view is set up. The result tells the caller whether the player wants
 * to leave; the panel itself doesn't end the round. An instance serves one opening.
 */
#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"
#include "Kavo/Bingo/Modules/Plugins/Settings/SettingsViews.h"
#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"
#include "Kavo/Core/UI/UIPlaceholder.h"

namespace Kavo::Bingo::Settings {

// The controllers here deliver only Closed or ExitPopupRequested.
enum class SettingsPanelResult : std::int32_t { Unknown, Closed, ExitPopupRequested };

// The settings over the running round. The panel closes by itself when the player leaves it alone; what he switches
// counts at once.
class SettingsPanelControllerBase : public ViewControllerWithResultBase<void, SettingsPanelResult> {
public:
    static constexpr auto ViewKey = "BingoRoom/Prefabs/RoomPlugins/Settings/SettingsPanel";
    // Counted from the opening or from the latest switch, whichever is later.
    static constexpr double AutoCloseSeconds = 3;

protected:
    SettingsPanelControllerBase(Ref<ISettingsService> settings, Ref<Room::IRoomLayoutView> roomLayoutView,
                                Ref<IUiAnalyticsTracker> analytics)
        : _settings(std::move(settings)),
          _roomLayoutView(std::move(roomLayoutView)),
          _analytics(std::move(analytics)) {}

    // Called once, after the view is loaded, but before it has its settings and is shown. Each
    // variant has to decide here about the exit button.
    virtual void ConfigureSettingsPanel(BingoSettingsPanelView& view) = 0;

private:
    Task<> FlowAsync(CancellationToken token) override;
    // Starts the countdown, or starts it anew if it is running.
    void StayOpen();
    Task<> CloseLaterAsync(CancellationToken token);
    void OnSwitched(SettingsSwitch what, bool isOn);
    void OnCloseClicked();
    void OnExitClicked();

    Ref<ISettingsService> _settings;
    Ref<Room::IRoomLayoutView> _roomLayoutView;
    Ref<IUiAnalyticsTracker> _analytics;
    // Closed from the start, so the timer and the close button needn't set it. Only the exit
    // button changes it, and nothing changes it back: an exit followed by a close is still an
    // exit.
    SettingsPanelResult _result = SettingsPanelResult::Closed;
    // Completed at most once, by the timer or by a tap.
    CompletionSource<> _close;
    // Cancels the countdown when StayOpen() replaces it.
    CancellationSource _autoClose;
};

// The panel for ordinary rounds: it offers the exit and stays where it was loaded.
class RegularSettingsPanelController final : public SettingsPanelControllerBase {
public:
    RegularSettingsPanelController(Ref<ISettingsService> settings, Ref<Room::IRoomLayoutView> roomLayoutView,
                                   Ref<IUiAnalyticsTracker> analytics)
        : SettingsPanelControllerBase(std::move(settings), std::move(roomLayoutView), std::move(analytics)) {}

private:
    void ConfigureSettingsPanel(BingoSettingsPanelView& view) override { view.ToggleExitButton(true); }
};

// Has no exit button, because nobody leaves the welcome round. The panel lies above the tutorial.
class WelcomeRoundSettingsPanelController final : public SettingsPanelControllerBase {
public:
    WelcomeRoundSettingsPanelController(Ref<ISettingsService> settings, Ref<Room::IRoomLayoutView> roomLayoutView,
                                        Ref<IUiAnalyticsTracker> analytics, Ref<UIPlaceholder> placeholder)
        : SettingsPanelControllerBase(std::move(settings), std::move(roomLayoutView), std::move(analytics)),
          _placeholder(std::move(placeholder)) {}

private:
    void ConfigureSettingsPanel(BingoSettingsPanelView& view) override;

    // Holds the container that the panel is moved into.
    Ref<UIPlaceholder> _placeholder;
};

}  // namespace Kavo::Bingo::Settings
