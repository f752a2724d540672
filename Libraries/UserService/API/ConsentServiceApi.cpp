#include "Libraries/UserService/API/ConsentServiceApi.h"

#include "Base/Uri.h"

namespace UserService {

USER_SERVICE_EXCEPTION(ConsentApplicationNotFoundException, UserServiceApiException);
USER_SERVICE_EXCEPTION(MissingRequiredParameterException, UserServiceApiException);
USER_SERVICE_EXCEPTION(NotConfiguredParametersException, UserServiceApiException);
USER_SERVICE_EXCEPTION(InvalidParameterValueException, UserServiceApiException);
USER_SERVICE_EXCEPTION(CountryCodeException, UserServiceApiException);
USER_SERVICE_EXCEPTION(ConsentAlreadyExistsException, UserServiceApiException);
USER_SERVICE_EXCEPTION(AgeOutOfRangeException, UserServiceApiException);
USER_SERVICE_EXCEPTION(ConsentNotFoundException, UserServiceApiException);
USER_SERVICE_EXCEPTION(ConsentParameterNotEditableException, UserServiceApiException);
USER_SERVICE_EXCEPTION(ConsentIsNotSupportedByFlow, UserServiceApiException);

namespace {

// The consent service's own codes. The login service uses the same numbers for other errors.
constexpr ErrorCode Errors[] = {
    ErrorCode::For<InvalidClientInputException>("10100"),
    ErrorCode::For<LoginTokenExpiredException>("10101"),
    ErrorCode::For<InvalidTokenException>("10102"),
    ErrorCode::For<ConsentApplicationNotFoundException>("10103"),
    ErrorCode::For<MissingRequiredParameterException>("10104"),
    ErrorCode::For<NotConfiguredParametersException>("10105"),
    ErrorCode::For<InvalidParameterValueException>("10106"),
    ErrorCode::For<CountryCodeException>("10107"),
    ErrorCode::For<ConsentDeclinedException>("10108"),
    ErrorCode::For<ConsentRequiredException>("10109"),
    ErrorCode::For<ConsentAlreadyExistsException>("10110"),
    ErrorCode::For<AgeOutOfRangeException>("10111"),
    ErrorCode::For<ConsentNotFoundException>("10114"),
    ErrorCode::For<ConsentParameterNotEditableException>("10115"),
    ErrorCode::For<ConsentIsNotSupportedByFlow>("10116"),
    ErrorCode::For<UnhandledException>("10999"),
};

const std::string Path = "/consents/public/";

struct ConsentRequestBody {
    std::optional<std::string> loginToken;
    std::optional<std::string> refreshToken;
    std::optional<ConsentAnswers> parameters;
    std::int32_t versionId = 0;
    std::string clientType;
    std::string clientVersion;
};
BOOST_DESCRIBE_STRUCT(ConsentRequestBody, (),
                      (loginToken, refreshToken, parameters, versionId, clientType, clientVersion))

struct BatchConsentRequestBody {
    std::optional<std::string> loginToken;
    std::optional<std::string> refreshToken;
    std::vector<ConsentToSave> consents;
    std::string clientType;
    std::string clientVersion;
};
BOOST_DESCRIBE_STRUCT(BatchConsentRequestBody, (), (loginToken, refreshToken, consents, clientType, clientVersion))

struct ConsentResponse {
    std::vector<std::optional<Consent>> consents;
};
BOOST_DESCRIBE_STRUCT(ConsentResponse, (), (consents))

struct ConsentParameterUpdate {
    std::string name;
    std::optional<std::string> value;
};
BOOST_DESCRIBE_STRUCT(ConsentParameterUpdate, (), (name, value))

struct UpdateConsentParametersRequestBody {
    std::vector<ConsentParameterUpdate> parameters;
};
BOOST_DESCRIBE_STRUCT(UpdateConsentParametersRequestBody, (), (parameters))

std::optional<std::string> TextOf(const JsonValue& value) {
    return value.is_null()     ? std::nullopt
           : value.is_string() ? std::optional(std::string(value.get_string()))
                               : std::optional(Json::Write(value));
}

}  // namespace

ConsentServiceApi::ConsentServiceApi(const std::string& baseUrl, Ref<IHttpService> unauthorizedHttpService)
    : UserServiceApiBase(baseUrl, std::move(unauthorizedHttpService), Errors) {}

Task<std::vector<Consent>> ConsentServiceApi::GetConsentInfoAsync(SessionRequest request, CancellationToken token) {
    const ConsentRequestBody body{.loginToken = request.LoginToken,
                                  .refreshToken = request.RefreshToken,
                                  .clientType = request.Client.clientType,
                                  .clientVersion = request.Client.clientVersion};
    const auto response = Parse<ConsentResponse>(
        co_await SendAnywhereAsync("GetConsentInfoAsync", HttpService(), Request("POST", Path, body), token));
    std::vector<Consent> consents;
    for (const auto& consent : response.consents) {
        if (consent) {
            consents.push_back(*consent);
        }
    }
    co_return consents;
}

Task<> ConsentServiceApi::SaveUserConsentAnswerAsync(SessionRequest request, ConsentToSave consent,
                                                     CancellationToken token) {
    const ConsentRequestBody body{std::move(request.LoginToken), std::move(request.RefreshToken),
                                  std::move(consent.parameters), consent.versionId,
                                  request.Client.clientType,     request.Client.clientVersion};
    co_await SendAnywhereAsync("SaveUserConsentAnswerAsync", HttpService(),
                               Request("POST", Path + Uri::EncodeSegment(consent.consent), body), token);
}

Task<> ConsentServiceApi::SaveUserConsentBatchAsync(SessionRequest request, std::vector<ConsentToSave> consents,
                                                    CancellationToken token) {
    const BatchConsentRequestBody body{std::move(request.LoginToken), std::move(request.RefreshToken),
                                       std::move(consents), request.Client.clientType, request.Client.clientVersion};
    co_await SendAnywhereAsync("SaveUserConsentBatchAsync", HttpService(), Request("POST", Path + "batch/save", body),
                               token);
}

ConsentParametersApi::ConsentParametersApi(const std::string& baseUrl, Ref<IHttpService> authorizedHttpService)
    : UserServiceApiBase(baseUrl, std::move(authorizedHttpService), Errors) {}

Task<Consent> ConsentParametersApi::GetConsentByNameAsync(std::string consentName, std::string clientType,
                                                          std::string clientVersion, CancellationToken token) {
    return CallAsync<Consent>(
        "GetConsentByNameAsync", HttpService(),
        Request("GET", Path + Uri::EncodeSegment(consentName) + "/parameters?clientType=" + Uri::Encode(clientType) +
                           "&clientVersion=" + Uri::Encode(clientVersion)),
        std::move(token));
}

Task<> ConsentParametersApi::UpdateConsentParametersAsync(std::string consentName, ConsentAnswers parameters,
                                                          CancellationToken token) {
    if (consentName.empty()) {
        throw ArgumentError("consentName", "A consent has a name.");
    }
    UpdateConsentParametersRequestBody body;
    for (const auto& [name, value] : parameters) {
        body.parameters.push_back({name, TextOf(value)});
    }
    co_await SendAsync("UpdateConsentParametersAsync", HttpService(),
                       Request("PUT", Path + Uri::EncodeSegment(consentName) + "/parameters", body), token);
}

}  // namespace UserService
