#pragma once

// The objects through which the parts of one opened store talk to each other.
namespace Kavo::Features::Store {

// Tells whether the store can be closed, and when the player wants to close it.
struct StorePopupModel final : Object {
    explicit StorePopupModel(bool isCloseAvailable) : IsCloseAvailable(isCloseAvailable) {}

    const bool IsCloseAvailable;
    Event<> CloseRequested;
};

// Asks for an item to be bought, by its id.
struct StorePurchaseRequests final : Object {
    Event<std::string> PurchaseRequested;
};

// Connects the tabs and the list. Sections are counted from the top, and each has a tab.
struct StoreSectionNavigator final : Object {
    Event<int> SectionRequested;
    Event<int> ActiveSectionChanged;
};

}  // namespace Kavo::Features::Store
