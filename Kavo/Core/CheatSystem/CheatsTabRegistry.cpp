/*
 * Keeps the handlers of tabs under their ids and tells listeners of each change after it is made,
 * so that they already find the new state when they ask. The handlers are held weakly: the
 * registry doesn't keep a tab alive.
 */
#include "Kavo/Core/CheatSystem/CheatsTabRegistry.h"

namespace Kavo::Core {

Subscription CheatsTabRegistry::RegisterCheatTab(std::string tabId, const Ref<ICheatsTabHandler>& handler,
                                                 int priority) {
    _tabs[tabId] = {handler, priority};
    TabRegistered.Raise(tabId);
    // Holds the registry weakly, since the subscription may outlive it.
    return Subscription([weak = Weak<CheatsTabRegistry>(Self(this)), tabId] {
        if (const auto self = weak.lock()) {
            self->Unregister(tabId);
        }
    });
}

void CheatsTabRegistry::Unregister(const std::string& tabId) {
    _tabs.erase(tabId);
    TabUnregistered.Raise(tabId);
}

Ref<ICheatsTabHandler> CheatsTabRegistry::GetHandler(const std::string& tabId) const {
    const auto entry = _tabs.find(tabId);
    // A handler that is gone counts as an unknown id.
    auto handler = entry == _tabs.end() ? nullptr : entry->second.Handler.lock();
    if (!handler) {
        throw ArgumentError("tabId", "There is no tab '" + tabId + "'");
    }
    return handler;
}

std::vector<std::string> CheatsTabRegistry::TabIds() const {
    std::vector<std::pair<int, std::string>> tabs;
    for (const auto& [tabId, entry] : _tabs) {
        tabs.emplace_back(entry.Priority, tabId);
    }
    // Compares the priorities alone: comparing whole pairs would sort equal ones by id.
    std::ranges::stable_sort(tabs, std::greater(), &std::pair<int, std::string>::first);
    std::vector<std::string> tabIds;
    for (auto& [priority, tabId] : tabs) {
        tabIds.push_back(std::move(tabId));
    }
    return tabIds;
}

}  // namespace Kavo::Core
