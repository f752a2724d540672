/*
 * Supplies the event's button with its assets, token count, availability, timer and tap action,
 * each behind an interface of its own. The token count is cached and followed through balance
 * changes, so reading it costs no call to the balance service. The timer id, in contrast, is asked
 * of the configuration each time.
 */
#pragma once

#include "Kavo/Core/Assets/IAssetLoader.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/Presentation/NavButtons/NavButtonProviders.h"
#include "Kavo/Features/NavButtons/NavButtonController.h"
#include "Kavo/Features/Puzzles/PuzzlesFeature.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"

// These classes tell the event's button beside the lobby what to show and what to do.
namespace Kavo::Features::Puzzles {

// Loads the definition of the lobby button from a fixed path. It keeps no result, so each call
// goes to the asset loader.
class PuzzlesRulesPopupAssetHandler final : public Object, public NavButtons::INavButtonAssetsProvider {
public:
    explicit PuzzlesRulesPopupAssetHandler(Ref<IAssetLoader> assets) : _assets(std::move(assets)) {}
    Task<Ref<const NavButtons::NavButtonAssetsDefinition>> GetLobbyWidgetDefinitionAsync(
        CancellationToken token) override {
        return _assets->LoadAssetAsync<NavButtons::NavButtonAssetsDefinition>(
            "Kavo/Features/Puzzles/NavButton/PuzzlesNavButtonDefinition", std::move(token));
    }

private:
    Ref<IAssetLoader> _assets;
};

// How many tokens there are to spend.
class PuzzlesProgressProvider final : public Object, public INavButtonProgressProvider {
public:
    explicit PuzzlesProgressProvider(Ref<SkuSystem::IBalanceService> balances) : _balances(std::move(balances)) {}

    NavButtonProgressType ProgressType() const override { return NavButtonProgressType::RedDotNotification; }
    // The plain number of tokens, not a share of something: three tokens give 3.
    float Progress() const override { return static_cast<float>(_tokens); }
    float Capacity() const override { return 0; }
    Event<>& ProgressChanged() override { return _progressChanged; }

    // Sets the starting count and subscribes to changes. Until it has run, the count is 0.
    void Created() override;
    // Ends the subscription, so no balance change reaches the provider after it is disposed.
    void Dispose() override { _balanceChanged.Reset(); }

private:
    // Raises ProgressChanged after storing the new balance, so listeners that read Progress in
    // response get the new value.
    void OnBalanceChanged(SkuId skuId, int previous, int balance);

    Ref<SkuSystem::IBalanceService> _balances;
    int _tokens = 0;
    Event<> _progressChanged;
    Subscription _balanceChanged;
};

// Whether the button is available is left to the base class, which gets the event's eligibility
// tracker. Only the timer is added here.
class PuzzlesNavButtonAvailabilityProvider final : public EligibilityNavButtonAvailabilityProvider {
public:
    PuzzlesNavButtonAvailabilityProvider(const Ref<PuzzlesEligibilityTracker>& tracker,
                                         Ref<PuzzlesFeatureConfiguration> configuration)
        : EligibilityNavButtonAvailabilityProvider(tracker), _configuration(std::move(configuration)) {}

    // Empty while no countdown is running.
    std::string TimerId() const override { return _configuration->GetRunningCountdownTimerId().value_or(""); }

private:
    Ref<PuzzlesFeatureConfiguration> _configuration;
};

class PuzzlesNavButtonClickAction final : public Object, public INavButtonClickAction {
public:
    explicit PuzzlesNavButtonClickAction(Ref<IShowPopupControllerCommand> showPopup)
        : _showPopup(std::move(showPopup)) {}
    // Shows the puzzles popup under the caller's token and doesn't wait for it to close.
    void Execute(CancellationToken token) override;

private:
    Ref<IShowPopupControllerCommand> _showPopup;
};

}  // namespace Kavo::Features::Puzzles
