#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Kavo::Core {

// A tab of the developers' panel. BaseCheatsTabHandler does most of it.
class ICheatsTabHandler {
public:
    virtual ~ICheatsTabHandler() = default;
    // Builds the tab, which fills `content`.
    virtual void Activate(SceneObject& content) = 0;
    virtual void Deactivate() = 0;
};

class ICheatsTabRegistry {
public:
    virtual ~ICheatsTabRegistry() = default;
    // Adds the tab until the subscription ends. A second tab with the same id takes the place of the first, and the end
    // of either subscription removes it.
    [[nodiscard]] virtual Subscription RegisterCheatTab(std::string tabId, const Ref<ICheatsTabHandler>& handler,
                                                        int priority) = 0;
};

// Holds the tabs that exist at the moment: those of a screen come and go with it, whether or not anybody sees them.
class CheatsTabRegistry final : public Object, public ICheatsTabRegistry {
public:
    // The panel shows this tab first, if it exists.
    static constexpr std::string_view DefaultTabId = "Saga";

    Event<std::string> TabRegistered;
    Event<std::string> TabUnregistered;

    Subscription RegisterCheatTab(std::string tabId, const Ref<ICheatsTabHandler>& handler, int priority) override;
    // Throws an ArgumentError for an unknown id.
    Ref<ICheatsTabHandler> GetHandler(const std::string& tabId) const;
    // The highest priority first, equal ones in the order of registering.
    std::vector<std::string> TabIds() const;

private:
    struct TabEntry {
        Weak<ICheatsTabHandler> Handler;
        int Priority = 0;
    };
    void Unregister(const std::string& tabId);

    OrderedMap<std::string, TabEntry> _tabs;
};

}  // namespace Kavo::Core
