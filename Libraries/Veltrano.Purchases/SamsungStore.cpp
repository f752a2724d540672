/*
 * Turns the answers of Samsung's store, which come as Java objects, into the C++ records of
 * SamsungStore.h. Each of the four functions at the end gives AwaitAnswer the full name of a Java
 * interface, the method to be called on it and a conversion of that method's arguments. The
 * conversion reads the error object first and then the items, calling a Java getter for each
 * member. No state is kept between answers.
 */
#include "Libraries/Veltrano.Purchases/SamsungStore.h"

namespace Veltrano::Purchases::SamsungStore {

namespace {

// Reads a date such as "2026-01-05 08:00:00".
std::optional<UtcTime> ToDate(std::string text) {
    // ParseIso gets the form with a T between date and time, so the example becomes
    // "2026-01-05T08:00:00".
    std::ranges::replace(text, ' ', 'T');
    return Text::ParseIso(text);
}

// Sets each member to the value of the getter with its name.
template <class T>
T ToRecord(const JavaObject& object) {
    T record;
    // The branch follows the member's C++ type, so a described member has to be a string, an
    // optional date, a double or a bool. The last two branches take whatever is left as a bool.
    for (const auto& member : Described::Of<T>().Members) {
        // ItemId is read with "getItemId"; SubscriptionDuration is the exception to this rule.
        const std::string getter =
            member.Name == "SubscriptionDuration" ? "getSubscriptionDurationUnit" : "get" + std::string(member.Name);
        if (auto* text = member.template As<std::string>(&record)) {
            *text = object->Call<std::string>(getter);
        } else if (auto* date = member.template As<std::optional<UtcTime>>(&record)) {
            *date = ToDate(object->Call<std::string>(getter));
        } else if (auto* number = member.template As<double>(&record)) {
            // The number comes boxed in a Java object, and a null object counts as 0.
            const JavaObject boxed = object->Call<JavaObject>(getter);
            *number = boxed ? boxed->Call<double>("doubleValue") : 0;
        } else if (auto* isTrue = member.template As<bool>(&record); member.Name == "TieredSubscriptionYN") {
            *isTrue = object->Call<std::string>(getter) == "Y";
        } else {
            const JavaObject boxed = object->Call<JavaObject>(getter);
            *isTrue = boxed && boxed->Call<bool>("booleanValue");
        }
    }
    return record;
}

// ConsumeVo isn't described and holds an enum, which the general ToRecord can't fill.
// ToResult<ConsumeVo> picks this version.
template <>
ConsumeVo ToRecord<ConsumeVo>(const JavaObject& object) {
    return {.PurchaseId = object->Call<std::string>("getPurchaseId"),
            .StatusString = object->Call<std::string>("getStatusString"),
            .StatusCode = static_cast<StatusCode>(object->Call<std::int32_t>("getStatusCode"))};
}

ErrorVo ToError(const JavaObject& object) {
    return {.ErrorCode = static_cast<ResponseCode>(object->Call<std::int32_t>("getErrorCode")),
            .ErrorString = object->Call<std::string>("getErrorString"),
            .ExtraString = object->Call<std::string>("getErrorDetailsString"),
            .IsShowDialog = object->Call<bool>("isShowDialog")};
}

std::string NameOf(const char* listener) {
    return std::string("com.samsung.android.sdk.iap.lib.listener.") + listener;
}

// Reads an answer of the store. It has an error object even if all went well; without one, its items are ignored.
template <class T>
StoreResult<T> ToResult(const std::vector<JavaValue>& arguments) {
    StoreResult<T> result;
    if (const auto error = ObjectAt(arguments, 0)) {
        result.ErrorInfo = ToError(error);
        std::ranges::transform(ElementsOf(ObjectAt(arguments, 1)), std::back_inserter(result.Results), ToRecord<T>);
    }
    return result;
}

}  // namespace

AwaitedListener<ConsumeResult> OnConsumePurchasedItemsListener(IAndroidRuntime& android) {
    return AwaitAnswer(android, NameOf("OnConsumePurchasedItemsListener"), "onConsumePurchasedItems",
                       &ToResult<ConsumeVo>);
}

AwaitedListener<OwnedProductResult> OnGetOwnedListListener(IAndroidRuntime& android) {
    return AwaitAnswer(android, NameOf("OnGetOwnedListListener"), "onGetOwnedProducts", &ToResult<OwnedProductVo>);
}

AwaitedListener<ProductInfoResult> OnGetProductsDetailsListener(IAndroidRuntime& android) {
    return AwaitAnswer(android, NameOf("OnGetProductsDetailsListener"), "onGetProducts", &ToResult<ProductVo>);
}

AwaitedListener<PurchasedInfo> OnPaymentListener(IAndroidRuntime& android) {
    // A payment brings one purchase and not a list, so ToResult doesn't fit. A null purchase
    // leaves Results empty, while ErrorInfo is still filled.
    return AwaitAnswer(android, NameOf("OnPaymentListener"), "onPayment", [](const std::vector<JavaValue>& arguments) {
        PurchasedInfo info;
        if (const auto error = ObjectAt(arguments, 0)) {
            info.ErrorInfo = ToError(error);
            if (const auto purchase = ObjectAt(arguments, 1)) {
                info.Results = ToRecord<PurchaseVo>(purchase);
            }
        }
        return info;
    });
}

}  // namespace Veltrano::Purchases::SamsungStore
