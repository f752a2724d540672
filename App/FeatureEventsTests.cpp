/*
 * Tests live features against the test back end, without the lobby in one case and with the whole
 * game in the other. The first test defines a small feature with three timed events and steps
 * second by second over their starts and ends, to see which ones run and which stay retired. The
 * second makes the feature services fail in several ways and starts the game twice each time, to
 * see that the lobby still opens.
 */
#include <gmock/gmock.h>

#include "App/RootLifetimeScope.h"
#include "App/Testing/TestApp.h"
#include "Backend/Feature.h"
#include "Kavo/Core/DataProvider/DataProviderInstaller.h"
#include "Kavo/Core/FeatureManager/Api/FeatureApiClients.h"
#include "Kavo/Core/FeatureManager/FeatureConfiguration.h"
#include "Kavo/Core/FeatureManager/FeatureRetirementState.h"
#include "Kavo/Core/FileSystem/FileSystemInstaller.h"
#include "Kavo/Core/Network/NetworkInstaller.h"
#include "Kavo/Core/SecureStorage/SecureStorageInstaller.h"
#include "Kavo/Core/Testing/TestFeatures.h"
#include "Kavo/Core/TimerService/ITimerService.h"
#include "Kavo/Core/UserService/ClientInfoProvider.h"
#include "Kavo/Core/UserService/UserServiceInstaller.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"
#include "Libraries/UserService/Authenticators.h"
#include "Libraries/UserService/IUserServiceFacade.h"

