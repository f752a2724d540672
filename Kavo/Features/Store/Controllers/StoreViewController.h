#pragma once

#include "Kavo/Core/Controllers/ViewController.h"
#include "Kavo/Features/Store/Controllers/StoreOffersSectionController.h"
#include "Kavo/Features/Store/Controllers/StoreSingleSectionController.h"
#include "Kavo/Features/Store/Views/StorePopupView.h"

namespace Kavo::Features::Store {

// Fills the store with what the server offers, and again whenever that changes. The offers are also made anew each time
// the store is shown, so that those that are over or sold out go.
class StoreViewController final : public ViewController<StorePopupView>, public IInitializable {
public:
    StoreViewController(Ref<Resolver> scope, Ref<IStoreService> store, Ref<StoreSectionNavigator> navigator,
                        Ref<StorePopupModel> model)
        : _scope(std::move(scope)),
          _store(std::move(store)),
          _navigator(std::move(navigator)),
          _model(std::move(model)) {}

    void Initialize() override;
    void Dispose() override;

private:
    const StoreSectionsDataModel& Sections() const;
    void OnConfigChanged();
    void OnStateChanged();
    void OnShown();
    void RebuildOffersSection();
    void RebuildSingleSections();
    void ClearOffersSection();
    void ClearSingleSections();

    Ref<Resolver> _scope;
    Ref<IStoreService> _store;
    Ref<StoreSectionNavigator> _navigator;
    Ref<StorePopupModel> _model;
    Ref<StoreOffersSectionController> _offersSection;
    std::vector<Ref<StoreSingleSectionController>> _singleSections;
    std::vector<Subscription> _subscriptions;
};

}  // namespace Kavo::Features::Store
