/*
 * Runs the retention reminder through whole app starts against a test device and checks what is
 * scheduled and remembered. The game and its device outlive each Start, so a later start finds the
 * reminders and the stored ids of an earlier one.
 */
#include <gmock/gmock.h>

#include "Base/Testing/TestTimeZone.h"
#include "Engine/Testing/TestGame.h"

#include "Kavo/Core/CoreInstaller.h"
#include "Kavo/Core/LocalNotifications/LocalNotificationsInstaller.h"
#include "Kavo/Core/LocalNotifications/UserRetentionLocalNotificationHandler.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Core {

using testing::AnyOf;
using testing::Contains;
using testing::HasSubstr;

class LocalNotificationTests : public testing::Test {
protected:
    // Starts the app, and ends it after a second.
    void Start() {
        ContainerBuilder builder;
        builder.Install<CoreInstaller>();
        builder.Install<LocalNotificationsInstaller>();
        auto scope = builder.Build();
        scope->Resolve<UserRetentionLocalNotificationHandler>()->Initialize();
        // Initialize only begins the loading; the step gives it time to finish, so the record must
        // be read after it.
        game.Step(1);
        stored = scope->Resolve<IDataProvider>()->Get<JsonValue>("LocalNotificationsStorageData");
        scope->Dispose();
    }

    // Winter time is UTC+1 and summer time UTC+2, from the 8th of January on. 19:00 on the 9th is
    // therefore 17:00 UTC; with the offset of the start day it would be 18:00.
    const TestTimeZone zone{"TST-1DST,J8/2,J300/3"};  // summer time begins in three days
    TestGame game;
    DesktopDevice& device = *game.Data.Device;
    JsonValue stored;
};

TEST_F(LocalNotificationTests, EachStartPutsTheReminderOff) {
    // Its id isn't in the game's record, so no start may cancel it.
    device.Notify({.Id = 5, .Title = "another's"});
    Start();
    game.StepFrame(86400);
    Start();
    // The other's and the newest one: the second start has cancelled that of the first.
    ASSERT_EQ(device.Notifications.size(), 2u);
    const auto& reminder = device.Notifications.back();
    // 19:00 in summer time, three days after the 6th of January.
    EXPECT_EQ(Text::Iso(reminder.Due), "2026-01-09T17:00:00Z");
    EXPECT_THAT(reminder.Title, AnyOf("Your cards miss you!", "Bingo time!"));
    // Both starts have left an id, since cancelling removes none from the record.
    const auto& entries = stored.at("ScheduledNotifications").as_array();
    EXPECT_EQ(entries.size(), 2u);
    EXPECT_EQ(Json::Write(entries.back()),
              R"({"Source":"UserRetentionLocalNotificationHandler","Id":)" + Text::From(reminder.Id) + "}");
}

TEST_F(LocalNotificationTests, WithoutTextsAllStaysAsItIs) {
    Start();
    // Without texts the second start fails before it cancels anything, so the reminder of the
    // first one stays.
    Assets::Add("Settings/UserRetentionLocalNotificationConfig", "{}");
    Annalo::CapturedLog log;
    Start();
    EXPECT_EQ(device.Notifications.size(), 1u);
    EXPECT_THAT(log.Lines(), Contains(HasSubstr("ERROR|LocalNotificationHandlerBase|")));
}

// A reminder that isn't stored could never be cancelled, and would call back a player who never left.
TEST_F(LocalNotificationTests, NoReminderThatCantBeRemembered) {
    // Read leaves its target untouched, as if nothing were stored, so it is the write that fails.
    struct FullDisk : IDataProvider {
        void Delete(std::string_view) override {}
        void Read(std::string_view, const Json::ValueType&, void*) override {}
        void Write(std::string_view, std::string) override { throw IoError("full"); }
    };
    const auto notifications = Make<LocalNotifications>(std::make_shared<FullDisk>());
    EXPECT_THROW(notifications->Reschedule("A", {.TextsData = {{"a", "b"}}}, UtcTime()), IoError);
    EXPECT_TRUE(device.Notifications.empty());
}

}  // namespace Kavo::Core
