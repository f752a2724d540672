#pragma once

#include "Libraries/Veltrano.Purchases/BillingConverters.h"

namespace Veltrano::Purchases::GooglePlay {

// The full name of a class or interface of Google Play's billing library.
std::string BillingClassName(std::string_view name);

// Listeners for its answers, each for one call.
AwaitedListener<PurchasesBillingResult> PurchasesResponseListener(IAndroidRuntime& android);
AwaitedListener<AcknowledgePurchaseResult> AcknowledgePurchaseResponseListener(IAndroidRuntime& android);
AwaitedListener<ConsumePurchaseResult> ConsumeResponseListener(IAndroidRuntime& android);

// Of calls that the client doesn't make: what the store knows of the player's country, and payments outside of it.
AwaitedListener<BillingConfigResult> BillingConfigResponseListener(IAndroidRuntime& android);
AwaitedListener<BillingProgramAvailabilityDetails> BillingProgramAvailabilityListener(IAndroidRuntime& android);
AwaitedListener<BillingProgramReportingDetails> BillingProgramReportingDetailsListener(IAndroidRuntime& android);
AwaitedListener<BillingResult> LaunchExternalLinkResponseListener(IAndroidRuntime& android);

}  // namespace Veltrano::Purchases::GooglePlay
