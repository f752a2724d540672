/*
 * Tests Decimal through its public functions: exact results, formatting, the limit of 18 digits
 * and JSON. Numbers are often given as text, so that no double stands between the test and the
 * value it means.
 */
#include "Base/Decimal.h"

#include <gtest/gtest.h>

namespace Base {

// For a text that Parse refuses, value() throws and the test fails.
static Decimal Number(const char* text) {
    return Decimal::Parse(text).value();
}

TEST(Decimal, CalculatesExactly) {
    EXPECT_EQ(Decimal(0.1) + Decimal(0.2), Decimal(0.3));
    EXPECT_EQ(Number("1") - Number("0.000001"), Number("0.999999"));
    EXPECT_EQ(Decimal::FromUnits(4'990'000, 6), Number("4.990"));
    EXPECT_EQ(Number("-1.5") * 3, Number("-4.5"));
    // The quotient is about 10.991002, so the last zero shows that Format fills up to the decimals
    // asked for.
    EXPECT_EQ((Number("5.49") * Number("9.99") / Number("4.99")).Format(4), "10.9910");
    EXPECT_EQ((Decimal(2) / 3).Text(), "0.666666666666666667");
    EXPECT_LT(Number("-0.02"), Number("-0.01"));
    EXPECT_GT(Decimal(10), Number("9.999999"));
}

TEST(Decimal, IsWrittenAsCountriesWriteIt) {
    struct Case {
        const char* Number;
        int Decimals;
        const char* Point;
        const char* Group;
        const char* Text;
    };
    // Only the first row names Case, and the list takes its type from it. 999.995 carries into a
    // new group, and -0.001 loses its sign.
    for (const auto& [number, decimals, point, group, text] : {Case{"1234567.5", 2, ",", ".", "1.234.567,50"},
                                                               {"999.995", 2, ".", ",", "1,000.00"},
                                                               {"-2.5", 0, ".", ",", "-3"},
                                                               {"-0.001", 2, ".", ",", "0.00"},
                                                               {"0.05", 1, ".", ",", "0.1"},
                                                               {"100", 0, "", " ", "100"}}) {
        EXPECT_EQ(Number(number).Format(decimals, point, group), text);
    }
    EXPECT_EQ(Number("1000.50").Text(), "1000.5");
}

TEST(Decimal, TakesOnlyWhatFits) {
    EXPECT_EQ(Number("123456789012345678").Text(), "123456789012345678");
    // This is 51 with 20 decimals; two digits are dropped, and 51 of 100 rounds up to one unit.
    EXPECT_EQ(Number("0.00000000000000000051").Text(), "0.000000000000000001");
    EXPECT_EQ(Number("1E-3").Text(), "0.001");
    EXPECT_EQ(Number("2.5e2"), 250);
    // 10^18 has 19 digits, one too many, and the sum below reaches the same number.
    EXPECT_THROW(Number("1E18"), ArgumentError);
    EXPECT_THROW(Decimal(999'999'999'999'999'999) + 1, ArgumentError);
    EXPECT_THROW(Decimal(1) / 0, ArgumentError);
    for (const auto* text : {"", "-", ".", "1,5", "1.2.3", "1e", "0x1", " 1"}) {
        EXPECT_FALSE(Decimal::Parse(text)) << text;
    }
}

TEST(Decimal, IsANumberInJson) {
    EXPECT_EQ(Json::Write(std::vector<Decimal>{Number("4.99"), 5}), "[4.99,5]");
    // 5 and 5.0 are equal because zeros at the end are stripped.
    EXPECT_EQ(Json::Read<std::vector<Decimal>>(R"([4.99,5,5.0,"1.5",0.0001])"),
              (std::vector<Decimal>{Number("4.99"), 5, 5, Number("1.5"), Number("0.0001")}));
    EXPECT_THROW(Json::Read<Decimal>("true"), JsonError);
}

}  // namespace Base
