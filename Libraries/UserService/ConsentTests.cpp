#include <gmock/gmock.h>

#include "Libraries/UserService/API/ConsentServiceApi.h"
#include "Libraries/UserService/Login/TrackLogin.h"
#include "Libraries/UserService/Login/UserConsentManager.h"
#include "Libraries/UserService/Testing/TestUserService.h"

namespace UserService {

using testing::ElementsAre;

namespace {

constexpr auto Path = "/consents/public/";

std::string ConsentJson(const std::string& name, int priority, const std::string& status = "REQUIRED",
                        const std::string& parameter = R"({"name":"ok","type":"boolean"})", int version = 3) {
    return R"({"consent":")" + name + R"(","status":")" + status + R"(","priority":)" + std::to_string(priority) +
           R"(,"parameters":[)" + parameter + R"(],"versionId":)" + std::to_string(version) +
           R"(,"declinedResourceId":"about )" + name + R"("})";
}

}  // namespace

// Logins for which the player has to answer consents first.
class ConsentTests : public testing::Test {
protected:
    ConsentTests() { _service.Player->Answers = {{"a/b", {{"ok", true}}}, {"age", {{"years", 38}}}}; }

    // Lets the next login be refused until these consents are answered.
    void AskFor(const std::string& consents) {
        _service.AnswerRegistration("guest-SECRET-1");
        _service.Refuse(TestUserService::LoginPath, "10116");
        AnswerConsents(consents);
    }
    void AnswerConsents(const std::string& consents) {
        _service.Server.Answer({.Body = R"({"consents":[)" + consents + "]}"}, Path);
    }
    std::vector<std::string> TakeConsentCalls() {
        std::vector<std::string> calls;
        for (const auto& call : _service.Server.TakeCalls()) {
            if (call->Path.starts_with(Path)) {
                EXPECT_FALSE(call->Headers.Has("Authorization"));
                calls.push_back(call->Path.substr(std::string_view(Path).size()) + " " + call->Body);
            }
        }
        return calls;
    }

