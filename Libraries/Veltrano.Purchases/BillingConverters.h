/*
 * Declares the conversions from Android's answers to records, and three result types that add a
 * country, a billing program or a token to BillingResult. A failure is reported through the code
 * of the returned record, and a null billing result becomes the code Error. Four of the functions
 * are passed as pointers to the code that makes listeners, so their signature of two objects has
 * to stay as it is.
 */
#pragma once

#include "Libraries/Veltrano.Purchases/BillingModels.h"
#include "Libraries/Veltrano.Purchases/IAndroidRuntime.h"

namespace Veltrano::Purchases::GooglePlay {

struct BillingConfigResult : BillingResult {
    // Empty after a failure, and also if the answer is Ok but names no country.
    std::optional<std::string> CountryCode;
};
struct BillingProgramAvailabilityDetails : BillingResult {
    // The type is qualified because the field has the same name and hides it inside the struct.
    GooglePlay::BillingProgram BillingProgram = GooglePlay::BillingProgram::UnspecifiedBillingProgram;
};
struct BillingProgramReportingDetails : BillingResult {
    GooglePlay::BillingProgram BillingProgram = GooglePlay::BillingProgram::UnspecifiedBillingProgram;
    // Filled only if the code is Ok and Android sent details; otherwise empty.
    std::string ExternalTransactionToken;
};

// Turn Android's objects into records. All arguments may be null.
namespace BillingConverters {

BillingResult ToBillingResult(const JavaObject& billingResult);
AcknowledgePurchaseResult ToAcknowledgePurchasesResult(const JavaObject& billingResult);
// The token is the one that Android passes along with the answer.
ConsumePurchaseResult ToConsumePurchasesResult(const JavaObject& billingResult, std::string purchaseToken);
PurchasesBillingResult ToPurchasesBillingResult(const JavaObject& billingResult, const JavaObject& purchases);
// Also returns Android's own objects for the products, by product id, because a purchase needs them.
std::pair<QueryProductDetailsResult, OrderedMap<std::string, JavaObject>> ToQueryProductDetailsResult(
    const JavaObject& billingResult, const JavaObject& queryProductDetailsResult);
BillingConfigResult ToBillingConfigResult(const JavaObject& billingResult, const JavaObject& billingConfig);
BillingProgramAvailabilityDetails ToBillingProgramAvailabilityDetails(const JavaObject& billingResult,
                                                                      const JavaObject& availabilityDetails);
BillingProgramReportingDetails ToBillingProgramReportingDetails(const JavaObject& billingResult,
                                                                const JavaObject& reportingDetails);

}  // namespace BillingConverters

}  // namespace Veltrano::Purchases::GooglePlay
