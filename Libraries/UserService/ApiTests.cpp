#include <gmock/gmock.h>

#include "Base/Testing/Settle.h"
#include "Base/Testing/TestServer.h"
#include "Libraries/UserService/API/MobileUserRegistrationServiceApi.h"
#include "Libraries/UserService/Authenticators.h"
#include "Libraries/UserService/DataObfuscationPolicy.h"
#include "Libraries/Veltrano.Http/HttpServiceBuilder.h"

namespace UserService {

namespace {

constexpr ErrorCode Errors[] = {ErrorCode::For<UserBlockedException>("user_blocked")};

struct Profile {
    std::string name;
};
BOOST_DESCRIBE_STRUCT(Profile, (), (name))

class ProfileApi final : public UserServiceApiBase {
public:
    explicit ProfileApi(const std::string& url, Ref<IHttpService> http)
        : UserServiceApiBase(url, std::move(http), Errors) {}
    Task<Profile> GetAsync(std::string_view path = "/me") {
        return Traced(TraceEvent("profile_call"),
                      CallAsync<Profile>("GetAsync", HttpService(), Request("GET", path), {}));
    }
};

std::string TypeOf(const std::exception_ptr& error) {
    const auto* exception = As<Exception>(error);
    return exception ? exception->TypeName() : "";
}

}  // namespace

TEST(UserServiceApiTests, AnswersBecomeResultsOrExceptions) {
    struct Case {
        HttpAnswer Answer;
        const char* Exception;
    };
    const Case cases[] = {
        {{.Body = R"({"name":"Ada","new":1})"}, ""},
        {{.Body = ""}, "InvalidServerResponseException"},
        {{.Body = "null"}, "InvalidServerResponseException"},
        {{.Body = "<html>"}, "InvalidApiResponseException"},
        {{.Status = 204}, "ApiResponseException"},
        {{.Status = 400, .Body = R"({"code":"user_blocked"})"}, "UserBlockedException"},
        {{.Status = 400, .Body = R"({"code":"user_blocked "})"}, "UserServiceApiException"},
        {{.Status = 400, .Body = R"({"code":"-3102"})"}, "InvalidMultitenantException"},
        {{.Status = 400, .Body = "{}"}, "UserServiceApiException"},
        {{.Status = 502, .Body = "<html>"}, "UserServiceApiResponseException"},
        {{.IsCut = true}, "NoResponseException"},
    };
    TestServer server;
    const auto api = Make<ProfileApi>(server.Address("//"), HttpServiceBuilder(server.Clock, server.Clock).Build());
    for (const auto& [answer, exception] : cases) {
        server.Answer(answer);
        auto profile = Settle(api->GetAsync());
        EXPECT_EQ(TypeOf(profile.Error()), exception) << answer.Status << answer.Body;
        const auto events = Halcy::Beatwell::Abstractions::BeatwellManager::Instance().Events();
        EXPECT_EQ(dynamic_cast<const TraceEvent&>(*events.back()).Type,
                  profile.IsCompleted() ? "profile_call" : "profile_call_failed");
    }
    EXPECT_EQ(server.TakeCalls().at(0)->Path, "/me");

    for (const std::string path : {"/login-service/v2/login", "/consents/public", "/login-service/me"}) {
        server.Answer({.IsCut = true});
        EXPECT_EQ(TypeOf(Settle(api->GetAsync(path)).Error()),
                  path.ends_with("/me") ? "NoResponseException" : "NoApiResponseException");
    }

    server.Answer({.Status = 400, .Body = R"({"code":"7","message":"No.","incidentId":"i-1","supportToken":"s"})"});
    const auto refused = Settle(api->GetAsync()).Error();
    EXPECT_EQ(As<UserServiceApiException>(refused)->Message(),
              "API response status code: 400, endpoint method name: GetAsync, error code: 7, error description: No., "
              "incident id: i-1");
}

TEST(MobileUserRegistrationServiceApiTests, EachSystemSendsItsOwnIdentifiers) {
    struct Case {
        DeviceSystem System;
        std::string Name;
        const char* Registration;
        const char* ForceLink;
        const char* Deletion;
    };
    const Case cases[] = {
        {DeviceSystem::Android, "android",
         R"({"clientTypeName":"c","guid":"g","androidId":"a b","idForAdvertiser":null,"installationToken":null})",
         R"({"clientTypeName":"c","guid":"g","androidId":"a b","idForAdvertiser":null})",
         "clientTypeName=c&guid=g&androidId=a b&idForAdvertiser=&"},
        {DeviceSystem::Windows, "windows",
         R"({"clientTypeName":"c","guid":"g","idForAdvertiser":null,"installationToken":null})",
         R"({"clientTypeName":"c","udid":null,"guid":"g","idForAdvertiser":null})",
         "clientTypeName=c&udid=a b&guid=g&idForAdvertiser=&"},
    };
    TestServer server;
    const auto http = HttpServiceBuilder(server.Clock, server.Clock).Build();
    const auto api = Make<MobileUserRegistrationServiceApi>(server.Address(), http, http);
    for (const auto& [system, name, registration, forceLink, deletion] : cases) {
        const DeviceIdentifiers device{"g", "a b"};
        server.Answer({.Body = R"({"loginToken":"l","firstRegistration":true})"});
        EXPECT_THROW(Settle(api->RegistrationAsync(system, "c", device, std::nullopt, {})).Rethrow(),
                     InvalidServerResponseException);
        server.Answer({});
        Settle(api->ForceLinkAsync(system, "c", device, {})).Rethrow();
        server.Answer({.Status = 204});
        Settle(api->DeleteCredentialAsync(system, "c", device, {})).Rethrow();
        const auto events = Halcy::Beatwell::Abstractions::BeatwellManager::Instance().Events();
        EXPECT_EQ(dynamic_cast<const TraceEvent&>(*events.back()).Type,
                  "standalone_delete_" + name + "_credential_call");
        const auto calls = server.TakeCalls();
        EXPECT_EQ(calls[0]->Body, registration);
        EXPECT_EQ(calls[1]->Body, forceLink);
        std::string query;
        for (const auto& [name, value] : calls[2]->Query) {
            query += name + "=" + value + "&";
        }
        EXPECT_EQ(query, deletion);
    }
}

TEST(DataObfuscationPolicyTests, LeavesJustEnoughToTellSecretsApart) {
    using namespace DataObfuscationPolicy;
    const std::pair<const char*, const char*> secrets[] = {
        {"", ""},
        {"a", "*"},
        {"abcd", "***d"},
        {"abcde", "*bcde"},
        {"abcdefghijk", "****hijk"},
        {"abcdefghijkl", "abcd****ijkl"},
        {"head.payload1.sign", "head.****.sign"},
        {"head..vector.secret.tag", "head****.tag"},
    };
    for (const auto& [secret, masked] : secrets) {
        EXPECT_EQ(ObfuscateSecretString(secret), masked);
    }
    EXPECT_EQ(ObfuscateUriQuery("a=123456&b=xy&c&t=ab=cdef"), "a=**3456&b=*y&c&t=***cdef");
    EXPECT_EQ(ObfuscateUri("https://me:pw@server/a/bcdef/x?code=123456#fragment", true),
              "https://server/a/*cdef/x?code=**3456#****ment");
    EXPECT_EQ(ObfuscateUri("no address", false), "****ress");
}

// Stored sessions are found by these hashes.
TEST(AuthenticatorTests, HashesNeverChange) {
    EXPECT_EQ(InstallationToken("abc").GetPersistentHash(), 1289903001);
    EXPECT_NE(GoogleIdToken("abc", "1").GetPersistentHash(), FacebookAccessToken("abc", "1").GetPersistentHash());
    EXPECT_EQ(AppleGameCenterAuthenticator("abc", {.Signature = "sign"}).Token(), "c2lnbg==");
}

}  // namespace UserService
