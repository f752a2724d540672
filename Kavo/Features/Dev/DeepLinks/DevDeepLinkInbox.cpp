/*
 * Queues links in the order of their arrival and raises LinkAdded after each. The launch link goes
 * in first and is also remembered, so that a repeated report of it can be told from a new link.
 */
#include "Kavo/Features/Dev/DeepLinks/DevDeepLinkInbox.h"

#include "Engine/Host/Window.h"

namespace Kavo::Features::Dev {

void DevDeepLinkInbox::Initialize() {
    auto& window = Window::Current();
    _linkActivated = window.LinkActivated.Subscribe(this, &DevDeepLinkInbox::OnLinkActivated);
    _pendingColdStartLink = window.LaunchLink;
    if (!window.LaunchLink.empty()) {
        Add(window.LaunchLink);
    }
}

std::optional<std::string> DevDeepLinkInbox::TryTake() {
    if (_links.empty()) {
        return std::nullopt;
    }
    auto link = std::move(_links.front());
    _links.pop_front();
    return link;
}

void DevDeepLinkInbox::OnLinkActivated(const std::string& link) {
    // Only one repeat is dropped: once the remembered link is cleared, the next report of it is
    // queued.
    if (link == _pendingColdStartLink) {
        _pendingColdStartLink.clear();
    } else {
        Add(link);
    }
}

void DevDeepLinkInbox::Add(const std::string& link) {
    // Queued before the event is raised, because a listener may take the link during the event.
    _links.push_back(link);
    LinkAdded.Raise();
}

}  // namespace Kavo::Features::Dev
