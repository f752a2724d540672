/*
 * Describes Steam session tickets and Ulvin access tokens as data. For each of the two there is a
 * table that maps error codes to exception types, a set of endpoints with the names for tracing,
 * and a function that pairs the endpoints with the field that carries the secret. No request is
 * sent here: the callers get a Credential or a span of error codes and do the rest.
 */
#include "Libraries/UserService/Registration/Credentials.h"

namespace UserService {

// These types are used by the Steam table alone. They have to be declared before it, because it
// names them as template arguments.
USER_SERVICE_EXCEPTION(InternalSteamApiException, UserServiceApiException);
USER_SERVICE_EXCEPTION(SteamSessionTicketIsInvalidException, UserServiceApiException);
USER_SERVICE_EXCEPTION(AlreadyConnectedDifferentSteamIdException, UserServiceApiException);
USER_SERVICE_EXCEPTION(DynamicCredentialsAlreadyExistsException, UserServiceApiException);
USER_SERVICE_EXCEPTION(SteamInitializationShouldBeRetriedException, UserServiceApiException);

namespace {

// Several codes share their exception types with the Ulvin table, so that callers can handle both
// alike: 18200 here and 10102 there both stand for UserBlockedException.
constexpr ErrorCode SteamCodes[] = {
    ErrorCode::For<InvalidRequestParametersException>("18100"),
    ErrorCode::For<UnknownApplicationException>("18101"),
    ErrorCode::For<InternalSteamApiException>("18102"),
    ErrorCode::For<SteamSessionTicketIsInvalidException>("18103"),
    ErrorCode::For<OperationNotSupportedException>("18104"),
    ErrorCode::For<UserBlockedException>("18200"),
    ErrorCode::For<UserDoesNotExistException>("18201"),
    ErrorCode::For<UserReachedConnectLimitException>("18300"),
    ErrorCode::For<LinkingDeletedCredentialException>("18301"),
    ErrorCode::For<MergeUserToItselfException>("18302"),
    ErrorCode::For<MergeDeletedCredentialException>("18303"),
    ErrorCode::For<MergeUserIsDisabledException>("18304"),
    ErrorCode::For<AlreadyConnectedDifferentSteamIdException>("18305"),
    ErrorCode::For<CredentialAlreadyLinkedException>("18306"),
    ErrorCode::For<InternalErrorException>("18999"),
    ErrorCode::For<DynamicCredentialsAlreadyExistsException>("20109"),
    ErrorCode::For<SteamInitializationShouldBeRetriedException>("20110"),
};

// Credentials point to this object instead of copying it, so it must live as long as the program
// does.
constexpr CredentialEndpoints SteamTicket = {
    .Registration = "/steam-user-registration-service/registration/*/sessionTicket",
    .Connect = "/steam-user-registration-service/connect/*/sessionTicket",
    .Evaluation = "/steam-user-registration-service/connect/*/evaluation/sessionTicket",
    .MethodName = "*WithSteamSessionTicketAsync",
    .TraceName = "steam_user_*_with_session_ticket_call",
    .EvaluationTrace = "evaluate",
};

constexpr ErrorCode UlvinCodes[] = {
    ErrorCode::For<InvalidClientInputException>("10100"),  ErrorCode::For<InvalidTokenException>("10101"),
    ErrorCode::For<UserBlockedException>("10102"),         ErrorCode::For<UserDoesNotExistException>("10106"),
    ErrorCode::For<MergeLimitReachedException>("10107"),   ErrorCode::For<LinkingDeletedCredentialException>("10108"),
    ErrorCode::For<ConnectToItselfException>("10109"),     ErrorCode::For<MergeDeletedCredentialException>("10110"),
    ErrorCode::For<MergeUserIsDisabledException>("10111"), ErrorCode::For<UnknownApplicationException>("10112"),
    ErrorCode::For<MultiMergeException>("10200"),          ErrorCode::For<InternalErrorException>("10999"),
};

constexpr CredentialEndpoints UlvinAccount = {
    .Registration = "/ulvin-user-registration-service/registration",
    .Connect = "/ulvin-user-registration-service/v2/connect",
    .Evaluation = "/ulvin-user-registration-service/v2/connect/evaluation",
    .MethodName = "UlvinConnect *Async",
    .TraceName = "ulvin_user_*_call",
};

}  // namespace

// The spans only refer to the arrays above, which are static and therefore outlive them. With
// constinit they are set up at compile time, so static initializers in other files can already use
// them.
constinit const std::span<const ErrorCode> SteamErrors = SteamCodes;
constinit const std::span<const ErrorCode> UlvinErrors = UlvinCodes;

Credential SteamSessionTicket(const std::string& ticket) {
    return {&SteamTicket, {{"sessionTicket", ticket}}};
}

Credential UlvinAccessToken(const std::string& token, CredentialCall call) {
    // The name of the field depends on the call: a registration sends the token as "accessToken",
    // and every other call as "ulvinAccessToken". Steam needs no such choice, as its field has one
    // name throughout.
    return {&UlvinAccount, {{call == CredentialCall::Register ? "accessToken" : "ulvinAccessToken", token}}};
}

}  // namespace UserService
