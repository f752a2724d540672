#pragma once

#include "Libraries/Veltrano.Purchases/BillingConverters.h"

namespace Veltrano::Purchases::GooglePlay {

// The full name of a class or interface of Google Play's billing library.
std::string BillingClassName(std::string_view name);

// Each …Listener() function makes a listener for the answer to one call.
AwaitedListener<PurchasesBillingResult> PurchasesResponseListener(IAndroidRuntime& android);
AwaitedListener<AcknowledgePurchaseResult> AcknowledgePurchaseResponseListener(IAndroidRuntime& android);
AwaitedListener<ConsumePurchaseResult> ConsumeResponseListener(IAndroidRuntime& android);

// Listeners for calls that the client doesn't make yet: about the player's country and about payments outside of the
// store.
AwaitedListener<BillingConfigResult> BillingConfigResponseListener(IAndroidRuntime& android);
AwaitedListener<BillingProgramAvailabilityDetails> BillingProgramAvailabilityListener(IAndroidRuntime& android);
AwaitedListener<BillingProgramReportingDetails> BillingProgramReportingDetailsListener(IAndroidRuntime& android);
AwaitedListener<BillingResult> LaunchExternalLinkResponseListener(IAndroidRuntime& android);

}  // namespace Veltrano::Purchases::GooglePlay
