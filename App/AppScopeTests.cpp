#include <gmock/gmock.h>

#include "App/AppScopeController.h"
#include "App/StandIns.h"
#include "Kavo/Core/Audio/AudioInstaller.h"
#include "Kavo/Core/Testing/TestPopups.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace App {

namespace {

class BrokenLinks final : public Object, public IDevDeepLinkService {
public:
    Task<> ExecuteBeforeAppStartAsync(CancellationToken) override { return ReadyTask(); }
    void StartListening() override {}
    Task<> OnAppScopeInitializedAsync(CancellationToken token) override {
        co_await NextFrame(token);
        throw IoError("no links");
    }
};

}  // namespace

TEST(AppScopeTests, AStartThatFailsIsReportedOnceAndEndsTheTurn) {
    TestPopups popups([](ContainerBuilder& builder) {
        builder.Install<AudioSettingsInstaller>();
        builder.Register<BrokenLinks>(Lifetime::Singleton).As<IDevDeepLinkService>();
    });
    const Annalo::CapturedLog log;
    auto turn = popups.Root->ExecuteAndWaitResultAsync<AppScopeController>();
    EXPECT_FALSE(turn.IsFinished());
    popups.Game.Step(0.5);
    EXPECT_EQ(turn.Status(), TaskStatus::Failed);
    EXPECT_THAT(log.Lines(),
                testing::ElementsAre("ERROR|ErrorHandler|Error start AppScopeController --> IOException : no links"));
}

}  // namespace App
