/*
 * Sets up the user service on a simulated device for tests. The server, the settings, the folder
 * and the log belong to TestUserService and survive Restart, while the container with the services
 * is built anew, much as when an app is closed and opened again. Small fakes supply the facts
 * about client, device and player. The Answer methods and Refuse queue replies before the tested
 * code asks for them, and TakePaths tells afterwards which known paths were called. When the test
 * service is destroyed, it checks that no secret was logged.
 */
#include "Libraries/UserService/Testing/TestUserService.h"

#include <gmock/gmock.h>

#include "Libraries/Halcy.FileSystem/StandardFileSystem.h"
#include "Libraries/Halcy.PersistentStorage/PersistentStorage.h"
#include "Libraries/UserService/Authenticators.h"
#include "Libraries/UserService/Login/LoginTracking.h"
#include "Libraries/Veltrano.Http/HttpServiceBuilder.h"
#include "Libraries/Weavel/ContainerBuilder.h"

namespace UserService {

namespace {

class TestClient final : public Object, public IClientInfo {
public:
    std::string ClientVersion() const override { return "1.2"; }
    DeepLink Link() const override { return {"kavo://gift", "DeepLink"}; }
    std::string ClientLanguage() const override { return "en"; }
    std::string ContainerType() const override { return "app"; }
    std::string PlatformType() const override { return "android"; }
    std::string MarketType() const override { return "googleplay"; }
    Task<std::string> GetAppsflyerIdAsync() override { return ReadyTask(std::string("attribution")); }
};

// A device that can't tell everything: asking for the advertising id or the carrier throws, and
// the one for the id throws from the call itself instead of through its task.
class TestDevice final : public Object, public IDeviceInfoProvider {
public:
    DeviceSystem System() const override { return DeviceSystem::Android; }
    std::string GetSystemId() override { return "android-id"; }
    Task<std::string> GetAdvertisingIdAsync() override { throw NotSupportedError("None."); }
    std::string GetManufacturer() override { return "Maker"; }
    std::string GetModel() override { return "M1"; }
    std::string GetName() override { return "Ada's phone"; }
    std::string GetOsName() override { return "Android"; }
    std::string GetOsVersion() override { return "14"; }
    std::string GetCarrier() override { throw IoError("No card."); }
    std::string GetOpenUdid() override { return ""; }
    bool IsWifiNetwork() override { return true; }
};

// Takes the place of real login reports, which would otherwise show up among the calls that tests
// compare.
class NoReports final : public Object, public ITrackLoginStrategy {
public:
    Task<> TrackLoginAsync(CancellationToken) override { return ReadyTask(); }
};

}  // namespace

std::optional<std::string> TestSettings::Get(const std::string& key) {
    if (!CanRead) {
        throw IoError("The settings can't be read.");
    }
    const auto found = Texts.find(key);
    return found != Texts.end() ? std::optional(found->second) : std::nullopt;
}

Task<ConsentAnswers> TestPlayer::GetFilledConsentDataAsync(bool isFirstRegistration, Consent consent,
                                                           CancellationToken) {
    // Notes what was asked and how, so that tests can compare it: a consent named "ads" is noted
    // as "ads of a new player" at the first registration and as "ads" later.
    Asked.push_back(consent.consent + (isFirstRegistration ? " of a new player" : ""));
    return ReadyTask(Answers[consent.consent]);
}

Task<OrderedMap<std::string, ConsentAnswers>> TestPlayer::GetFilledBatchConsentDataAsync(bool,
                                                                                         std::vector<Consent> consents,
                                                                                         CancellationToken) {
    for (const auto& consent : consents) {
        Asked.push_back(consent.consent + " at once");
    }
    // Returns all prepared answers, whatever consents were asked for.
    return ReadyTask(Answers);
}

void TestSettings::Set(const std::string& key, const std::string& text) {
    // The check comes first, so a failed write leaves the earlier text as it was. Delete does the
    // same.
    if (!CanWrite) {
        throw IoError("The settings can't be written.");
    }
    Texts[key] = text;
}

void TestSettings::Delete(const std::string& key) {
    if (!CanWrite) {
        throw IoError("The settings can't be written.");
    }
    Texts.erase(key);
}

// Records needs the path of Folder, which is declared before it and so already exists. Restart
// runs in the body because it uses nearly all the members.
TestUserService::TestUserService()
    : Records(Make<Halcy::PersistentStorage::PersistentStorage>(Folder.Path,
                                                                Make<Halcy::FileSystem::StandardFileSystem>())) {
    Restart();
}

// The order matters: background work may still write to the log after the container is disposed,
// so the log is checked only when the workers are quiet.
TestUserService::~TestUserService() {
    _container->Dispose();
    Workers::WaitUntilQuiet();
    EXPECT_THAT(Log.Lines(), testing::Each(testing::Not(testing::HasSubstr("SECRET"))));
}

void TestUserService::Restart(const std::function<void(IContainerBuilder&)>& add) {
    // There is no container yet when the constructor calls this. Later the old services have to
    // finish first, because old and new ones use the same storage.
    if (_container) {
        _container->Dispose();
        Workers::WaitUntilQuiet();
    }
    Weavel::ContainerBuilder builder;
    UserServiceModule({.BaseUrl = Server.Address(),
                       .InstallationTokenStorageKey = InstallationTokenKey,
                       .HttpService = HttpServiceBuilder(Server.Clock, Server.Clock).Build(),
                       .ClientInfo = Make<TestClient>(),
                       .UserInfo = Player,
                       .DeviceInfo = Make<TestDevice>(),
                       .SecureStorage = Secrets,
                       .PersistentStorage = Records,
                       .Clock = Server.Clock})
        .Load(builder);
    // Registered after the module and before `add`, so that a test can still register a strategy
    // of its own on top.
    builder.Register<ITrackLoginStrategy>([](IContainer&) { return Make<NoReports>(); });
    if (add) {
        add(builder);
    }
    _container = builder.Build();
}

Task<bool> TestUserService::LogIn(CancellationToken token) {
    // The token is the same each time, so a session stored before a restart still belongs to the
    // authenticator that logs in after it.
    return Get<IUserServiceFacade>()->LoginAsync(Make<InstallationToken>("static-android"), std::move(token));
}

Ref<const AuthorizationContext> TestUserService::Context() const {
    return Get<IAuthorizationContextProvider>()->AuthorizationContext();
}

void TestUserService::AnswerRegistration(const std::string& installationToken) {
    Server.Answer({.Body = R"({"loginToken":"login-SECRET-1","installationToken":")" + installationToken + R"("})"},
                  RegistrationPath);
}

void TestUserService::AnswerReturn(const std::string& installationToken) {
    Server.Answer({.Body = R"({"loginToken":"login-SECRET-2","installationToken":")" + installationToken + R"("})"},
                  ReturnPath);
}

void TestUserService::AnswerLogin(const std::string& sessionToken) {
    AnswerSession(LoginPath, sessionToken);
}

void TestUserService::AnswerRenewal(const std::string& sessionToken) {
    AnswerSession(RenewalPath, sessionToken);
}

// The headers give the lifetimes in seconds. After a login at 08:00:00 the session token lasts
// until 08:10:00, and the refresh token for a day and half a second, which also tries out a
// fraction. The refresh token has the same text in each of these answers.
void TestUserService::AnswerSession(const std::string& path, const std::string& sessionToken) {
    Server.Answer({.Headers = {{"X-SessionToken-Ttl", "600"}, {"X-RefreshToken-Ttl", "86400.5"}},
                   .Body = R"({"sessionToken":")" + sessionToken +
                           R"(","refreshToken":"refresh-SECRET-1","userReferenceId":"reference"})"},
                  path);
}

// Answers with status 400 and an error body. The code in it tells the library what went wrong.
void TestUserService::Refuse(const std::string& path, const std::string& code) {
    Server.Answer({.Status = 400,
                   .Body = R"({"code":")" + code + R"(","message":"No.","incidentId":"i-1","supportToken":"support"})"},
                  path);
}

// Empties the server's list of calls and gives the names in the order of the calls. Calls to other
// paths are left out, so an unexpected one doesn't show here.
std::vector<std::string> TestUserService::TakePaths() {
    std::vector<std::string> paths;
    for (const auto& call : Server.TakeCalls()) {
        for (const auto& [path, name] : {std::pair(RegistrationPath, "register"), std::pair(ReturnPath, "return"),
                                         std::pair(LoginPath, "login"), std::pair(RenewalPath, "renew")}) {
            // The whole path has to match: ReturnPath begins with RegistrationPath, so comparing
            // beginnings would count a return as a registration too.
            if (call->Path == path) {
                paths.emplace_back(name);
            }
        }
    }
    return paths;
}

}  // namespace UserService
