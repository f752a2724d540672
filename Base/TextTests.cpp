/*
 * Pins down exact results of the text functions and of the number conversions they sit beside:
 * formatting, rounding, trimming, change of case, UTF-16 and dates. The tests share no state and
 * call the functions directly, so they can run in any order. Many of the inputs sit on an edge,
 * such as a half that binary numbers can't hold, a character of two units or a time outside the
 * range.
 */
#include "Base/Text.h"

#include <gtest/gtest.h>

#include "Base/Errors.h"

namespace Base {
namespace {

using namespace std::chrono_literals;

TEST(Text, Format) {
    EXPECT_EQ(Text::Format("{0} of {total}, {1}!", 3, Text::Named("total", 5.0), "yes"), "3 of 5, yes!");
    // With one argument, {2} and {x} have nothing to fill them and {0:N} is no known name, so all
    // three stay. Doubled braces are no escape: the inner {0} is filled and the outer pair
    // remains.
    EXPECT_EQ(Text::Format("{2} {x} {0:N} {{0}} } {", true), "{2} {x} {0:N} {True} } {");
    // What is filled in is not looked at again.
    EXPECT_EQ(Text::Format("{0}{1}", "{1}", "b"), "{1}b");
}

TEST(Text, Numbers) {
    EXPECT_EQ(Text::From(30.0), "30");
    EXPECT_EQ(Text::From(0.1f), "0.1");
    EXPECT_EQ(Text::From(-0.0), "0");
    EXPECT_EQ(Text::From(100000.0), "100000");
    EXPECT_EQ(Text::Thousands(1234567), "1,234,567");
    EXPECT_EQ(Text::Thousands(-123456), "-123,456");
    // This number has no positive counterpart in 64 bits, so its digits can't be had by simply
    // negating it.
    EXPECT_EQ(Text::Thousands(std::numeric_limits<std::int64_t>::min()), "-9,223,372,036,854,775,808");

    struct Case {
        double Number;
        int Decimals;
        const char* AtMost;
        const char* Fixed;
    };
    // The double nearest to 1.005 lies slightly below it, so rounding the binary value would give
    // 1.00. -0.04 loses its sign along with its digits, 9.96 carries into a new place, and 1e20 is
    // beyond 64-bit integers.
    for (auto [number, decimals, atMost, fixed] :
         {Case{1.25, 1, "1.3", "1.3"}, Case{1.005, 2, "1.01", "1.01"}, Case{-0.04, 1, "0", "0.0"},
          Case{9.96, 1, "10", "10.0"}, Case{-2.5, 0, "-3", "-3"}, Case{1200, 2, "1200", "1200.00"},
          Case{0.5, 0, "1", "1"}, Case{1.2, 2, "1.2", "1.20"},
          Case{1e20, 1, "100000000000000000000", "100000000000000000000.0"}}) {
        EXPECT_EQ(Text::AtMost(number, decimals), atMost);
        EXPECT_EQ(Text::Fixed(number, decimals), fixed);
    }
    // Widened to double, 1.15f is about 1.14999998 and would give 1.1; the float overload goes by
    // the float's own digits.
    EXPECT_EQ(Text::Fixed(1.15f, 1), "1.2");
}

TEST(Text, NumbersThatFit) {
    // Halves go to the even neighbour here, unlike in AtMost and Fixed.
    EXPECT_EQ(RoundToInt(2.5), 2);
    EXPECT_EQ(RoundToInt(-3.5), -4);
    // What is too large or too small becomes the nearest limit, whereas Narrow and Multiply throw.
    EXPECT_EQ(RoundToInt(1e10), std::numeric_limits<int>::max());
    EXPECT_EQ(RoundToInt<std::int64_t>(-1e30), std::numeric_limits<std::int64_t>::min());
    EXPECT_EQ(RoundToInt(std::nan("")), 0);
    EXPECT_EQ(Narrow<std::uint8_t>(255), 255);
    EXPECT_THROW(Narrow<std::uint8_t>(-1), ArgumentError);
    EXPECT_EQ(Multiply(1 << 15, 1 << 15), 1 << 30);
    EXPECT_THROW(Multiply(1 << 16, 1 << 16), ArgumentError);
    EXPECT_GT(SmallestTime + Seconds(1e300), LargestTime);
    EXPECT_EQ(Seconds(std::nan("")), TimeSpan::zero());
}

TEST(Text, Words) {
    EXPECT_EQ(Text::Trim("\u00A0\u3000 a b\t\n"), "a b");
    EXPECT_EQ(Text::Trim(" \n"), "");
    EXPECT_EQ(Text::Upper("zoë"), "ZOë");
    EXPECT_TRUE(Text::EqualsIgnoreCase("Content-Type", "content-TYPE"));
    // A digit starts no new word. Of several capitals in a row, the last one belongs to the next
    // word if a small letter follows: URL, Path.
    for (auto [name, snake, camel] :
         {std::array{"Card1Bingos", "card1_bingos", "card1Bingos"},
          std::array{"XToGoCard", "x_to_go_card", "xToGoCard"}, std::array{"URLPath", "url_path", "urlPath"},
          std::array{"ID", "id", "id"}, std::array{"already_so", "already_so", "already_so"}}) {
        EXPECT_EQ(Text::SnakeCase(name), snake);
        EXPECT_EQ(Text::CamelCase(name), camel);
    }
}

TEST(Text, Utf16) {
    EXPECT_EQ(Text::Utf16Units("a€😀"), u"a€😀");
    // An overlong zero and an encoded surrogate: both are invalid UTF-8, so each of the five bytes
    // is replaced.
    EXPECT_EQ(Text::Utf16Units("\xC0\x80\xED\xA0\x80").size(), 5u);
    EXPECT_EQ(Text::FromUtf16(u"a€😀"), "a€😀");
    EXPECT_EQ(Text::FromUtf16(std::u16string{0xDE00, 0xD83D}), "\uFFFD\uFFFD");
    // The emoji takes units three and four, so a limit of three ends before it.
    EXPECT_EQ(Text::Utf16Prefix("a€😀b", 3), "a€");
    EXPECT_EQ(Text::Utf16Prefix("a€😀b", 4), "a€😀");
    std::string text;
    // The loop also visits the literal's terminating zero, hence the extra character expected
    // below.
    for (char32_t character : U"é€😀") {
        Text::AppendCharacter(text, character);
    }
    EXPECT_EQ(text, std::string("é€😀") + '\0');
}

TEST(Text, Dates) {
    UtcTime time = std::chrono::sys_days(std::chrono::May / 1 / 2024) + 12h + 30min + 5s;
    EXPECT_EQ(Text::Iso(time), "2024-05-01T12:30:05Z");
    // A tick is 100 nanoseconds, so 1,200,000 of them are 0.12 seconds.
    EXPECT_EQ(Text::Iso(time + TimeSpan(1'200'000)), "2024-05-01T12:30:05.12Z");
    EXPECT_EQ(Text::Iso(time - 5s), "2024-05-01T12:30:00Z");
    EXPECT_EQ(Text::Iso(SmallestTime), "0001-01-01T00:00:00Z");
    // All four are the same instant: 14:30:05 less two hours, 11:00:05 plus an hour and a half.
    // Decimals finer than a tick are dropped.
    for (const char* text : {"2024-05-01T12:30:05Z", "2024-05-01T12:30:05", "2024-05-01T14:30:05.000000001+02:00",
                             "2024-05-01 11:00:05-0130"}) {
        EXPECT_EQ(Text::ParseIso(text), time) << text;
    }
    for (const char* text : {"", "2024-02-30", "2024-05-01T", "2024-05-01T25:00:00Z", "2024-05-01T12:30:05Zx",
                             "2024-05-01T12:30:05.Z", "0000-01-01", "2024-5-1"}) {
        EXPECT_EQ(Text::ParseIso(text), std::nullopt) << text;
    }
    // "Never" and "for ever", written in some other zone.
    EXPECT_EQ(Text::ParseIso("0001-01-01T00:00:00+02:00"), SmallestTime);
    // In UTC this would fall in the year 10000, so it is held at the limit.
    EXPECT_EQ(Text::ParseIso("9999-12-31T23:59:59-05:00"), LargestTime);
    EXPECT_EQ(Text::Iso(UtcTime::max()), "9999-12-31T23:59:59.9999999Z");
    EXPECT_EQ(Text::HttpDate(time), "Wed, 01 May 2024 12:30:05 GMT");
    EXPECT_EQ(Text::ParseHttpDate("Wed, 01 May 2024 12:30:05 GMT"), time);
    EXPECT_EQ(Text::ParseHttpDate("Wed, 01 Mai 2024 12:30:05 GMT"), std::nullopt);
    EXPECT_EQ(Text::ParseHttpDate("soon"), std::nullopt);
}

}  // namespace
}  // namespace Base
