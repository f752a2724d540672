/*
 * Declares four commands around payments, each wrapped about a single object that does the work.
 * They don't call each other, but their order matters: setPurchaseSimulation leaves its mode in a
 * switch instead of passing it along with a purchase, so it has to run before the makePurchase it
 * is meant for.
 */
#pragma once

#include "Kavo/Features/Monetization/OvraOfferFeature.h"
#include "Kavo/Features/Payments/IPaymentFlowProvider.h"
#include "Kavo/Features/Payments/IPurchaseService.h"
#include "Kavo/Features/Payments/PurchaseSimulationSwitch.h"
#include "TestAutomation/Commands/IAutomationCommand.h"

// Commands for what is bought with money.
namespace Kavo::Cheats {

using TestAutomation::CommandRequest;
using TestAutomation::CommandResult;
using TestAutomation::IAutomationCommand;

// Buys a product, but gives the player nothing for it. While the store asks the player, no other command is served: set
// the simulation first.
class MakePurchaseCommand final : public Object, public IAutomationCommand {
public:
    explicit MakePurchaseCommand(Ref<Features::Payments::IPurchaseService> purchases)
        : _purchases(std::move(purchases)) {}
    std::string Name() const override { return "makePurchase"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<Features::Payments::IPurchaseService> _purchases;
};

// Asks a payment flow directly and doesn't go through IPurchaseService as makePurchase does, so it
// starts no purchase of its own.
class ForceFulfillCommand final : public Object, public IAutomationCommand {
public:
    explicit ForceFulfillCommand(Ref<Features::Payments::IPaymentFlowProvider> flows) : _flows(std::move(flows)) {}
    std::string Name() const override { return "forceFulfill"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<Features::Payments::IPaymentFlowProvider> _flows;
};

// Accepts the modes Real, Fail and Succeed. The mode outlives the request, so a test that changes
// it should set it back for those that follow.
class SetPurchaseSimulationCommand final : public Object, public IAutomationCommand {
public:
    explicit SetPurchaseSimulationCommand(Ref<Features::Payments::PurchaseSimulationSwitch> simulation)
        : _simulation(std::move(simulation)) {}
    std::string Name() const override { return "setPurchaseSimulation"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<Features::Payments::PurchaseSimulationSwitch> _simulation;
};

// Works on the state of the offers, not on the feature that uses it, and takes no arguments.
class ResetOfferRetirementCommand final : public Object, public IAutomationCommand {
public:
    explicit ResetOfferRetirementCommand(Ref<Features::Monetization::OvraOfferFeatureState> offers)
        : _offers(std::move(offers)) {}
    std::string Name() const override { return "resetOfferRetirement"; }
    Task<CommandResult> ExecuteAsync(CommandRequest request) override;

private:
    Ref<Features::Monetization::OvraOfferFeatureState> _offers;
};

}  // namespace Kavo::Cheats
