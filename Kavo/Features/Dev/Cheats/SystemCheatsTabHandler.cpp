/*
 * Builds the tab section by section, in the order in which BuildContent calls the helpers. The
 * values shown are read while the tab is built; of these, only the caption of the performance
 * button is renewed by its own tap. Edits of the proxy are stored one field at a time as they come
 * in, so the button below them has nothing left to do but restart the app.
 */
#include "Kavo/Features/Dev/Cheats/SystemCheatsTabHandler.h"

#include <thread>

#include "Base/ParseNumber.h"
#include "Kavo/Core/Network/ServerEnvironment.h"
#include "Kavo/Core/Utility/AppStorage.h"
#include "Kavo/Features/Dev/PerformanceInfo/PerformanceInfoView.h"
#include "Libraries/UserService/DataObfuscationPolicy.h"

namespace Kavo::Features::Dev {

static std::string PerformanceText() {
    return Text::Format("Performance Info: {0}", PerformanceInfoView::Mode());
}

void SystemCheatsTabHandler::BuildContent() {
    AddIdentity();
    AddServer();
    AddPerformance();
    AddApp();
    AddCrashes();
    AddProxy();
}

void SystemCheatsTabHandler::AddIdentity() {
    AddSectionHeader("Identity");
    AddCopyRow("HALCY ID", _user->UserId());
    AddCopyRow("FB User ID", _facebook->FacebookUserId());
    AddCopyRow("Session ID", _user->SessionId());
    // Nobody may see or copy the whole token.
    AddCopyRow("Session Token", UserService::DataObfuscationPolicy::ObfuscateSecretString(_user->SessionToken()));
    AddCopyRow("Reference ID", _user->UserReferenceId());
}

void SystemCheatsTabHandler::AddServer() {
    AddSectionHeader("Server");
    AddCopyRow("Environment", ServerEnvironment::IsProduction() ? "Production" : "Preproduction");
    AddCopyRow("Base URL", _server->HalcyBaseUrl());
    // Offers only the environment that isn't selected. The switch also deletes the app's data and
    // restarts the app, so nothing here has to update the rows above.
    if (ServerEnvironment::IsProduction()) {
        AddButton("Switch to Preproduction", [this] { _environment->SwitchToPreproduction(); });
    } else {
        AddButton("Switch to Production", [this] { _environment->SwitchToProduction(); });
    }
}

void SystemCheatsTabHandler::AddPerformance() {
    AddSectionHeader("Performance Info");
    // The callback needs the button's label, which exists only once the button does. So both sides
    // share an empty handle, which is filled after AddButton has returned and before anybody can
    // tap.
    const auto text = std::make_shared<Handle<Label>>();
    const auto button = AddButton(PerformanceText(), [text] {
        PerformanceInfoView::CycleMode();
        (*text)->Text = PerformanceText();
    });
    *text = button->FindInChildren<Label>(true);
    // Gives the object a name that doesn't depend on the caption, which changes with each tap.
    button->Owner().SetName("Performance Info");
}

// Each button restarts the app last, because that takes this tab away.
void SystemCheatsTabHandler::AddApp() {
    AddSectionHeader("App");
    AddButton("Restart App", [this] { _restart->Execute(); });
    AddSectionHeader("App Data");
    AddButton("Clear App Data", [this] {
        // The same order as in SwitchServerEnvironmentCommand: a store that is still open could
        // write old data back after the deletion.
        _storage->Close();
        AppStorage::ClearAll();
        _restart->Execute();
    });
    AddButton("Clear Cached Rooms", [this] {
        AppStorage::ClearRooms();
        _restart->Execute();
    });
}

void SystemCheatsTabHandler::AddCrashes() {
    AddSectionHeader("Crash");
    AddButton("Force Crash", [] { std::abort(); });
    AddButton("Non-Terminating Unhandled Exception", [] {
        Workers::Post([] { throw InvalidOperationError("Terminating unhandled exception triggered by cheat."); });
    });
    // Blocks the thread that runs the callback for 30 seconds. Android reports an app as not
    // responding after about 5 seconds without an answer to input.
    AddButton("Simulate ANR", [] { std::this_thread::sleep_for(std::chrono::seconds(30)); });
}

void SystemCheatsTabHandler::AddProxy() {
    AddSectionHeader("Proxy");
    const auto proxy = _device->Get<HttpProxySettings>(HttpProxySettings::Key);
    CheatElements::AddToggle(*Root(), "Enable proxy", proxy.Enabled, [this](bool isOn) {
        ChangeProxy([isOn](HttpProxySettings& settings) { settings.Enabled = isOn; });
    });
    CheatElements::AddTextField(*Root(), "Host", proxy.Host, [this](const std::string& host) {
        ChangeProxy([&host](HttpProxySettings& settings) { settings.Host = host; });
    });
    // A port below 1 counts as not set and leaves the field empty: 0 gives "", 8080 gives "8080".
    const auto port = proxy.Port >= 1 ? Text::From(proxy.Port) : "";
    CheatElements::AddTextField(*Root(), "Port", port, [this](const std::string& text) {
        // Text that doesn't parse as a 32-bit integer changes nothing, so the port stored last
        // stays, even when the field is emptied.
        if (const auto number = ParseNumber<std::int32_t>(text)) {
            ChangeProxy([number](HttpProxySettings& settings) { settings.Port = *number; });
        }
    });
    AddButton("Apply and Restart", [this] { _restart->Execute(); });
}

// Reads the settings anew, changes one field and writes them all back. An edit of the host thus
// keeps a toggle that was switched a moment before, which the copy read in AddProxy doesn't know.
// The change runs before this method returns, so a caller's lambda may capture its arguments by
// reference.
void SystemCheatsTabHandler::ChangeProxy(const std::function<void(HttpProxySettings&)>& change) {
    auto settings = _device->Get<HttpProxySettings>(HttpProxySettings::Key);
    change(settings);
    _device->Set(HttpProxySettings::Key, settings);
}

}  // namespace Kavo::Features::Dev
