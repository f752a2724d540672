/*
 * Builds a row of tabs from labels and keeps one of them switched on. Setup replaces the tabs and
 * selects the first; a tap reaches OnToggled with the tab's index, which selects the tab and tells
 * the listeners of a change.
 */
#include "Kavo/Features/Store/Views/StoreTabsView.h"

namespace Kavo::Features::Store {

COMPONENT(StoreTabView);
COMPONENT(StoreTabsView);

void StoreTabView::SetLabel(const Localization::Entry& label) {
    for (const auto& each : _labels) {
        each->Bind(label);
    }
}

void StoreTabsView::Setup(const std::vector<Localization::Entry>& labels) {
    for (const auto& tab : std::exchange(_tabs, {})) {
        Destroy(&tab.View->Owner());
    }
    _selectedIndex = 0;
    const int count = static_cast<int>(labels.size());
    Owner().SetActive(count > 1);
    // _tabs stays empty here, so SelectTab then ignores every index, even 0.
    if (count < 2) {
        return;
    }
    for (int i = 0; i < count; i++) {
        // Four labels give left, center, center and right; two give just left and right.
        const auto& original = i == 0 ? _leftTabTemplate : i == count - 1 ? _rightTabTemplate : _centerTabTemplate;
        auto tab = Instantiate(original, &_tabsContainer->Owner());
        tab->SetLabel(labels[static_cast<std::size_t>(i)]);
        _tabs.push_back(
            {tab, tab->Toggle()->ValueChanged.Subscribe(this, [i](StoreTabsView* self, bool) { self->OnToggled(i); })});
    }
    SelectTab(0);
}

void StoreTabsView::SelectTab(int index) {
    const int count = static_cast<int>(_tabs.size());
    if (index < 0 || index >= count) {
        return;
    }
    _selectedIndex = index;
    for (int i = 0; i < count; i++) {
        // With a notification, each change made here would run OnToggled again.
        _tabs[static_cast<std::size_t>(i)].View->Toggle()->SetIsOnWithoutNotify(i == index);
    }
}

// A tap on the selected tab leaves it selected.
void StoreTabsView::OnToggled(int index) {
    // SelectTab overwrites _selectedIndex, so the old value is kept for the comparison.
    const int previous = _selectedIndex;
    SelectTab(index);
    if (index != previous) {
        TabSelected.Raise(index);
    }
}

}  // namespace Kavo::Features::Store
