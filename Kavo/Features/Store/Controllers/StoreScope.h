#pragma once

// What the parts of one opened store tell each other.
namespace Kavo::Features::Store {

// Which presentation this is, and that the player wants to leave it.
struct StorePopupModel final : Object {
    explicit StorePopupModel(bool isCloseAvailable) : IsCloseAvailable(isCloseAvailable) {}

    const bool IsCloseAvailable;
    Event<> CloseRequested;
};

// By the item's id.
struct StorePurchaseRequests final : Object {
    Event<std::string> PurchaseRequested;
};

// Between the tabs and the list. Sections count from the top, and each has a tab.
struct StoreSectionNavigator final : Object {
    Event<int> SectionRequested;
    Event<int> ActiveSectionChanged;
};

}  // namespace Kavo::Features::Store
