#pragma once

#include "Libraries/Annalo/Target.h"

namespace Annalo {

// Writes each line to standard output before the next one begins, so that a crash loses none.
class ConsoleTarget : public Target {
public:
    using Target::Target;
    using Target::Write;
    void Write(std::string_view content) override;
};

}  // namespace Annalo
