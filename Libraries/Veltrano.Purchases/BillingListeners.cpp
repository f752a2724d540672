/*
 * Makes the Java listeners through which the billing library answers, each paired with a task for
 * the converted answer. AwaitAnswer implements the interface, waits for one named method and
 * passes its arguments to a converter; an exception in the converter fails the task. Each function
 * therefore only chooses the interface, the method and the converter. Interface and method names
 * have to match the Java library exactly: calls to another method are ignored, and the task would
 * stay open.
 */
#include "Libraries/Veltrano.Purchases/BillingListeners.h"

namespace Veltrano::Purchases::GooglePlay {

using namespace BillingConverters;

// "ConsumeResponseListener", for example, becomes
// "com.android.billingclient.api.ConsumeResponseListener".
std::string BillingClassName(std::string_view name) {
    return std::string("com.android.billingclient.api.").append(name);
}

// A listener for answers that consist of a result and one more object.
template <class TResult>
static AwaitedListener<TResult> AwaitObjects(IAndroidRuntime& android, std::string_view name, std::string method,
                                             TResult (*convert)(const JavaObject&, const JavaObject&)) {
    // `convert` is a plain function pointer, so the lambda can keep a copy of it until Android
    // answers, long after this function has returned.
    return AwaitAnswer(android, BillingClassName(name), std::move(method),
                       [convert](const std::vector<JavaValue>& arguments) {
                           // ObjectAt gives null for an argument that is missing or isn't an
                           // object, and the converters accept null.
                           return convert(ObjectAt(arguments, 0), ObjectAt(arguments, 1));
                       });
}

AwaitedListener<PurchasesBillingResult> PurchasesResponseListener(IAndroidRuntime& android) {
    // TResult is deduced from the converter, so the type of the task always follows the function
    // that is passed.
    return AwaitObjects(android, "PurchasesResponseListener", "onQueryPurchasesResponse", &ToPurchasesBillingResult);
}

AwaitedListener<AcknowledgePurchaseResult> AcknowledgePurchaseResponseListener(IAndroidRuntime& android) {
    return AwaitAnswer(
        android, BillingClassName("AcknowledgePurchaseResponseListener"), "onAcknowledgePurchaseResponse",
        [](const std::vector<JavaValue>& arguments) { return ToAcknowledgePurchasesResult(ObjectAt(arguments, 0)); });
}

AwaitedListener<ConsumePurchaseResult> ConsumeResponseListener(IAndroidRuntime& android) {
    return AwaitAnswer(android, BillingClassName("ConsumeResponseListener"), "onConsumeResponse",
                       [](const std::vector<JavaValue>& arguments) {
                           // The second argument is a text, not an object, so AwaitObjects doesn't
                           // fit here.
                           return ToConsumePurchasesResult(ObjectAt(arguments, 0), TextAt(arguments, 1));
                       });
}

AwaitedListener<BillingConfigResult> BillingConfigResponseListener(IAndroidRuntime& android) {
    return AwaitObjects(android, "BillingConfigResponseListener", "onBillingConfigResponse", &ToBillingConfigResult);
}

AwaitedListener<BillingProgramAvailabilityDetails> BillingProgramAvailabilityListener(IAndroidRuntime& android) {
    return AwaitObjects(android, "BillingProgramAvailabilityListener", "onBillingProgramAvailabilityResponse",
                        &ToBillingProgramAvailabilityDetails);
}

AwaitedListener<BillingProgramReportingDetails> BillingProgramReportingDetailsListener(IAndroidRuntime& android) {
    return AwaitObjects(android, "BillingProgramReportingDetailsListener",
                        "onCreateBillingProgramReportingDetailsResponse", &ToBillingProgramReportingDetails);
}

AwaitedListener<BillingResult> LaunchExternalLinkResponseListener(IAndroidRuntime& android) {
    // This answer has a result and no second object.
    return AwaitAnswer(android, BillingClassName("LaunchExternalLinkResponseListener"), "onLaunchExternalLinkResponse",
                       [](const std::vector<JavaValue>& arguments) { return ToBillingResult(ObjectAt(arguments, 0)); });
}

}  // namespace Veltrano::Purchases::GooglePlay