    TestUserService _service;
    const std::string _age = ConsentJson("age", 10, "required", R"({"name":"years","type":"int"})");
};

TEST_F(ConsentTests, ALoginGoesOnWhenTheRequiredOnesAreAnswered) {
    AskFor(ConsentJson("a/b", 5) + "," + _age + ",null," + ConsentJson("old", 20, "accepted"));
    _service.Server.Answer({}, "/consents/public/age");
    _service.Server.Answer({}, "/consents/public/a/b");
    _service.AnswerLogin("session-SECRET-1");
    EXPECT_TRUE(Settle(_service.LogIn()).Value());
    EXPECT_THAT(_service.Player->Asked, ElementsAre("age of a new player", "a/b of a new player"));
    const std::string who = R"({"loginToken":"login-SECRET-1","refreshToken":null,"parameters":)";
    const std::string client = R"("clientType":"static-android","clientVersion":"1.2"})";
    EXPECT_THAT(TakeConsentCalls(), ElementsAre(" " + who + R"(null,"versionId":0,)" + client,
                                                "age " + who + R"({"years":38},"versionId":3,)" + client,
                                                "a/b " + who + R"({"ok":true},"versionId":3,)" + client));

    // Renews a session, and answers all consents in one call.
    _service.Player->AnswersAllAtOnce = true;
    _service.Restart();
    _service.Refuse(TestUserService::RenewalPath, "10116");
    AnswerConsents(_age);
    _service.Server.Answer({}, "/consents/public/batch/save");
    _service.AnswerRenewal("session-SECRET-2");
    EXPECT_FALSE(Settle(_service.LogIn()).Value());
    EXPECT_EQ(TakeConsentCalls().at(1), R"(batch/save {"loginToken":null,"refreshToken":"refresh-SECRET-1",)"
                                        R"("consents":[{"consent":"age","versionId":3,"parameters":{"years":38}}],)" +
                                            client);
}

TEST_F(ConsentTests, WhatCannotBeAnsweredFailsTheLogin) {
    const std::string years = R"({"name":"years","type":"int"})";
    struct Case {
        std::string Consent;
        JsonValue Years;
        const char* Exception;
    };
    const Case cases[] = {
        {ConsentJson("age", 1, "required", years, 0), 38, "InvalidConsentDataException"},
        {ConsentJson("age", -1, "required", years), 38, "InvalidConsentDataException"},
        {ConsentJson("age", 1, "required", ""), 38, "InvalidConsentDataException"},
        {ConsentJson("age", 1, "required", R"({"name":"years","type":"Int"})"), 38, "InvalidConsentDataException"},
        {ConsentJson("age", 1, "required", R"({"name":"days","type":"int"})"), 38,
         "IncorrectConsentParameterKeyException"},
        {ConsentJson("age", 1, "required", years), "38", "IncorrectConsentParameterMatchingException"},
        {ConsentJson("age", 1, "required", years), 38.0, "IncorrectConsentParameterMatchingException"},
        {ConsentJson("age", 1, "required", years), std::int64_t(1) << 40, "IncorrectConsentParameterMatchingException"},
        {ConsentJson("age", 1, "required", years), nullptr, "IncorrectConsentParameterMatchingException"},
    };
    for (const bool atOnce : {false, true}) {
        for (const auto& [consent, answer, exception] : cases) {
            TestUserService service;
            service.Player->AnswersAllAtOnce = atOnce;
            service.Player->Answers = {{"age", {{"years", answer}}}};
            service.AnswerRegistration("guest-SECRET-1");
            service.Refuse(TestUserService::LoginPath, "10116");
            service.Server.Answer({.Body = R"({"consents":[)" + consent + "]}"}, Path);
            const auto failure = Settle(service.LogIn()).Error();
            ASSERT_TRUE(As<Exception>(failure));
            EXPECT_STREQ(As<Exception>(failure)->TypeName(), exception) << consent;
        }
    }
}

TEST_F(ConsentTests, ARefusalTellsWhichConsentItIsAbout) {
    const auto declined = [&] {
        const auto error = Settle(_service.LogIn()).Error();
        const auto* exception = As<ConsentDeclinedException>(error);
        return exception
                   ? exception->ConsentType + ", " + exception->DeclinedResourceID + ", " + exception->SupportToken
                   : Describe(error);
    };
    // The player declines the second consent now. The answer to the first stays saved.
    AskFor(_age + "," + ConsentJson("a/b", 5));
    _service.Server.Answer({}, "/consents/public/age");
    _service.Refuse("/consents/public/a/b", "10108");
    EXPECT_EQ(declined(), "a/b, about a/b, support");

    // The player declined earlier, so the service has to be asked which consent it was.
    for (const auto& [consents, expected] : {
             std::pair(ConsentJson("x", 1, "declined") + "," + ConsentJson("y", 2, "Declined"), "y, about y, support"),
             std::pair(_age, "not-defined, , support"),
         }) {
        _service.AnswerReturn("guest-SECRET-1");
        _service.Refuse(TestUserService::LoginPath, "10117");
        AnswerConsents(consents);
        EXPECT_EQ(declined(), expected);
    }
    _service.AnswerReturn("guest-SECRET-1");
    _service.Refuse(TestUserService::LoginPath, "10117");
    _service.Refuse(Path, "10101");
    EXPECT_EQ(declined(), "not-defined, , support");
}

TEST_F(ConsentTests, AnswersCanBeSeenAndChangedLater) {
    _service.AnswerRegistration("guest-SECRET-1");
    _service.AnswerLogin("session-SECRET-1");
    Settle(_service.LogIn()).Rethrow();
    _service.Server.TakeCalls();
    const auto api = _service.Get<ConsentParametersApi>();
    _service.Server.Answer({.Body = _age});
    EXPECT_EQ(Settle(api->GetConsentByNameAsync("age", "a&b", "1.2")).Value().parameters.at(0).name, "years");
    _service.Server.Answer({});
    Settle(api->UpdateConsentParametersAsync("age", {{"years", 38}, {"name", "Ada"}, {"none", nullptr}})).Rethrow();
    EXPECT_THROW(Settle(api->UpdateConsentParametersAsync("", {})).Rethrow(), ArgumentError);
    const auto calls = _service.Server.TakeCalls();
    ASSERT_EQ(calls.size(), 2u);
    EXPECT_EQ(calls[0]->Query,
              (std::vector<std::pair<std::string, std::string>>{{"clientType", "a&b"}, {"clientVersion", "1.2"}}));
    EXPECT_EQ(calls[1]->Method + calls[1]->Path, "PUT/consents/public/age/parameters");
    EXPECT_EQ(
        calls[1]->Body,
        R"({"parameters":[{"name":"years","value":"38"},{"name":"name","value":"Ada"},{"name":"none","value":null}]})");
}

TEST_F(ConsentTests, ASessionIsReportedWithTheFactsOfTheDevice) {
    _service.Restart([](IContainerBuilder& builder) {
        builder.Register<ITrackLoginStrategy>([](IContainer& container) {
            return Make<TrackLogin>(container.Resolve<InstallationTrackingServiceApi>(),
                                    container.Resolve<IAuthorizationContextProvider>(),
                                    container.Resolve<AuthenticationContextProvider>(),
                                    container.Resolve<IClientInfo>(), container.Resolve<IClock>());
        });
    });
    _service.AnswerRegistration("guest-SECRET-1");
    _service.AnswerLogin("session-SECRET-1");
    const auto path = "/login-tracking-service/public/v2/track/android";
    _service.Server.Answer({.Status = 204}, path);
    Settle(_service.LogIn()).Rethrow();
    Workers::WaitUntilQuiet();
    const auto call = _service.Server.TakeCalls().at(2);
    EXPECT_EQ(call->Path, path);
    EXPECT_EQ(call->Headers.Get("Authorization"), "Bearer session-SECRET-1");
    const auto body = Json::Parse(call->Body).as_object();
    EXPECT_EQ(
        call->Body,
        R"({"idForAdvertiser":null,"link":"kavo://gift","linkType":"DeepLink","clientType":"static-android","guid":")" +
            _service.Get<DeviceGuidProvider>()->GetDeviceGuid() +
            R"(","deviceManufacturerName":"Maker","deviceModelName":"M1","deviceName":"Ada's phone",)"
            R"("osVersion":"14","osName":"Android","carrier":null,"appsflyerId":"attribution","ouid":null,)"
            R"("clientTime":")" +
            std::string(body.at("clientTime").as_string()) +
            R"(","wifi":true,"androidId":"android-id","storeFront":null})");
}

}  // namespace UserService
