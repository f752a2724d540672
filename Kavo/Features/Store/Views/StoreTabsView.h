#pragma once

#include "Engine/Assets/Template.h"
#include "Engine/Localization/LocalizedLabel.h"
#include "Kavo/Core/UI/IView.h"
#include "Kavo/Core/UI/Toggles/StatefulToggle.h"

namespace Kavo::Features::Store {

class StoreTabView : public Component {
public:
    void SetLabel(const Localization::Entry& label);
    const Handle<StatefulToggle>& Toggle() const { return _toggle; }

private:
    std::vector<Handle<LocalizedLabel>> _labels;
    Handle<StatefulToggle> _toggle;

    BOOST_DESCRIBE_CLASS(StoreTabView, (Component), (), (), (_labels, _toggle))
};

// Shows a tab for each section, and none if there is only one section.
class StoreTabsView : public Component, public virtual IView {
public:
    // Raised when the player selects another tab.
    Event<int> TabSelected;

    void Setup(const std::vector<Localization::Entry>& labels);
    // Doesn't raise TabSelected. Ignores a tab that doesn't exist.
    void SelectTab(int index);

private:
    struct Tab {
        Handle<StoreTabView> View;
        Subscription Changed;
    };

    void OnToggled(int index);

    Handle<RectTransform> _tabsContainer;
    Template<StoreTabView> _leftTabTemplate;
    Template<StoreTabView> _centerTabTemplate;
    Template<StoreTabView> _rightTabTemplate;
    std::vector<Tab> _tabs;
    int _selectedIndex = 0;

    BOOST_DESCRIBE_CLASS(StoreTabsView, (Component), (), (),
                         (_tabsContainer, _leftTabTemplate, _centerTabTemplate, _rightTabTemplate))
};

}  // namespace Kavo::Features::Store
