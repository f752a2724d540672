/*
 * Fills a tab of the cheats panel with what the feature manager holds: cheats with their server
 * entries and scenarios, stored feature states, and availabilities. Activate subscribes to the
 * sources, whose changes merely set a flag that a frame handler turns into a rebuild. BuildContent
 * reads the services afresh, so what must outlast a rebuild, such as the open panels, is kept in
 * the handler. Toggles and buttons act on the cheats or the stored states, and the Inspect buttons
 * end in ShowInspector.
 */
#include "Kavo/Core/FeatureManager/Cheats/FeatureManagerCheatsTabHandler.h"

#include "Engine/Assets/Template.h"
#include "Engine/Host/Device.h"

#include "Kavo/Core/CheatSystem/CheatsController.h"
#include "Kavo/Core/FeatureManager/FeatureRetirementState.h"
#include "Kavo/Core/FeatureManager/IFeatureRefreshRequester.h"
#include "Kavo/Core/FeatureManager/RemoteFeatureStates.h"
#include "Kavo/Core/TimerService/ServerTime.h"

namespace Kavo::Core {

static const ClassLogger Log("FeatureManagerCheatsTabHandler");

// Shares _openPanels with the feature keys of the cheats, so it must differ from them, or two
// panels would be remembered as one.
static constexpr auto StatesPanel = "feature-states";

// An absent list and an empty one look the same, "-", while "a" and "b" become "a, b".
static std::string Shown(const std::optional<std::vector<std::string>>& keys) {
    std::string text;
    for (const auto& key : keys.value_or(std::vector<std::string>())) {
        text += (text.empty() ? "" : ", ") + key;
    }
    return text.empty() ? "-" : text;
}

static std::string Shown(const std::optional<std::int32_t>& number) {
    return number ? Text::From(*number) : "-";
}

// Turns 1767600000 into "2026-01-05 08:00 UTC". A number for which the conversion raises
// ArgumentError is shown raw, so it can still be read in the inspector.
static std::string ShownTime(const std::optional<std::int64_t>& unixSeconds) {
    if (!unixSeconds) {
        return "-";
    }
    try {
        // 2026-01-05T08:00:00Z
        auto time = Text::Iso(ServerTime::FromUnixSeconds(*unixSeconds)).substr(0, 16);
        // Sixteen characters end with the minutes, and index 10 is the T between date and time.
        // Both positions count on a year of four digits.
        time[10] = ' ';
        return time + " UTC";
    } catch (const ArgumentError&) {
        return Text::From(*unixSeconds);
    }
}

// Rebuilds the tab once a frame at most, and only while it is seen: a sync changes many states at once, also behind a
// hidden panel.
void FeatureManagerCheatsTabHandler::Activate(SceneObject& content) {
    const auto change = [](FeatureManagerCheatsTabHandler* self) { self->_hasChanged = true; };
    _changes.push_back(_scope->Resolve<IFeatureAvailabilityService>()->Ready().Subscribe(this, change));
    _changes.push_back(_scope->Resolve<FeatureOverlayCheatRegistry>()->Changed.Subscribe(this, change));
    for (const auto& state : _scope->ResolveAll<IRemoteFeatureStateSyncTarget>()) {
        _changes.push_back(state->Changed().Subscribe(this, change));
    }
    // Comes before the use of Root() below, which needs the content handed over here.
    BaseCheatsTabHandler::Activate(content);
    _changes.push_back(Root()->Add<WhileSeen>()->Frame.Subscribe(this, [](FeatureManagerCheatsTabHandler* self) {
        // The flag is cleared before the rebuild, not after: a change reported while Rebuild()
        // runs sets it again and gets a rebuild of its own in a later frame.
        if (std::exchange(self->_hasChanged, false)) {
            self->Rebuild();
        }
    }));
}

void FeatureManagerCheatsTabHandler::Deactivate() {
    // The subscriptions go first, so that no change reaches a tab that is being taken down.
    _changes.clear();
    // Needs its own call, since the inspector can hang on the panel's window and wouldn't go with
    // the tab's content.
    Destroy(_inspector);
    BaseCheatsTabHandler::Deactivate();
}

void FeatureManagerCheatsTabHandler::BuildContent() {
    for (const auto& cheat : _scope->Resolve<FeatureOverlayCheatRegistry>()->Cheats()) {
        AddCheat(cheat);
    }
    AddFeatureStates();
    AddAvailabilities();
}

// The callback notes the key of an open panel in _openPanels, and after a rebuild contains(key)
// opens the panel's successor again.
Handle<SceneObject> FeatureManagerCheatsTabHandler::AddPanel(const std::string& key, const std::string& title) {
    return CheatElements::AddFoldout(*Root(), title, _openPanels.contains(key), [this, key](bool isOpen) {
        if (isOpen) {
            _openPanels.insert(key);
        } else {
            _openPanels.erase(key);
        }
    });
}

void FeatureManagerCheatsTabHandler::AddCheat(const Cheat& cheat) {
    const auto panel = AddPanel(cheat->FeatureKey(), cheat->Title());
    CheatElements::AddSectionHeader(*panel, "Server-side configuration");
    const auto entries = cheat->GetServerEntries();
    if (entries.empty()) {
        CheatElements::AddValue(*panel, "-", "no server-side configuration");
    }
    for (const auto& entry : entries) {
        AddServerEntry(*panel, cheat, entry);
    }
    CheatElements::AddSectionHeader(*panel, "Cheat configurations");
    for (const auto& scenario : cheat->Scenarios()) {
        AddScenario(*panel, cheat, scenario);
    }
    for (const auto& action : cheat->Actions()) {
        CheatElements::AddButton(*panel, action.Name, [this, execute = action.Execute] {
            execute();
            Rebuild();
        });
    }
}

void FeatureManagerCheatsTabHandler::AddServerEntry(SceneObject& panel, const Cheat& cheat,
                                                    const Ref<IFeatureConfigurationEntry>& entry) {
    const auto row = CheatElements::AddRow(panel);
    const auto& eventId = entry->EventId;
    CheatElements::AddToggle(*row, eventId, cheat->IsServerEntryEnabled(eventId), [this, cheat, eventId](bool isOn) {
        cheat->SetServerEntryEnabled(eventId, isOn);
        Rebuild();
    });
    // The list is put together at the click, so "Retired" tells how things stand then, while the
    // times come from the entry that the row was built for.
    CheatElements::AddSmallButton(*row, "Inspect", [this, cheat, entry] {
        const auto key = cheat->FeatureKey();
        ShowInspector(entry->EventId,
                      {{"Feature", key},
                       {"Source", "server"},
                       {"Event id", entry->EventId},
                       {"Start", ShownTime(entry->StartTimeSec)},
                       {"End", ShownTime(entry->EndTimeSec)},
                       {"Retired", IsRetired(key, entry->EventId) ? "yes" : "no"},
                       {"Placements", Shown(entry->Placements)},
                       {"Triggers", Shown(entry->Triggers)},
                       {"Cooldown", Shown(entry->Cooldown)}},
                      cheat->WriteData(entry->Data));
    });
}

void FeatureManagerCheatsTabHandler::AddScenario(SceneObject& panel, const Cheat& cheat,
                                                 const IFeatureOverlayCheat::Scenario& scenario) {
    const auto row = CheatElements::AddRow(panel);
    const auto isActive = cheat->ActiveScenario() == scenario;
    // Ignores the toggle's own value and goes by isActive as it was when the row was built. If A
    // is active, a click on B applies B, and a click on A clears the cheat; the rebuild afterwards
    // makes rows with a fresh isActive.
    CheatElements::AddToggle(*row, scenario->Name, isActive, [this, cheat, scenario, isActive](bool) {
        if (isActive) {
            cheat->Clear();
            Rebuild();
        } else {
            Forget(ApplyAsync(cheat, scenario), Log, {});
        }
    });
    CheatElements::AddSmallButton(*row, "Inspect",
                                  [this, cheat, scenario] { Forget(InspectAsync(cheat, scenario), Log, {}); });
}

// Takes its arguments by value: the coroutine's frame then owns them while it is suspended,
// whereas references could dangle once the button and its callback are gone. If the cheat throws,
// Rebuild() isn't reached.
Task<> FeatureManagerCheatsTabHandler::ApplyAsync(Cheat cheat, IFeatureOverlayCheat::Scenario scenario) {
    co_await cheat->ApplyAsync(std::move(scenario));
    Rebuild();
}

Task<> FeatureManagerCheatsTabHandler::InspectAsync(Cheat cheat, IFeatureOverlayCheat::Scenario scenario) {
    const auto data = co_await scenario->LoadDataAsync({});
    // The tab may have been closed while the data was loading. Then there is no root to show an
    // inspector from, and the result is dropped.
    if (!Root()) {
        co_return;
    }
    Settings settings{{"Feature", cheat->FeatureKey()},
                      {"Source", "cheat"},
                      {"Event id", scenario->EventId()},
                      {"Kind", scenario->IsPermanent ? "permanent" : "launch"}};
    if (!scenario->IsPermanent) {
        const auto& launch = scenario->Launch;
        settings.insert(settings.end(), {{"Min level", Text::From(launch.MinLevel)},
                                         {"Starts in", Text::Format("{0} s", launch.StartsInSeconds)},
                                         {"Duration", Text::Format("{0} s", launch.DurationSeconds)},
                                         {"Placements", Shown(launch.Placements)},
                                         {"Triggers", Shown(launch.Triggers)},
                                         {"Cooldown", Shown(launch.Cooldown)}});
    }
    ShowInspector(scenario->Name, settings, cheat->WriteData(data));
}

void FeatureManagerCheatsTabHandler::AddFeatureStates() {
    const auto panel = AddPanel(StatesPanel, "Feature states");
    auto states = _scope->ResolveAll<IRemoteFeatureStateSyncTarget>();
    // Orders the rows by feature key, whatever order the states are resolved in; states with equal
    // keys keep theirs.
    std::ranges::stable_sort(states, {}, &IRemoteFeatureStateSyncTarget::FeatureKey);
    for (const auto& state : states) {
        const auto key = state->FeatureKey();
        for (const auto& eventId : state->EventIds()) {
            const auto row = CheatElements::AddRow(*panel);
            CheatElements::AddValue(*row, key, eventId);
            CheatElements::AddSmallButton(*row, "Clear", [this, key, eventId] { ClearState(key, eventId); });
            CheatElements::AddSmallButton(*row, "Inspect", [this, state, key, eventId] {
                ShowInspector(key + " state",
                              {{"Feature", key},
                               {"Source", "stored state"},
                               {"Event id", eventId},
                               {"Hash", state->GetStateHash(eventId).value_or("-")}},
                              state->WriteRemote(eventId));
            });
        }
    }
}

// Deletes the stored state, and asks the server for it anew.
void FeatureManagerCheatsTabHandler::ClearState(const std::string& featureKey, const std::string& eventId) {
    const auto states = _scope->Resolve<RemoteFeatureStates>();
    // Both steps come before the request: a request can carry the hash of the state that the game
    // has, and the server leaves out what hasn't changed. With the old hash still there, the
    // cleared state wouldn't come back.
    states->Remove(featureKey, eventId);
    states->Commit(featureKey);
    _scope->Resolve<IFeatureRefreshRequester>()->RequestRefresh(featureKey, eventId, RefreshMode::Enforce);
}

void FeatureManagerCheatsTabHandler::AddAvailabilities() {
    CheatElements::AddSectionHeader(*Root(), "FAS");
    const auto service = _scope->Resolve<IFeatureAvailabilityService>();
    const auto overlay = _scope->Resolve<IFeatureOverlay>();
    CheatElements::AddValue(*Root(), "Ready", service->IsReady() ? "yes" : "no");
    std::set<std::string> keys;
    for (const auto& configuration : _scope->ResolveAll<IFeatureConfiguration>()) {
        keys.insert(configuration->Key());
    }
    for (const auto& key : keys) {
        auto availabilities = service->GetAvailabilities(key);
        if (availabilities.empty()) {
            CheatElements::AddValue(*Root(), key, "not in FAS");
        }
        // An event without an id sorts first, so "(default)" heads the lines of its feature.
        std::ranges::stable_sort(availabilities, {}, [](const auto& each) { return each->EventId; });
        for (const auto& each : availabilities) {
            CheatElements::AddValue(
                *Root(), key,
                Text::Format("{0}   min {1}   {2}{3}", each->EventId.empty() ? "(default)" : each->EventId,
                             each->MinLevel, each->Status,
                             overlay->IsLaunchOverlaid(key, each->EventId) ? "   overlay" : ""));
        }
    }
}

// Key and event have to match in the same retirement; a feature that has none counts as not
// retired.
bool FeatureManagerCheatsTabHandler::IsRetired(const std::string& featureKey, const std::string& eventId) const {
    return std::ranges::any_of(_scope->ResolveAll<IFeatureRetirement>(), [&](const auto& retirement) {
        return retirement->Key() == featureKey && retirement->IsRetired(eventId);
    });
}

void FeatureManagerCheatsTabHandler::ShowInspector(const std::string& title, const Settings& settings,
                                                   const std::string& json) {
    // The last inspector goes before its successor is made, so there is one at a time.
    Destroy(_inspector);
    // The inspector lies above the whole panel.
    const auto panel = Root()->FindInParents<CheatsPanelView>();
    _inspector = Instantiate(Assets::Load<Template<>>("Kavo/Core/CheatSystem/Inspector"),
                             panel ? &panel->Window->Owner() : Root().Get());
    const auto close = [this] { Destroy(_inspector); };
    const auto backdrop = _inspector->Find("Backdrop");
    backdrop->Add<CheatControl>()->Listen(backdrop->Get<Button>()->Clicked, close);
    const auto closeButton = _inspector->Find("CloseButton");
    closeButton->Add<CheatControl>()->Listen(closeButton->Get<Button>()->Clicked, close);
    _inspector->Find("Title")->Get<Label>()->Text = title;
    const auto column = _inspector->Find("Settings");
    for (const auto& [key, value] : settings) {
        CheatElements::AddValue(*column, key, value);
    }
    // The text has to be valid JSON, as it is parsed and written anew with indents. The Copy
    // button and the view share this string, so what is pasted is what was seen.
    const auto shown = Json::WriteIndented(Json::Parse(json));
    const auto copy =
        CheatElements::AddSmallButton(*_inspector->Find("Header"), "Copy", [shown] { Device().Copy(shown); });
    // Moves the button to index 1 among the header's children, so its place depends on their order
    // in the Inspector template.
    copy->Owner().SetSiblingIndex(1);
    CheatElements::AddLongText(*CheatElements::AddScrollView(*_inspector->Find("Column")), shown);
}

}  // namespace Kavo::Core