namespace App {

namespace {

struct HatData {
    std::string Colour;
};
BOOST_DESCRIBE_STRUCT(HatData, (), (Colour))

class Hats final : public FeatureConfiguration<HatData> {
public:
    std::string Key() const override { return "hats"; }
    // Puts a space after each running id, so day and quick together give "day quick " and no
    // running event gives an empty text. The ids come in the order of the entries.
    std::string Running() const {
        std::string running;
        for (const auto& entry : GetEntries()) {
            running += entry->IsRunning() ? entry->EventId + " " : "";
        }
        return running;
    }
};

// Its key is the same as that of Hats, which ties the retired events to that feature.
class HatsWorn final : public FeatureRetirementState<> {
public:
    std::string Key() const override { return "hats"; }
};

constexpr int Hour = 60 * 60;
// Times count in seconds. Day runs from 7:00 to 19:00, evening from 19:00 to 22:00, and quick for
// the first 300 seconds of each 600. At 8:00 day and a fresh run of quick are on, and evening is
// still to come.
const Backend::Feature hats("hats", {
                                        {.Id = "day",
                                         .Configuration = R"({"Colour":"red"})",
                                         .Period = 24 * Hour,
                                         .Begins = 7 * Hour,
                                         .Lasts = 12 * Hour},
                                        {.Id = "evening",
                                         .Configuration = R"({"Colour":"blue"})",
                                         .Period = 24 * Hour,
                                         .Begins = 19 * Hour,
                                         .Lasts = 3 * Hour},
                                        {.Id = "quick", .Configuration = "{}", .Period = 600, .Lasts = 300},
                                    });

}  // namespace

// Runs a feature against the real back end. The clock begins at 8:00.
TEST(FeatureEventsTests, AnEventStartsEndsAndReturnsOnTime) {
    // The lambda holds this by reference, because the back end and its URL come later. It has to
    // be filled before Start.
    std::string address;
    TestFeatures features([&](ContainerBuilder& builder) {
        builder.Install<FileSystemInstaller>();
        builder.Install<DataProviderInstaller>();
        builder.Install<NetworkInstaller>();
        builder.Install<UserServiceInstaller>();
        builder.Install(SecureStorageInstaller{"a key of a test!"});
        builder.RegisterInstance(Make<ServerConfig>(address)).As<IServerConfig>();
        builder.Register<FeatureGatewayServiceClient>(Lifetime::Singleton).As<IFeatureGatewayServiceClient>();
        builder.Register<FeatureAvailabilityApiClient>(Lifetime::Singleton).As<IFeatureAvailabilityApiClient>();
        builder.Register<Hats>(Lifetime::Singleton).As<IFeatureConfiguration>();
        builder.Register<HatsWorn>(Lifetime::Singleton).As<IFeatureState>();
    });
    const TestBackend backend({"hats"});
    address = backend.Server->Url();
    // The features' own login fails at first and succeeds as "anna" only after the user service
    // has had a second to log in to the back end.
    features.Login->Fail(nullptr);
    features.Start();
    const auto users = features.Resolve<UserService::IUserServiceFacade>();
    Forget(users->LoginAsync(Make<UserService::InstallationToken>(ClientTypeName), {}));
    features.Game.Step(1);
    features.Login->Succeed("anna");
    features.Game.Step(1);

    const auto configuration = features.Resolve<Hats>();
    const auto worn = features.Resolve<HatsWorn>();
    // Steps one second at a time, so no start or end is jumped over. With 0 it only reads the
    // present state.
    auto after = [&](int seconds) {
        for (int i = 0; i < seconds; i++) {
            features.Game.StepFrame(1);
        }
        return configuration->Running();
    };
    EXPECT_EQ(after(0), "day quick ");
    // Quick began at 8:00 and two seconds have been stepped, so 298 of its 300 are left.
    EXPECT_NEAR(features.Resolve<ITimerService>()->GetTimer("hats:quick")->RemainingTimeInSeconds(), 298, 1);
    // Retiring an event does not stop it, so both are still listed afterwards. The steps then
    // reach 292, 302, 592 and 602 seconds after 8:00, just before and after quick ends at 300 and
    // returns at 600. Its new run is no longer retired, while day is still in the same run and
    // stays so.
    worn->AddRetired("quick");
    worn->AddRetired("day");
    EXPECT_EQ(after(290), "day quick ");
    EXPECT_EQ(after(10), "day ");
    EXPECT_EQ(after(290), "day ");
    EXPECT_EQ(after(10), "day quick ");
    EXPECT_TRUE(worn->IsRetired("day"));
    EXPECT_FALSE(worn->IsRetired("quick")) << "It is another run.";
    // The large number is the clock's start at 8:00, and 11 hours later it is 19:00.
    EXPECT_EQ(configuration->GetEntry("evening")->StartTimeSec, 1'767'600'000 + 11 * Hour);
}

// The game starts whatever the feature services do, and leaves nothing behind for the next start. Only a new
// installation waits for them, because it may have got its progress back.
TEST(FeatureEventsTests, FailingServicesHoldUpNoStart) {
    for (const Backend::Failure& failure : std::vector<Backend::Failure>{
             {.status = 500}, {.status = 400, .code = "no"}, {.cut = true}, {.seconds = 3}, {.seconds = -1}}) {
        TestGame game;
        // Counted before the back end and the game start, so that End can compare against it.
        const auto coroutines = LiveCoroutines();
        const TestBackend backend;
        // With the welcome round and the terms out of the way, a start leads straight to the
        // lobby.
        SkipWelcomeRound();
        AcceptTerms();
        const Annalo::CapturedLog log;
        for (const auto* service : {"/kavo-feature-gateway-service", "/qmv-feature-availability-service"}) {
            auto failing = failure;
            failing.path = service;
            // So many calls keep the services failing through both starts, retries included.
            failing.calls = 1000;
            backend.Server->Fail(failing);
        }
        // Both starts share one game, so the second finds what the first has stored. The first
        // gets 10.5 seconds, because a new installation waits for the services; the second has to
        // reach the lobby within one.
        for (int start = 0; start < 2; start++) {
            const auto root = Make<RootLifetimeScope>(backend.Server->Url());
            game.Step(start == 0 ? 10.5 : 1);
            EXPECT_TRUE(game.World->Find("kavo-ui-screen-lobby")) << start;
            TestApp::End(game, backend, *root, coroutines);
        }
    }
}

}  // namespace App
