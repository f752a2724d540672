#pragma once

#include "Libraries/Annalo/Annalo.h"

namespace Annalo {

// Captures what is logged while it lives, from level Info up unless told otherwise:
//
//     CapturedLog log;
//     service->Fail();
//     EXPECT_THAT(log.Lines(), ElementsAre("WARN |Service|It failed."));
//
// Exceptions stand behind their message, as " --> Type : message". An app that starts meanwhile logs to it, too. An
// error that no CapturedLog takes fails its test.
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
