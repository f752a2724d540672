/*
 * Compares whole lines with and without a category formatter, and checks how thread numbers of
 * more than two digits are cut.
 */
#include <gmock/gmock.h>

#include <thread>

#include "Libraries/Annalo/LineFormatter.h"

namespace Annalo {
namespace {

constexpr std::chrono::local_time<TimeSpan> At(int hours, int minutes, int seconds, int milliseconds) {
    using namespace std::chrono;
    // The date is arbitrary, since the line shows only the time of day.
    return local_days(2026y / 12 / 22) + std::chrono::hours(hours) + std::chrono::minutes(minutes) +
           std::chrono::seconds(seconds) + std::chrono::milliseconds(milliseconds);
}

}  // namespace

TEST(LineFormatterTests, WritesOneLineAnEntry) {
    const auto registrar = std::make_shared<LogCategoryRegistrar>();
    registrar->Register(1, "Net");
    registrar->Register(2, "Store");
    registrar->Register(4, "UI");
    const auto categories = std::make_shared<DefaultCategoryFormatter>(registrar);
    const LineFormatter ofGame(categories, LineEnding::CRLF);
    const LineFormatter bare(nullptr, LineEnding::None);

    Entry entry{LogLevel::Info, "Shop", "Closed", 0, At(0, 0, 0, 5), nullptr};
    // Thread 1 is expected, so the thread that runs the tests must be the first of the process to
    // format a line.
    EXPECT_EQ(ofGame.Format(entry), "00:00:00:005|INFO | 1|Shop|-|Closed\r\n");
    // Category 5 is 1 + 4, which names Net and UI and leaves out Store. The message is empty, so
    // the error follows the bar directly.
    entry = {LogLevel::Error, "Shop", "", 5, At(23, 59, 7, 120), std::make_exception_ptr(IoError("No disk"))};
    EXPECT_EQ(ofGame.Format(entry), "23:59:07:120|ERROR| 1|Shop|-Net-UI-| --> IOException : No disk\r\n");
    EXPECT_EQ(bare.Format(entry), "23:59:07:120|ERROR| 1|Shop| --> IOException : No disk");
}

TEST(LineFormatterTests, ShowsTheLastTwoDigitsOfTheThread) {
    const LineFormatter formatter(nullptr, LineEnding::None);
    (void)formatter.Format({});
    std::string line;
    // The running thread already has number 1, so these threads get 2 to 103. Each is joined
    // before the next one starts, which keeps the order, and the last line left shows 103 as "03".
    for (int thread = 2; thread <= 103; ++thread) {
        std::thread([&] { line = formatter.Format({}); }).join();
    }
    EXPECT_THAT(line, testing::HasSubstr("|03|"));
}

}  // namespace Annalo
