/*
 * Declares the progress model, which works on a single dto in memory and reaches the stars through
 * the balance service, not through a count of its own. Init() replaces the dto as a whole; the
 * other methods change it in place.
 */
#pragma once

#include "Kavo/Features/Saga/Models/ISagaProgressionModel.h"
#include "Kavo/Features/Saga/Providers/SagaFeatureConfiguration.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"

namespace Kavo::Features::Saga {

class SagaProgressionModel final : public ReactiveModel, public ISagaProgressionModel {
public:
    SagaProgressionModel(Ref<SkuSystem::IBalanceService> balances, Ref<SkuSystem::IBalanceContext> context,
                         Ref<SagaFeatureConfiguration> configuration)
        : _balances(std::move(balances)), _context(std::move(context)), _configuration(std::move(configuration)) {}

    void Init(SagaProgressionDto progression) override;
    // A reference to the live dto, not a copy: what is read through it changes with the next
    // setter.
    const SagaProgressionDto& Progression() const override { return _progression; }
    std::optional<std::string> EventId() const override;
    void SetCurrentScene(std::string sceneId) override;
    // Sets the same field as SetCurrentScene(), but without Tell(), so listeners don't hear of the
    // island until the caller raises another change.
    void RestoreCurrentScene(std::string sceneId) override { _progression.CurrentSceneId = std::move(sceneId); }
    bool BuyItem(const std::string& itemId, int itemPrice) override;
    SagaSceneProgressionDto* GetSceneProgression(std::string_view sceneId) override;
    SagaSceneProgressionDto& GetOrAddSceneProgression(const std::string& sceneId) override;
    void RemoveSceneProgression(std::string_view sceneId) override;
    int CurrentScenePurchasedItemsCount() override;
    void RestartCurrentScene() override;
    void MarkCurrentSceneRewardClaimed() override;

private:
    // The current island's record, added empty if there is none. Don't keep the reference across a
    // call that adds or removes records.
    SagaSceneProgressionDto& Current() { return GetOrAddSceneProgression(CurrentSceneId()); }
    // Reports listeners that fail, because a purchase or a reward may be being stored, and must not be lost through
    // them.
    void Tell() {
        // When BuyItem() gets here, the stars are already spent. An exception from a listener
        // would leave it before it returns true, and the caller would not learn that the item was
        // bought.
        RunReporting([this] { ModelChanged(); });
    }

    Ref<SkuSystem::IBalanceService> _balances;
    Ref<SkuSystem::IBalanceContext> _context;
    Ref<SagaFeatureConfiguration> _configuration;
    SagaProgressionDto _progression;
};

}  // namespace Kavo::Features::Saga
