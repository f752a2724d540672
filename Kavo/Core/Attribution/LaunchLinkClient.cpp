/*
 * Turns links that open the app into link data and raises them. Links that come while nobody
 * listens, such as the launch link or one during a restart, wait in their order until StartAsync()
 * raises them. So a listener has to subscribe before the start.
 */
#include "Kavo/Core/Attribution/LaunchLinkClient.h"

#include "Base/Uri.h"
#include "Engine/Host/Window.h"

namespace Kavo::Core {

void LaunchLinkClient::Initialize() {
    auto& window = Window::Current();
    _linkActivated = window.LinkActivated.Subscribe(this, &LaunchLinkClient::Receive);
    Receive(window.LaunchLink);
}

Task<std::string> LaunchLinkClient::StartAsync() {
    for (const auto& link : std::exchange(_waiting, {})) {
        _linkReceived.Raise(link);
    }
    return ReadyTask(std::string());
}

// Takes links such as kavoplay://invite?deep_link_value=referral&deep_link_sub1=abc. Those without a deep_link_value
// are not for the game's features.
void LaunchLinkClient::Receive(const std::string& link) {
    const auto uri = Uri::TryParse(link);
    const auto value = uri ? uri->QueryValue("deep_link_value") : std::nullopt;
    if (value) {
        // CreateFound() reads the address from click_event; without this entry it would make one
        // up from the query.
        boost::json::object data{{"click_event", {{"link", link}}}};
        for (const auto& [name, text] : uri->Query) {
            data[name] = text;
        }
        auto found = DeepLinkData::CreateFound(*value, data, false);
        if (_linkReceived.HasHandlers()) {
            _linkReceived.Raise(found);
        } else {
            _waiting.push_back(std::move(found));
        }
    }
}

}  // namespace Kavo::Core
