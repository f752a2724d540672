/*
 * Buys products, fulfils them by force, sets the simulation of purchases and clears the retired
 * offers. A purchase is started and then polled once a frame, so that an abandoned request can
 * cancel it. Its answer is Ok however the purchase ended: status, error and skus stand in the
 * text, where the caller has to read them.
 */
#include "Kavo/Cheats/PurchaseCommands.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Cheats {

using namespace Features::Payments;

namespace {

// Read by makePurchase and forceFulfill; the latter uses only ProductId.
struct PurchaseArgs {
    std::string ProductId;
    std::string PageId;
};
BOOST_DESCRIBE_STRUCT(PurchaseArgs, (), (ProductId, PageId))

struct SimulationArgs {
    std::string Mode;
};
BOOST_DESCRIBE_STRUCT(SimulationArgs, (), (Mode))

}  // namespace

Task<CommandResult> MakePurchaseCommand::ExecuteAsync(CommandRequest request) {
    const auto arguments = request.GetParams<PurchaseArgs>();
    if (!arguments || Text::Trim(arguments->ProductId).empty()) {
        co_return CommandResult::BadRequest(R"(makePurchase requires { "productId": <string>, "pageId": <int> }.)");
    }
    // Shared with the callback, which could otherwise write to a destroyed frame if an abandoned
    // request ends this coroutine by an exception.
    const auto bought = std::make_shared<std::vector<SkuItemDataModel>>();
    CancellationSource purchase;
    // The callback only notes the skus for the answer, and a second call would replace the first
    // list.
    auto purchasing = _purchases->PurchaseAsync(
        {.ProductName = arguments->ProductId, .PageId = arguments->PageId},
        [bought](const std::vector<SkuItemDataModel>& skus, std::int64_t) {
            *bought = skus;
            return true;
        },
        purchase.Token());
    while (!purchasing.IsFinished()) {
        if (request.IsAbandoned()) {
            // Has to come before the throw below, which leaves the coroutine while the purchase is
            // still running.
            purchase.Cancel();
        }
        request.ThrowIfAbandoned();
        co_await NextFrame();
    }
    const auto result = co_await purchasing;
    auto text = Text::Format("status={0}", result.Status);
    if (!result.Error.empty()) {
        text += "; error=" + result.Error;
    }
    // Two skus A and B with the amounts 5 and 1 add "; bundles=2 [sku A x5] [sku B x1]". The count
    // is 0 if the callback never ran.
    text += Text::Format("; bundles={0}", bought->size());
    for (const auto& sku : *bought) {
        text += Text::Format(" [sku {0} x{1}]", sku.SkuId, SkuExtensions::GetAmount(sku));
    }
    co_return CommandResult::Ok(std::move(text));
}

Task<CommandResult> ForceFulfillCommand::ExecuteAsync(CommandRequest request) {
    const auto arguments = request.GetParams<PurchaseArgs>();
    if (!arguments || Text::Trim(arguments->ProductId).empty()) {
        co_return CommandResult::BadRequest(R"(forceFulfill requires { "productId": <string> }.)");
    }
    const auto flow = co_await _flows->GetPaymentFlowAsync(CurrencyType::USD, PaymentMethod::Store, {});
    // Ok whatever ForceFulfill returns; its result is only written into the text.
    co_return CommandResult::Ok(Text::Format("fulfilled={0}", co_await flow->ForceFulfill(arguments->ProductId)));
}

Task<CommandResult> SetPurchaseSimulationCommand::ExecuteAsync(CommandRequest request) {
    const auto arguments = request.GetParams<SimulationArgs>();
    const auto mode = arguments ? TestAutomation::ReadEnum<PurchaseSimulationMode>(arguments->Mode) : std::nullopt;
    // Relies on Real being the lowest mode and Succeed the highest: a mode added outside them
    // would be refused.
    if (!mode || *mode < PurchaseSimulationMode::Real || *mode > PurchaseSimulationMode::Succeed) {
        co_return CommandResult::BadRequest(
            R"(setPurchaseSimulation requires { "mode": "Real" | "Fail" | "Succeed" }.)");
    }
    _simulation->Mode = *mode;
    co_return CommandResult::Ok(std::string(Enums::Name(*mode)));
}

Task<CommandResult> ResetOfferRetirementCommand::ExecuteAsync(CommandRequest) {
    _offers->ClearRetired();
    co_return CommandResult::Ok();
}

}  // namespace Kavo::Cheats
