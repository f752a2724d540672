#include "Libraries/UserService/API/UserServiceApiBase.h"

namespace UserService {

static std::string MessageOf(const std::string& methodName, const UserServiceErrorResponse& error,
                             const HttpResponse& response) {
    return "API response status code: " + std::to_string(response.StatusCode) +
           ", endpoint method name: " + methodName + ", error code: " + error.code +
           ", error description: " + error.message + ", incident id: " + error.incidentId;
}

UserServiceApiException::UserServiceApiException(std::string methodName, UserServiceErrorResponse error,
                                                 HttpResponse response)
    : ApiResponseException(response, MessageOf(methodName, error, response)),
      MethodName(std::move(methodName)),
      ErrorCode(std::move(error.code)),
      ErrorDescription(std::move(error.message)),
      IncidentId(std::move(error.incidentId)),
      SupportToken(std::move(error.supportToken)) {}

// Whether a missing answer becomes a NoApiResponseException, which names the address. Other calls pass on the HTTP
// service's own exception.
static bool TellsAddress(std::string_view path) {
    constexpr std::string_view calls[] = {"/login-service/v2/", "/consents/", "/facebook-user-registration-service/",
                                          "/ulvin-user-registration-service/"};
    return std::ranges::any_of(calls, [path](std::string_view call) { return path.starts_with(call); });
}

Task<HttpResponse> UserServiceApiBase::SendAsync(std::string methodName, Ref<IHttpService> service, HttpRequest request,
                                                 CancellationToken token) {
    auto outcome = co_await Settled(
        SendAnywhereAsync(std::move(methodName), std::move(service), std::move(request), std::move(token)));
    // Returns to the main thread even after a failure, because the session may be used only there.
    co_await MainThread();
    co_return outcome.Value();
}

Task<HttpResponse> UserServiceApiBase::SendAnywhereAsync(std::string methodName, Ref<IHttpService> service,
                                                         HttpRequest request, CancellationToken token) {
    const auto url = request.Url;
    auto sent = service->GetStringResponseAsync(std::move(request), std::move(token));
    auto response = co_await (TellsAddress(std::string_view(url).substr(ServiceUrl().size()))
                                  ? WrapWithApiExceptionsAsync(std::move(sent), url)
                                  : std::move(sent));
    ValidateResponse(methodName, response);
    co_return response;
}

void UserServiceApiBase::ValidateResponse(const std::string& methodName, const HttpResponse& response) const {
    if (response.IsSuccess()) {
        return;
    }
    std::optional<UserServiceErrorResponse> error;
    try {
        error = Json::ReadOptional<UserServiceErrorResponse>(response.Content);
    } catch (const JsonError&) {
    }
    if (!error) {
        throw UserServiceApiResponseException(response);
    }
    static constexpr ErrorCode common[] = {
        ErrorCode::For<InvalidMultitenantException>("-3102"),
        ErrorCode::For<MissingMultitenantException>("-3103"),
    };
    for (const auto errors : {_errors, std::span<const ErrorCode>(common)}) {
        const auto found = std::ranges::find(errors, error->code, &ErrorCode::Code);
        if (found != errors.end()) {
            found->Throw(methodName, std::move(*error), response);
        }
    }
    throw UserServiceApiException(methodName, std::move(*error), response);
}

void UserServiceApiBase::Require(const std::string& value, std::string_view name) {
    if (value.empty()) {
        throw InvalidServerResponseException("Value of " + std::string(name) + " is null or empty");
    }
}

}  // namespace UserService
