#include "Libraries/Halcy.PaymentFlow/Exceptions.h"

#include "Libraries/Halcy.Api/ApiExceptions.h"

namespace Halcy::PaymentFlow::MessageHelper {

std::string GetErrorMessage(const std::exception_ptr& error) {
    if (As<NoResponseError>(error)) {
        return "Internet connection error.";
    }
    if (const auto* refused = As<Api::ApiResponseException>(error)) {
        return Text::Format("Failed response. Status code: {0}. Response : {1}", refused->Response.StatusCode,
                            refused->Response.Content);
    }
    if (IsCancellation(error)) {
        return "Cancellation requested.";
    }
    const auto* known = As<std::exception>(error);
    return std::string("Exception : ") + (known ? known->what() : "");
}

}  // namespace Halcy::PaymentFlow::MessageHelper
