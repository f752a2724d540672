#include "Kavo/Core/Attribution/LaunchLinkClient.h"

#include "Base/Uri.h"
#include "Engine/Host/Window.h"

namespace Kavo::Core {

Task<std::string> LaunchLinkClient::StartAsync() {
    if (!_linkActivated) {
        auto& window = Window::Current();
        _linkActivated = window.LinkActivated.Subscribe(this, &LaunchLinkClient::Receive);
        Receive(window.LaunchLink);
    }
    return ReadyTask(std::string());
}

// kavoplay://invite?deep_link_value=referral&deep_link_sub1=abc. Others are not for the game's features.
void LaunchLinkClient::Receive(const std::string& link) {
    const auto uri = Uri::TryParse(link);
    const auto value = uri ? uri->QueryValue("deep_link_value") : std::nullopt;
    if (value) {
        boost::json::object data{{"click_event", {{"link", link}}}};
        for (const auto& [name, text] : uri->Query) {
            data[name] = text;
        }
        _linkReceived.Raise(DeepLinkData::CreateFound(*value, data, false));
    }
}

}  // namespace Kavo::Core
