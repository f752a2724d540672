/*
 * Runs the exit monitoring through several starts of the app, with a provider whose exits the test
 * sets. Each start makes a new service over the same data factory and analytics, so what one start
 * knows of an earlier one comes from the stored timestamp.
 */
#include "Kavo/Core/AppExit/AppExitMonitoring.h"

#include <gmock/gmock.h>

#include "Kavo/Core/CoreInstaller.h"
#include "Kavo/Core/Testing/TestAnalytics.h"
#include "Kavo/Core/Testing/TestTree.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Core {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

struct Exits final : IAppExitReasonProvider {
    std::vector<AppExitData> LastAppExits() override {
        if (IsBroken) {
            throw IoError("no bridge");
        }
        return List;
    }
    std::vector<AppExitData> List;
    bool IsBroken = false;
};

}  // namespace

TEST(AppExitMonitoringTests, EachExitIsToldOnce) {
    TestTree tree([](ContainerBuilder& builder) { builder.Install<CoreInstaller>(); });
    const auto exits = std::make_shared<Exits>();
    const auto analytics = Make<TestAnalytics>();
    const auto start = [&](std::vector<AppExitData> list) {
        exits->List = std::move(list);
        Make<AppExitMonitoringService>(exits, tree.Resolve<IDataProviderFactory>(), analytics)->Initialize();
        return analytics->Take();
    };
    // The newest exit, 30, stands in the middle, so taking the last one of the list would store
    // 20.
    EXPECT_THAT(start({{4, "old", 10}, {6, {}, 30}, {1, {}, 20}}), IsEmpty());
    // 30 is already known. 40 is told although 45 comes before it, and its code 42 has no entry in
    // the table.
    EXPECT_THAT(
        start({{4, "known", 30}, {6, {}, 45}, {42, "new", 40}}),
        ElementsAre(
            R"(APP_EXIT {"ExitReason":"Anr","RawReason":"6","ExitDescription":null,"ExitTimestampClient":45})",
            R"(APP_EXIT {"ExitReason":"Unknown","RawReason":"42","ExitDescription":"new","ExitTimestampClient":40})"));
    EXPECT_THAT(start({{4, "known", 45}}), IsEmpty());

    exits->IsBroken = true;
    const Annalo::CapturedLog log;
    // A failing provider doesn't end the start: there is no event, and one line in the log.
    EXPECT_THAT(start({}), IsEmpty());
    EXPECT_THAT(log.Lines(), ElementsAre(HasSubstr("exit reasons")));
}

}  // namespace Kavo::Core
