/*
 * Checks the command-line parser: accepted arguments end up in the fields of the parsed options,
 * and a wrong one throws Base::ArgumentError with a message that names it.
 */
#include "App/Options.h"

#include <gtest/gtest.h>

namespace App {

TEST(OptionsTests, TakesWhatItKnowsAndNamesWhatItDoesNot) {
    auto options = Options::Parse({"--headless", "--seconds", "2.5", "--screenshot", "a.png"});
    EXPECT_EQ(options.Seconds, 2.5);
    EXPECT_EQ(options.Height, 1920);
    EXPECT_EQ(Options::Parse({"--size", "300x1600"}).Height, 1600);
    EXPECT_EQ(Options::Parse({"--server", "http://localhost:8080"}).Server, "http://localhost:8080/");
    EXPECT_TRUE(Options::Parse({"--automation-host", "0.0.0.0"}).IsAutomated);
    EXPECT_TRUE(Options::Parse({"--cheats"}).HasCheats);
    using Arguments = std::vector<std::string>;
    // A row may also be wrong for what it lacks: "--screenshot a.png" passes above beside
    // "--headless" and "--seconds", but is refused alone.
    for (const auto& wrong : {Arguments{"--bogus"},
                              {"--seconds"},
                              {"--seconds", "-1"},
                              {"--seconds", "5"},
                              {"--seconds", "nan"},
                              {"--size", "12x"},
                              {"--server", "localhost:8080"},
                              {"--size", "0x100"},
                              {"--screenshot", "a.png"},
                              {"--automation", "--scene", "Styles"}}) {
        try {
            Options::Parse(wrong);
            // Reached when Parse() returns instead of throwing. The failure isn't fatal, so the
            // remaining rows still run.
            ADD_FAILURE() << wrong[0];
        } catch (const Base::ArgumentError& error) {
            EXPECT_NE(error.Message().find(wrong[0]), std::string::npos) << error.Message();
        }
    }
}

}  // namespace App
