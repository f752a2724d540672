#pragma once

#include "Libraries/Annalo/Annalo.h"

namespace Annalo {

// What is logged from Info up while this lives:
//
//     CapturedLog log;
//     service->Fail();
//     EXPECT_THAT(log.Lines(), ElementsAre("WARN |Service|It failed."));
//
// An exception follows as " --> Type : message". Programs that link this have logging on from their start.
class CapturedLog {
public:
    CapturedLog();
    ~CapturedLog();

    std::vector<std::string> Lines() const;

private:
    class Lined;
    Ref<Lined> _target;
};

}  // namespace Annalo
