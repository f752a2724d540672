#pragma once

#include "Libraries/Annalo/Annalo.h"

namespace Annalo {

// What is logged from Info up, or from another level, while this lives:
//
//     CapturedLog log;
//     service->Fail();
//     EXPECT_THAT(log.Lines(), ElementsAre("WARN |Service|It failed."));
//
// Exceptions follow as " --> Type : message". An app that starts meanwhile logs to it too. Errors that none takes fail
// their test.
class CapturedLog {
public:
    explicit CapturedLog(LogLevel from = LogLevel::Info);
    ~CapturedLog();

    std::vector<std::string> Lines() const;

private:
    class LineTarget;
    Ref<LogConfig> _config;
    Ref<LineTarget> _target;
};

}  // namespace Annalo
