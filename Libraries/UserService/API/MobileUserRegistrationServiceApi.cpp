#include "Libraries/UserService/API/MobileUserRegistrationServiceApi.h"

#include "Base/Uri.h"
#include "Libraries/UserService/DataObfuscationPolicy.h"

namespace UserService {

USER_SERVICE_EXCEPTION(UserCredentialDoesNotExist, UserServiceApiException);
USER_SERVICE_EXCEPTION(CouldNotGenerateDeviceIdException, UserServiceApiException);
USER_SERVICE_EXCEPTION(CredentialBelongsDifferentUserException, UserServiceApiException);
USER_SERVICE_EXCEPTION(UnknownCredentialDomain, UserServiceApiException);

namespace {

constexpr ErrorCode Errors[] = {
    ErrorCode::For<InternalErrorException>("-1"),
    ErrorCode::For<InvalidTokenException>("-186001"),
    ErrorCode::For<UserStatusInactiveException>("-186002"),
    ErrorCode::For<UserCredentialDoesNotExist>("-186003"),
    ErrorCode::For<CouldNotGenerateDeviceIdException>("-186005"),
    ErrorCode::For<CredentialBelongsDifferentUserException>("-186006"),
    ErrorCode::For<UnknownCredentialDomain>("-186007"),
    ErrorCode::For<InvalidClientInputException>("-186008"),
    ErrorCode::For<LoginTokenGeneratingException>("-186009"),
    ErrorCode::For<LinkingDeletedCredentialException>("-186010"),
    ErrorCode::For<CredentialAlreadyLinkedException>("-186011"),
};

const std::string Service = "/mobile-user-registration-service";

struct SystemNames {
    std::string Path;
    std::string Method;
    std::string Id;
};

const SystemNames& NamesOf(DeviceSystem system) {
    static const SystemNames names[] = {
        {"android", "Android", "androidId"},
        {"apple", "Apple", "idForVendor"},
        {"windows", "Windows", "udid"},
    };
    return names[static_cast<std::size_t>(system)];
}

using Fields = std::vector<std::pair<std::string, std::optional<std::string>>>;

// The fields in the order that the services expect. The id of a Windows device is only needed to delete its credential.
Fields FieldsOf(DeviceSystem system, const std::string& clientType, const DeviceIdentifiers& device) {
    Fields fields = {
        {"clientTypeName", clientType}, {"guid", device.Guid}, {"idForAdvertiser", device.IdForAdvertiser}};
    if (system != DeviceSystem::Windows) {
        fields.insert(fields.begin() + 2, {NamesOf(system).Id, device.SystemId});
    }
    return fields;
}

JsonValue BodyOf(const Fields& fields) {
    boost::json::object body;
    for (const auto& [name, value] : fields) {
        body[name] = value ? JsonValue(*value) : JsonValue();
    }
    return body;
}

TraceEvent EventOf(const std::string& call, const DeviceIdentifiers& device) {
    return TraceEvent("standalone_" + call + "_call", {{"guid", device.Guid}});
}

}  // namespace

MobileUserRegistrationServiceApi::MobileUserRegistrationServiceApi(const std::string& baseUrl,
                                                                   Ref<IHttpService> authorizedHttpService,
                                                                   Ref<IHttpService> unauthorizedHttpService)
    : RegistrationApiBase(baseUrl, std::move(authorizedHttpService), std::move(unauthorizedHttpService), Errors) {}

Task<RegistrationResponse> MobileUserRegistrationServiceApi::RegistrationAsync(
    DeviceSystem system, std::string clientType, DeviceIdentifiers device, std::optional<std::string> installationToken,
    CancellationToken token) {
    auto fields = FieldsOf(system, clientType, device);
    fields.emplace_back("installationToken", std::move(installationToken));
    return Traced(
        EventOf("registration_" + NamesOf(system).Path, device),
        RegisterAsync("Registration" + NamesOf(system).Method + "Async",
                      Request("POST", Service + "/migration/registration/" + NamesOf(system).Path, BodyOf(fields)),
                      Needs::BothTokens, std::move(token)));
}

Task<> MobileUserRegistrationServiceApi::ForceLinkAsync(DeviceSystem system, std::string clientType,
                                                        DeviceIdentifiers device, CancellationToken token) {
    auto fields = FieldsOf(system, clientType, device);
    if (system == DeviceSystem::Windows) {
        fields.insert(fields.begin() + 1, {NamesOf(system).Id, std::nullopt});
    }
    return Traced(
        EventOf("force_link_" + NamesOf(system).Path, device),
        ConnectAsync("ForceLink" + NamesOf(system).Method + "Async",
                     Request("POST", Service + "/secure/" + NamesOf(system).Path + "/forceLink", BodyOf(fields)),
                     std::move(token)));
}

Task<> MobileUserRegistrationServiceApi::DeleteCredentialAsync(DeviceSystem system, std::string clientType,
                                                               DeviceIdentifiers device, CancellationToken token) {
    auto fields = FieldsOf(system, clientType, device);
    if (system == DeviceSystem::Windows) {
        fields.insert(fields.begin() + 1, {NamesOf(system).Id, device.SystemId});
    }
    auto path = Service + "/secure/registration/" + NamesOf(system).Path;
    for (char separator = '?'; const auto& [name, value] : fields) {
        path += separator + name + "=" + Uri::Encode(value.value_or(""));
        separator = '&';
    }
    return Traced(
        EventOf("delete_" + NamesOf(system).Path + "_credential", device),
        ConnectAsync("Delete" + NamesOf(system).Method + "CredentialAsync", Request("DELETE", path), std::move(token)));
}

}  // namespace UserService
