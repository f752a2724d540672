/*
 * Tests the crash reporting without a real client. The first test fills CrashReportOptions once
 * without build information and once from a JSON asset. The second one raises login events on a
 * fake and reads from a recorder which user id the handler passed on.
 */
#include <gmock/gmock.h>

#include "Engine/Assets/Assets.h"
#include "Kavo/Core/CrashReporting/CrashReportUserScopeHandler.h"
#include "Kavo/Core/CrashReporting/KavoCrashReportOptionsConfiguration.h"

namespace Kavo::Core {

using testing::ElementsAre;
using testing::Pair;

TEST(CrashReportingTests, TellsWhatTheBuildKnowsOfItself) {
    const KavoCrashReportOptionsConfiguration configuration{"com.kavo.bingo", "1.4"};
    CrashReportOptions bare;
    configuration.Configure(bare, std::nullopt);
    EXPECT_EQ(bare.Environment, "internal");
    EXPECT_EQ(bare.Release, "com.kavo.bingo@1.4");
    EXPECT_EQ(bare.Distribution, "");
    EXPECT_THAT(bare.DefaultTags, ElementsAre(Pair("platform", "android")));

    // The overload of Configure() without a build loads this asset. Its empty platform still has
    // to come out as "android".
    Assets::Add("Resources/buildInfo", R"({"buildNumber": 1234, "crashReportEnvironment": "production",
        "vcsRevision": "a1b2", "branch": "main", "platform": ""})");
    CrashReportOptions full;
    configuration.Configure(full);
    Assets::Close();
    EXPECT_EQ(full.Environment, "production");
    EXPECT_EQ(full.Distribution, "1234");
    // The map keeps the order of insertion, so the tags come in the order in which Configure()
    // sets them.
    EXPECT_THAT(full.DefaultTags,
                ElementsAre(Pair("platform", "android"), Pair("commit", "a1b2"), Pair("branch", "main")));
}

namespace {

// One object plays both the login state and the user data. Three of its events are the same one,
// so raising Succeeded would also reach whoever listens for a failure.
struct Login : ILoginStateProvider, IUserDataProvider {
    Event<LoginState, LoginState>& StateChanged() override { return Changed; }
    Event<LoginStatus>& LoggedIn() override { return Succeeded; }
    Event<LoginStatus>& LoginFailed() override { return Succeeded; }
    Event<LoginStatus>& AuthorizationFailed() override { return Succeeded; }
    LoginState State() const override { return LoginState::LoggedIn; }
    Task<LoginStatus> WaitForLoginAsync(CancellationToken) override { return ReadyTask(LoginStatus::Success()); }
    std::string UserId() const override { return User; }
    std::string SessionId() const override { return {}; }
    std::string UserReferenceId() const override { return {}; }
    std::string SessionToken() const override { return {}; }
    bool IsAccountDeleted() const override { return false; }
    bool SetIsAccountDeleted(bool) override { return true; }

    Event<LoginState, LoginState> Changed;
    Event<LoginStatus> Succeeded;
    std::string User;
};

}  // namespace

TEST(CrashReportingTests, FollowsWhoLogsIn) {
    const auto login = std::make_shared<Login>();
    const auto client = std::make_shared<CrashReportRecorder>(CrashReportOptions());
    const auto handler = Make<CrashReportUserScopeHandler>(login, login, client);
    handler->Start();
    for (const auto* user : {"first", "second"}) {
        // Set before the event, as the handler asks for the id while the event is raised.
        login->User = user;
        login->Succeeded.Raise(LoginStatus::Success());
        EXPECT_EQ(client->UserId, user);
    }
    handler->Dispose();
    login->User = "third";
    login->Succeeded.Raise(LoginStatus::Success());
    // After Dispose(), the event has no effect, and the last id stays.
    EXPECT_EQ(client->UserId, "second");
}

}  // namespace Kavo::Core
