#pragma once

#include <string>
#include <vector>

namespace Base {

// An error that is only written down, in the log or on the console, fails its test, unless one of these lives:
//
//     const CapturedErrors errors;
//     player->Play("Missing");
//     EXPECT_THAT(errors.Lines(), ElementsAre("ERROR|Engine|Coin has no clip \"Missing\"."));
//
// Where there is a log, take its CapturedLog.
class CapturedErrors {
public:
    CapturedErrors();
    ~CapturedErrors();
    CapturedErrors(const CapturedErrors&) = delete;
    CapturedErrors& operator=(const CapturedErrors&) = delete;

    std::vector<std::string> Lines() const;

    // Gives the error to the CapturedErrors that was made last. Without one, the test fails. Any thread may call it.
    static void Report(const std::string& error);

protected:
    void Take(const std::string& line);

private:
    std::vector<std::string> _lines;
};

}  // namespace Base
